import { INSTALLATION } from '~/config/installation';
import { ENV } from '~/config/env';
import { DeepLinkParam } from './deep-link';

/** A page that leads into the app only with these parameters. */
export interface SitePageEntry {
  readonly url: string;
  readonly params: readonly { readonly key: DeepLinkParam; readonly optional?: boolean }[];
}

const { campaigns, operative } = ENV.deeplinkMultiDomain;

const atCampaigns = (...paths: string[]): string[] => campaigns.flatMap((domain) => paths.map((path) => domain + path));

const atTicketSites = (path: string, ...keys: DeepLinkParam[]): SitePageEntry[] =>
  operative.map((domain) => ({
    url: domain + path,
    params: keys.map((key) => ({ key, optional: key === DeepLinkParam.DestinationTrain })),
  }));

const { Pnr, Firstname, Lastname, SourceTrain, DestinationTrain, ClassOfService, CostType, Cost, SecurityString } =
  DeepLinkParam;

/** The pages of the operator's sites that open the app on a phone that has it. */
export const DeepLinkUrls = {
  /** The host of the attribution provider's short links for this app. */
  attributionHost: INSTALLATION.attributionHost,

  campaignPages: atCampaigns(
    '/advertising',
    '/it/advertising',
    '/en/advertising',
    '/morbask-connect',
    '/it/morbask-connect',
    '/en/morbask-connect',
    '/it/acquisto-biglietto-treno',
    '/en/booking-train-ticket',
    '/it/promo-week',
  ),

  promoPages: {
    promoVadoETorno: atCampaigns('/it/offerte-treno/promo-vado-e-torno'),
    orvantis: atCampaigns('/it/offerta-business'),
  },

  accountPages: {
    myProfile: atCampaigns('/login').map((url): SitePageEntry => ({ url, params: [] })),
  },

  operativePages: {
    ticketLoaderExt: atTicketSites('/Booking_Modifica_RecuperaBiglietto.aspx', Pnr, Firstname, Lastname),
    savePnrPassOnWalletExt: atTicketSites('/Customer_Associa_Wallet.aspx', Pnr, Firstname, Lastname),
    manageUpdateExt: atTicketSites(
      '/manage_upgrade.aspx',
      ...[Pnr, SourceTrain, DestinationTrain, ClassOfService, CostType, Cost, SecurityString],
    ),
    changeUsernameConfirmExt: atTicketSites('/Customer_Account_CambiaUsername_Conferma.aspx', DeepLinkParam.Token),
    changeUsernameCorporateConfirmExt: atTicketSites('/Customer_Account_Corporate_Conferma.aspx', DeepLinkParam.Token),
  },
};
