/** What the push service is told about a phone. */
export enum PushRegistrationKey {
  CustomerId = 'customer_id',
  Commerciali = 'push_commerciali',
  Operative = 'push_operative',
  VersioneApp = 'versione_app',
  UltimoAccesso = 'data_ultimo_accesso',
  TipoApp = 'tipo_app',
  LinguaNavigazione = 'lingua_navigazione',
  CustomerEmail = 'customer_email',
}
