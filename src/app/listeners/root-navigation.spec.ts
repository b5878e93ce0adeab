/*
 * Sends requests for a page, from the menu or over the event bus, and compares what RootNavigation
 * does with the expected log. The fakes write to one list, so the order of the steps counts too.
 * The shown page is whatever active holds at that moment, which a case may change between two
 * requests.
 */
import { TestBed } from '@angular/core/testing';
import { AppEvent } from '~/models/ui/app-event';
import type { PageName } from '~/models/ui/nav-pages';
import { NavPages } from '~/models/ui/nav-pages';
import { StoreHelper } from '~/services/booking/store-helper';
import { EventsMng } from '~/services/ui/events-mng';
import { PageStack } from '~/services/ui/navigation/page-stack';
import { RootNavigation } from './root-navigation';
import { RootWindows } from '../root-windows';

describe('RootNavigation', () => {
  let log: string[];
  let active: { name: string; params?: object };
  let navigation: RootNavigation;
  // Makes a fake that logs its name and the page, such as push SettingsPage; called without a
  // page, it logs the name alone.
  const note = (what: string) => (page?: string) => void log.push([what, page].filter(Boolean).join(' '));

  beforeEach(() => {
    log = [];
    active = { name: NavPages.HOME };
    const nav = { active: () => active, push: note('push'), setRoot: note('root') };
    TestBed.configureTestingModule({
      providers: [
        { provide: PageStack, useValue: nav },
        { provide: RootWindows, useValue: { openLoginPage: () => log.push('login') } },
        { provide: StoreHelper, useValue: { resetBookingState: note('new purchase') } },
      ],
    });
    navigation = TestBed.inject(RootNavigation);
    navigation.listen();
  });

  // The columns are the page shown, the page asked for and the log. With BOOKING_PAXS shown,
  // Settings takes its place as root, but the login is opened before that check and leaves it
  // there.
  it.each<[string, string, PageName, string[]]>([
    ['opens a page over the others', NavPages.HOME, NavPages.SETTINGS, ['push SettingsPage']],
    ['begins a purchase', NavPages.HOME, NavPages.BOOKING_SEARCH, ['new purchase', 'push SearchPage']],
    ['goes Home', NavPages.SETTINGS, NavPages.HOME, ['root HomePage']],
    ['leaves the page that is shown', NavPages.SETTINGS, NavPages.SETTINGS, []],
    ['leaves a purchase behind', NavPages.BOOKING_PAXS, NavPages.SETTINGS, ['root SettingsPage']],
    ['opens the login as a window', NavPages.BOOKING_PAXS, NavPages.LOGIN, ['login']],
  ])('%s', (_, shown, component, expected) => {
    active = { name: shown };
    navigation.openPageFromMenu({ component });
    expect(log).toEqual(expected);
  });

  it('opens the page that is shown for another purpose', () => {
    active = { name: NavPages.ASSET_FINDER, params: { ctx: 'ticket' } };
    // The same ctx means that the page is already there, so nothing happens; carnet in place of
    // ticket pushes it again.
    navigation.openPageFromMenu({ component: NavPages.ASSET_FINDER, params: { ctx: 'ticket' } });
    navigation.openPageFromMenu({ component: NavPages.ASSET_FINDER, params: { ctx: 'carnet' } });
    expect(log).toEqual(['push AssetFinderPage']);

    // Here the shown page has its context, loyalty, from a link, while the menu gives none: the
    // two differ.
    active = { name: NavPages.OFFERS, params: { deeplinkParams: [{ type: 'ctx', value: 'loyalty' }] } };
    navigation.openPageFromMenu({ component: NavPages.OFFERS });
    expect(log.at(-1)).toBe('push OffersPage');
  });

  it('does what other parts of the app ask for', () => {
    const ask = (data: PageName, cleanHistory?: boolean) =>
      TestBed.inject(EventsMng).publish(AppEvent.SlideToPage, { data, params: { navParams: null, cleanHistory } });
    ask(NavPages.SETTINGS);
    // cleanHistory sends the request through openPageFromMenu, which sets a new root; the login
    // goes that way even without it.
    ask(NavPages.PROFILE, true);
    ask(NavPages.LOGIN);
    expect(log).toEqual(['push SettingsPage', 'root ProfilePage', 'login']);
  });

  it('puts no second Home over Home', () => {
    const ask = () => TestBed.inject(EventsMng).publish(AppEvent.SlideToPage, { data: NavPages.HOME });
    ask();
    expect(log).toEqual([]);
    active = { name: NavPages.SETTINGS };
    // Over the bus Home is pushed, where the menu would make it the root.
    ask();
    expect(log).toEqual(['push HomePage']);
  });
});
