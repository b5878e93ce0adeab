import type { Carnet } from '~/models/shop/carnet';
import type { LoungeEligibleData, UpgradeEligibleData } from '~/models/ticket/ancillary-offers';
import { InteractionChannel } from '~/models/ticket/ancillary-offers';
import { createTicket } from '~/testing/booking-fixtures';
import { Currency } from '~/models/common/currency';
import { BookingIdentity, SessionIntent } from './booking-identity';

const { Euro, LoyaltyPoint } = Currency;
const ticket = createTicket({ currency: LoyaltyPoint });
const createCarnet = (isBusiness: boolean) => ({ carnetId: 'C1', isBusiness }) as Carnet;

const edit = (subIntent: SessionIntent | null, currency = Euro) =>
  new BookingIdentity({ intent: SessionIntent.EditJourney, subIntent, currency, asset: ticket });

const questions: Record<string, (identity: BookingIdentity) => boolean> = {
  buy: (identity) => identity.isSessionBuy(),
  buyTicket: (identity) => identity.isSessionBuyTicket(),
  buyTicketInPoints: (identity) => identity.isSessionBuyTicket(LoyaltyPoint),
  buyWithPoints: (identity) => identity.isSessionBuyWithLYP(),
  buyWithCarnet: (identity) => identity.isSessionBuyWithCarnet(),
  buyWithBusinessCarnet: (identity) => identity.isSessionBuyWithCarnet('business'),
  buyWithConsumerCarnet: (identity) => identity.isSessionBuyWithCarnet('consumer'),
  buyProduct: (identity) => identity.isSessionBuyProduct(),
  buyCarnetTirvo: (identity) => identity.isSessionBuyCarnetTirvo(),
  buyCarnetBusiness: (identity) => identity.isSessionBuyCarnetBusiness(),
  editOrCancel: (identity) => identity.isSessionEditOrCancel(),
  editTicket: (identity) => identity.isSessionEditTicket(),
  standalone: (identity) => identity.isSessionEditAncillaryStandalone(),
  pointsTicketWithFee: (identity) => identity.isSessionEditTicketLYPWithFee(Euro),
  editJourney: (identity) => identity.isSessionEditJourney(),
  changeTime: (identity) => identity.isSessionEditJourneyChangeTime(),
  leaveNow: (identity) => identity.isSessionEditJourneyLeaveNow(),
  upgrade: (identity) => identity.isSessionEditJourneyUpgrade(),
  lounge: (identity) => identity.isSessionEditJourneyLounge(),
  changeSeats: (identity) => identity.isSessionEditJourneyChangeSeats(),
  editPaxs: (identity) => identity.isSessionEditPaxs(),
  cancel: (identity) => identity.isSessionCancelAndRefund(),
  confirmFareLock: (identity) => identity.isSessionConfirmFareLock(),
};

const { BuyTicket, BuyProduct } = SessionIntent;
const anyEdit = 'editJourney editTicket editOrCancel pointsTicketWithFee';

