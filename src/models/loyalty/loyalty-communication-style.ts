/** What the operator's notice is, in the content server's words. */
export enum LoyaltyCommunicationStyle {
  AVVISO = 'AVVISO',
  CONFERMA = 'CONFERMA',
  PROMOZIONE = 'PROMOZIONE',
}

interface NoticeLook {
  readonly cssClass: string;
  readonly iconClass: string;
}

export const styleMap: Readonly<Record<LoyaltyCommunicationStyle, NoticeLook>> = {
  [LoyaltyCommunicationStyle.AVVISO]: { cssClass: 'warning', iconClass: 'icon-kdr-error-info' },
  [LoyaltyCommunicationStyle.CONFERMA]: { cssClass: 'confirm', iconClass: 'icon-kdr-true' },
  [LoyaltyCommunicationStyle.PROMOZIONE]: { cssClass: 'promotion', iconClass: 'icon-kdr-tirvo-logo' },
};

/** Any other word looks like a plain notice. */
export const findNoticeLook = (style: string | undefined): NoticeLook =>
  (styleMap as Partial<Record<string, NoticeLook>>)[(style ?? '').toUpperCase()] ??
  styleMap[LoyaltyCommunicationStyle.AVVISO];
