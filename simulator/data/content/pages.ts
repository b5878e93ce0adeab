/*
 * Joins each editorial page name to the function that writes that page, so that a caller can go
 * from a name to its content with one lookup. The record holds the functions themselves and calls
 * none of them: a caller takes one out, for instance offers under EditorialPageName.OFFERS, and
 * passes it an edition and say. EditorialPageName is imported as a value, not only as a type,
 * because its members are the keys of the record at run time.
 */
import { EditorialPageName } from '../../../src/models/editorial/editorial-page-name';
import type { Draft } from './edition';
import { carnetBusinessShop, carnetShop, communicationBanner, promoPartners, rulesUpdate } from './home';
import {
  amexA,
  amexB,
  corporateA,
  corporateB,
  corporateC,
  fidelityProgramA,
  fidelityProgramB,
  fidelityProgramC,
  loyaltyRewards,
  partner,
} from './loyalty';
import { loyaltyOffers, offers, orvantis, vuskoOffers } from './offers';
import { support } from './support';
import {
  connectionsBottom,
  connectionsTop,
  destinationsBottom,
  destinationsTop,
  tirvoGo,
  tirvoLive,
  travellingBottom,
  travellingMiddle,
  travellingTop,
  travelSafely,
} from './travelling';

/**
 * Leaves one name out of the enum, so PAGES neither needs nor accepts an entry for it. A name
 * added to the enum becomes part of this type by itself, and PAGES then fails the type check until
 * it has a draft. Code that holds any EditorialPageName must rule out LOYALTY_COMMUNICATIONS
 * before it looks up a page.
 */
export type WrittenPage = Exclude<EditorialPageName, EditorialPageName.LOYALTY_COMMUNICATIONS>;

/** Every page that the app asks for. */
export const PAGES: Readonly<Record<WrittenPage, Draft>> = {
  [EditorialPageName.OFFERS]: offers,
  [EditorialPageName.OFFERS_LOYALTY]: loyaltyOffers,
  [EditorialPageName.PARTNER]: partner,
  [EditorialPageName.LOYALTY_REWARDS]: loyaltyRewards,
  [EditorialPageName.OFFERS_ORVANTIS]: orvantis,
  [EditorialPageName.OFFERS_VUSKO]: vuskoOffers,
  [EditorialPageName.TIRVO_GO]: tirvoGo,
  [EditorialPageName.TRAVEL_SAFELY]: travelSafely,
  [EditorialPageName.TIRVO_LIVE]: tirvoLive,
  [EditorialPageName.DESTINATIONS_TOP]: destinationsTop,
  [EditorialPageName.DESTINATIONS_BOTTOM]: destinationsBottom,
  [EditorialPageName.CONNECTIONS_TOP]: connectionsTop,
  [EditorialPageName.CONNECTIONS_BOTTOM]: connectionsBottom,
  [EditorialPageName.TRAVELLING_TOP]: travellingTop,
  [EditorialPageName.TRAVELLING_MIDDLE]: travellingMiddle,
  [EditorialPageName.TRAVELLING_BOTTOM]: travellingBottom,
  [EditorialPageName.FIDELITY_PROGRAM_A]: fidelityProgramA,
  [EditorialPageName.FIDELITY_PROGRAM_B]: fidelityProgramB,
  [EditorialPageName.FIDELITY_PROGRAM_C]: fidelityProgramC,
  [EditorialPageName.TIRVOSTAR_CORPORATE_A]: corporateA,
  [EditorialPageName.TIRVOSTAR_CORPORATE_B]: corporateB,
  [EditorialPageName.TIRVOSTAR_CORPORATE_C]: corporateC,
  [EditorialPageName.PROMO_PARTNERS]: promoPartners,
  [EditorialPageName.CARNET_SHOP]: carnetShop,
  [EditorialPageName.CARNET_BUSINESS_SHOP]: carnetBusinessShop,
  [EditorialPageName.SUPPORT]: support,
  [EditorialPageName.MASSIVE_COMMUNICATION_BANNER]: communicationBanner,
  [EditorialPageName.RULES_UPDATE]: rulesUpdate,
  [EditorialPageName.AMEX_A]: amexA,
  [EditorialPageName.AMEX_B]: amexB,
};
