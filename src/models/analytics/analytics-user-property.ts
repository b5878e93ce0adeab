/** What is known of the traveller: some of it is kept with the traveller, some goes with events. */
export enum AnalyticsUserProperty {
  USER_REGISTER = 'utente_registrato_user',
  SESSION_LOGIN = 'sessione_login',
  LOGGATO = 'loggato',
  USER_TIRVOSTAR_CODE = 'codice_tirvostar',
  USER_TIRVOSTAR_CODE_BIS = 'codice_tirvostar_user',
  USER_EMAIL = 'emailmd5_user',
  ADVERTISING_ID = 'advertising_id',
  NOTIFICHE_PROMO = 'notifiche_promo',
  NOTIFICHE_VIAGGIO = 'notifiche_viaggio',
  CONSENSO_PRIVACY_COMUNICAZIONI = 'consenso_privacy_comunicazioni_user',
  CONSENSO_PRIVACY_PROFILAZIONE = 'consenso_privacy_profilazione_user',
  CONSENSO_PRIVACY_TRASFERIMENTO = 'consenso_privacy_trasferimento_user',
  ROUTE = 'tratta',
}
