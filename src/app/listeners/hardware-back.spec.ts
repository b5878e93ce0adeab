/*
 * Presses a fake back button and checks what follows: a window closes, a page acts or goes, Home
 * comes, or the app is left. The page stack is a set of spies, while the windows are bare elements
 * in the document, because HardwareBack finds them by selector.
 */
import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { NavPages } from '~/models/ui/nav-pages';
import { Platform } from '~/services/device/platform';
import { PageLoader } from '~/services/ui/navigation/page-loader';
import { PageStack } from '~/services/ui/navigation/page-stack';
import { HardwareBack } from './hardware-back';

describe('HardwareBack', () => {
  const ownAction = vi.fn();
  const leaveApp = vi.fn();
  const dismiss = vi.fn();
  const nav = { active: vi.fn(), canGoBack: vi.fn(), busy: signal(false), pop: vi.fn(), setRoot: vi.fn() };
  let press: () => void;

  beforeEach(() => {
    vi.clearAllMocks();
    // Keeps the handler that listen() registers, so that press() runs it directly, without Ionic
    // closing any overlay before it.
    const backButton = { subscribeWithPriority: (_: number, handler: () => void) => (press = handler) };
    TestBed.configureTestingModule({
      providers: [
        { provide: Platform, useValue: { backButton } },
        { provide: PageStack, useValue: nav },
        { provide: PageLoader, useValue: { loading: signal(false) } },
      ],
    });
    TestBed.inject(HardwareBack).listen(leaveApp);
  });

  // A window left in the document would take the press of the next case.
  afterEach(() => document.body.replaceChildren());

  it.each([
    ['nothing during the boot', undefined, false, undefined],
    ['goes back', { name: 'Any' }, true, nav.pop],
    [
      'runs the action of the page',
      { name: 'Any', instance: { backButtonHardwareAction: ownAction } },
      true,
      ownAction,
    ],
    ['leaves the app from Home', { name: NavPages.HOME }, false, leaveApp],
    ['goes Home from any other first page', { name: 'Any' }, false, nav.setRoot],
  ])('%s', (_, page, canGoBack, expected) => {
    nav.active.mockReturnValue(page);
    nav.canGoBack.mockReturnValue(canGoBack);
    press();
    // Lists the spies that were called, so a case also fails when one of the others runs besides
    // the expected one.
    expect([nav.pop, ownAction, leaveApp, nav.setRoot].filter((spy) => spy.mock.calls.length)).toEqual(
      expected ? [expected] : [],
    );
  });

  it.each([
    ['closes a window that a tap beside it leaves open', 'ion-modal', 1],
    ['leaves an alert that wants an answer', 'ion-alert', 0],
    ['stays while the menu opens', 'ion-menu', 0],
    ['stays while a window is being made', 'ion-modal', 0, 'overlay-hidden'],
  ])('%s', (_, tag, closed, className = 'show-menu') => {
    nav.active.mockReturnValue({ name: NavPages.HOME });
    // With backdropDismiss false, only the ion-modal tag allows closing. The class show-menu
    // matters to ion-menu alone; overlay-hidden makes the modal count as still on its way.
    document.body.append(Object.assign(document.createElement(tag), { backdropDismiss: false, dismiss, className }));
    press();
    expect(dismiss).toHaveBeenCalledTimes(closed);
    expect(leaveApp).not.toHaveBeenCalled();
  });

  it('is pressed by "Escape" while a window is open, whose page stays', () => {
    const pressed = vi.fn();
    document.addEventListener('backbutton', pressed);
    const escape = () => document.body.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape', bubbles: true }));
    escape();
    expect(pressed).not.toHaveBeenCalled();
    document.body.append(document.createElement('ion-modal'));
    escape();
    // Each beforeEach has added one more keydown listener to the same document, so one Escape
    // sends several events here.
    expect(pressed).toHaveBeenCalled();
    document.removeEventListener('backbutton', pressed);
  });
});
