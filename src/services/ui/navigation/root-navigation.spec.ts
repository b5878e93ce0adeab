import { TestBed } from '@angular/core/testing';
import { provideStore, Store } from '@ngrx/store';
import { BookingIdentity, SessionIntent } from '~/models/booking/booking-identity';
import { Currency } from '~/models/common/currency';
import type { PageName } from '~/models/ui/nav-pages';
import { NavPages } from '~/models/ui/nav-pages';
import { StoreHelper } from '~/services/booking/store-helper';
import { RootWindows } from '~/services/ui/overlays/root-windows';
import { SetIdentity } from '~/store/booking/booking-actions';
import { rootReducers } from '~/store/root-state';
import { PageStack } from './page-stack';
import { RootNavigation } from './root-navigation';

describe('RootNavigation', () => {
  let log: string[];
  let active: { name: string; params?: object };
  let navigation: RootNavigation;
  const note = (what: string) => (page?: string) => {
    log.push([what, page].filter(Boolean).join(' '));
    return Promise.resolve(true);
  };

  beforeEach(() => {
    log = [];
    active = { name: NavPages.HOME };
    const nav = { active: () => active, push: note('push'), setRoot: note('root') };
    TestBed.configureTestingModule({
      providers: [
        provideStore(rootReducers),
        { provide: PageStack, useValue: nav },
        { provide: RootWindows, useValue: { openLoginPage: () => log.push('login') } },
        { provide: StoreHelper, useValue: { resetBookingState: note('new purchase') } },
      ],
    });
    navigation = TestBed.inject(RootNavigation);
  });

  it.each<[string, string, PageName, string[]]>([
    ['opens a page over the others', NavPages.HOME, NavPages.SETTINGS, ['push SettingsPage']],
    ['begins a purchase', NavPages.HOME, NavPages.BOOKING_SEARCH, ['new purchase', 'push SearchPage']],
    ['goes Home', NavPages.SETTINGS, NavPages.HOME, ['root HomePage']],
    ['leaves the page that is shown', NavPages.SETTINGS, NavPages.SETTINGS, []],
    ['leaves a purchase behind', NavPages.BOOKING_PAXS, NavPages.SETTINGS, ['root SettingsPage']],
    ['opens the login as a window', NavPages.BOOKING_PAXS, NavPages.LOGIN, ['login']],
    [
      'lets a search remember what it was for',
      NavPages.BOOKING_SEARCH,
      NavPages.MY_TICKET,
      ['push MyTicketPage', 'new purchase'],
    ],
  ])('%s', async (_, shown, component, expected) => {
    active = { name: shown };
    navigation.openPageFromMenu({ component });
    await Promise.resolve();
    expect(log).toEqual(expected);
  });

  it('opens the page that is shown for another purpose', () => {
    active = { name: NavPages.ASSET_FINDER, params: { ctx: 'ticket' } };
    navigation.openPageFromMenu({ component: NavPages.ASSET_FINDER, params: { ctx: 'ticket' } });
    navigation.openPageFromMenu({ component: NavPages.ASSET_FINDER, params: { ctx: 'carnet' } });
    expect(log).toEqual(['push AssetFinderPage']);

    active = { name: NavPages.OFFERS, params: { deeplinkParams: [{ type: 'ctx', value: 'loyalty' }] } };
    navigation.openPageFromMenu({ component: NavPages.OFFERS });
    expect(log.at(-1)).toBe('push OffersPage');
  });

  it.each([
    [Currency.Euro, []],
    [Currency.Carnet, ['new purchase']],
    [Currency.LoyaltyPoint, ['new purchase']],
  ])('over a search in %s the way to buy a ticket gives %o', (currency, expected) => {
    active = { name: NavPages.BOOKING_SEARCH };
    TestBed.inject(Store).dispatch(SetIdentity(new BookingIdentity({ intent: SessionIntent.BuyTicket, currency })));
    navigation.openPageFromMenu({ component: NavPages.BOOKING_SEARCH });
    expect(log).toEqual(expected);
  });

  it('does what other parts of the app ask for', () => {
    navigation.openPage(NavPages.SETTINGS);
    navigation.openPage(NavPages.PROFILE, {}, { cleanHistory: true });
    navigation.openPage(NavPages.LOGIN);
    expect(log).toEqual(['push SettingsPage', 'root ProfilePage', 'login']);
  });

  it('puts no second Home over Home', () => {
    navigation.openPage(NavPages.HOME);
    expect(log).toEqual([]);
    active = { name: NavPages.SETTINGS };
    navigation.openPage(NavPages.HOME);
    expect(log).toEqual(['push HomePage']);
  });
});