describe('BookingIdentity', () => {
  it.each<[string, BookingIdentity, string]>([
    ['nothing yet', new BookingIdentity(), ''],
    ['a purchase', new BookingIdentity({ intent: BuyTicket, currency: Euro }), 'buy buyTicket'],
    [
      'a purchase with points',
      new BookingIdentity({ intent: BuyTicket, currency: LoyaltyPoint }),
      'buy buyTicket buyTicketInPoints buyWithPoints',
    ],
    [
      'a purchase on a business carnet',
      new BookingIdentity({ intent: BuyTicket, currency: Currency.Carnet, asset: createCarnet(true) }),
      'buy buyTicket buyWithCarnet buyWithBusinessCarnet',
    ],
    [
      "a purchase on a traveller's carnet",
      new BookingIdentity({ intent: BuyTicket, currency: Currency.Carnet, asset: createCarnet(false) }),
      'buy buyTicket buyWithCarnet buyWithConsumerCarnet',
    ],
    [
      'a carnet currency over a ticket',
      new BookingIdentity({ intent: BuyTicket, currency: Currency.Carnet, asset: ticket }),
      'buy buyTicket',
    ],
    [
      'a carnet from the shop',
      new BookingIdentity({ intent: BuyProduct, subIntent: SessionIntent.BuyProductCarnetTirvo }),
      'buy buyProduct buyCarnetTirvo',
    ],
    [
      'a business carnet from the shop',
      new BookingIdentity({ intent: BuyProduct, subIntent: SessionIntent.BuyProductCarnetBusiness }),
      'buy buyProduct buyCarnetBusiness',
    ],
    ['another journey', edit(null), anyEdit],
    ['another time', edit(SessionIntent.EditJourneyChangeTime), `${anyEdit} changeTime`],
    ['leaving now', edit(SessionIntent.EditJourneyLeaveNow), `${anyEdit} leaveNow`],
    [
      'leaving now without a ticket',
      new BookingIdentity({ intent: SessionIntent.EditJourney, subIntent: SessionIntent.EditJourneyLeaveNow }),
      'editJourney editTicket editOrCancel',
    ],
    ['an upgrade', edit(SessionIntent.EditJourneyUpgrade), `${anyEdit} upgrade standalone`],
    ['a lounge', edit(SessionIntent.EditJourneyLounge), `${anyEdit} lounge standalone`],
    ['other seats', edit(SessionIntent.EditSeats), `${anyEdit} changeSeats`],
    ['seats as an intent', new BookingIdentity({ intent: SessionIntent.EditSeats }), 'editTicket editOrCancel'],
    ['other names', new BookingIdentity({ intent: SessionIntent.EditPaxDetails }), 'editTicket editOrCancel editPaxs'],
    ['a cancellation', new BookingIdentity({ intent: SessionIntent.CancelAndRefund }), 'editOrCancel cancel'],
    [
      'the payment of a locked price',
      new BookingIdentity({
        intent: SessionIntent.ConfirmFareLockTicket,
        asset: createTicket({ isTicketWithFareLock: true }),
      }),
      'editTicket confirmFareLock',
    ],
    [
      'the payment of a price that is not locked',
      new BookingIdentity({ intent: SessionIntent.ConfirmFareLockTicket, asset: ticket }),
      'editTicket',
    ],
  ])('tells %s', (_, identity, expected) => {
    const answers = Object.keys(questions).filter((question) => questions[question](identity));
    expect(answers.sort()).toEqual(expected.split(' ').filter(Boolean).sort());
  });

  it('asks for the currency and the channel only when they are given', () => {
    const upgradeData = { interactionChannel: InteractionChannel.Ios } as UpgradeEligibleData;
    const upgrade = new BookingIdentity({
      ...edit(SessionIntent.EditJourneyUpgrade, LoyaltyPoint),
      assetParams: { sellKeys: [], targetSides: [], upgradeData },
    });

    expect(upgrade.isSessionEditAncillaryStandalone(LoyaltyPoint)).toBe(true);
    expect(upgrade.isSessionEditAncillaryStandalone(Euro)).toBe(false);
    expect(upgrade.isSessionEditTicketLYPWithFee(LoyaltyPoint)).toBe(false);
    // iOS is channel 0.
    expect(upgrade.isSessionEditJourneyUpgrade(InteractionChannel.Ios)).toBe(true);
    expect(upgrade.isSessionEditJourneyUpgrade(InteractionChannel.Email)).toBe(false);
    expect(edit(SessionIntent.EditJourneyUpgrade).isSessionEditJourneyUpgrade(InteractionChannel.Ios)).toBe(false);

    const loungeData = { interactionChannel: InteractionChannel.Email } as LoungeEligibleData;
    const lounge = new BookingIdentity({
      ...edit(SessionIntent.EditJourneyLounge),
      assetParams: { sellKeys: [], targetSides: [], loungeData },
    });
    expect(lounge.isSessionEditJourneyLounge(InteractionChannel.Email)).toBe(true);
    expect(lounge.isSessionEditJourneyLounge(InteractionChannel.Ios)).toBe(false);
  });

  it('is mirrored for code without the store, from a purchase in euro on', async () => {
    vi.resetModules();
    const mirror = await import('./current-booking-identity');
    expect(mirror.CurrentBookingIdentity.isSessionBuyTicket(Euro)).toBe(true);
    mirror.setCurrentBookingIdentity(edit(null));
    expect(mirror.CurrentBookingIdentity.isSessionEditJourney()).toBe(true);
  });
});
