import { TestBed } from '@angular/core/testing';
import { ErrorCode } from '~/models/api/error-code';
import { AuthFlowState } from '~/models/customer/auth-flow-state';
import { AppEvent } from '~/models/ui/app-event';
import { NavPages } from '~/models/ui/nav-pages';
import { AuthSvc } from '~/services/customer/auth-svc';
import { NativeShell } from '~/services/device/native-shell';
import { EventsMng } from '~/services/ui/events-mng';
import { PageStack } from '~/services/ui/navigation/page-stack';
import { Windows } from '~/services/ui/overlays/windows';
import { RootWindows } from './root-windows';

/** A window of the test, which closes it as the traveller would. */
class FakeWindow {
  close!: (result?: unknown) => void;
  readonly willClose = new Promise((resolve) => (this.close = resolve));
  readonly closed = this.willClose;

  constructor(
    readonly name: string,
    readonly params: unknown,
    readonly under?: FakeWindow,
  ) {}
}

describe('RootWindows', () => {
  const setRoot = vi.fn();
  const exitApp = vi.fn();
  let opened: FakeWindow[];
  let isCustomerLogged: boolean;
  let windows: RootWindows;
  const names = () => opened.map(({ name }) => name);

  beforeEach(() => {
    vi.clearAllMocks();
    vi.useFakeTimers();
    opened = [];
    isCustomerLogged = false;
    const open = (name: string, params: unknown, options?: { under?: FakeWindow }) => {
      opened.push(new FakeWindow(name, params, options?.under));
      return Promise.resolve(opened.at(-1));
    };
    TestBed.configureTestingModule({
      providers: [
        { provide: Windows, useValue: { open, top: () => opened.at(-1) } },
        { provide: PageStack, useValue: { setRoot } },
        { provide: AuthSvc, useValue: { isCustomerLogged: () => isCustomerLogged } },
        { provide: NativeShell, useValue: { exitApp } },
      ],
    });
    windows = TestBed.inject(RootWindows);
  });

  afterEach(() => vi.useRealTimers());

  it('shows the page that a login leads to', async () => {
    await windows.openLoginPage();
    opened[0].close(NavPages.MY_TICKET);
    await vi.runAllTimersAsync();
    expect(setRoot.mock.calls.map(([page]) => page as string)).toEqual([NavPages.MY_TICKET]);
  });

  it('asks for one login only, the one that a link has asked for', async () => {
    await windows.openLoginPage({}, false);
    const close = vi.spyOn(opened[0], 'close');
    await windows.openLoginPage({ toPage: NavPages.MY_TICKET });
    expect(close).toHaveBeenCalled();
    expect(opened[1].params).toEqual({ toPage: NavPages.MY_TICKET });
    await windows.openLoginPage({}, false);
    expect(opened).toHaveLength(2);
  });

  it('keeps a refused release covered where the app cannot exit', async () => {
    exitApp.mockResolvedValueOnce(false).mockResolvedValueOnce(true);
    await windows.showReleaseWarningModal(ErrorCode.CheckVersionError, true);
    opened[0].close();
    await vi.runAllTimersAsync();
    opened[1].close();
    await vi.runAllTimersAsync();
    expect(opened).toHaveLength(2);
    expect(opened[1].params).toMatchObject({ errorCode: ErrorCode.CheckVersionError, isDismissible: false });
  });

  describe('after the welcome slides', () => {
    const greet = (canShowSignIn: boolean) => windows.boardingTimeFlow([{ title: 'Hello' }], canShowSignIn);

    it.each([
      ['the login that was chosen', AuthFlowState.SignUp, false, AuthFlowState.SignUp],
      ['the login that is due', undefined, true, AuthFlowState.Login],
      ['nothing', undefined, false, null],
    ])('a quick guest finds %s', async (_, choice, canShowSignIn, state) => {
      await greet(canShowSignIn);
      opened[0].close(choice);
      await vi.runAllTimersAsync();
      expect(opened.slice(1).map(({ params }) => params)).toEqual(state ? [{ state }] : []);
    });

    it.each([
      ['switches the login under them', AuthFlowState.SignUp, [AuthFlowState.SignUp]],
      ['takes the login away with them', undefined, []],
    ])('a guest who reads them %s', async (_, choice, states) => {
      const told: unknown[] = [];
      TestBed.inject(EventsMng).subscribe(AppEvent.AuthFlowSwitchState, ({ data }) => told.push(data));
      await greet(false);
      await vi.advanceTimersByTimeAsync(500);
      const [slides, login] = opened;
      expect(login).toMatchObject({ name: NavPages.AUTH_FLOW, under: slides });

      const close = vi.spyOn(login, 'close');
      slides.close(choice);
      await vi.runAllTimersAsync();
      expect(told).toEqual(states);
      expect(close).toHaveBeenCalledTimes(choice ? 0 : 1);
    });

    it.each([
      ['skips them', undefined, NavPages.LOGIN],
      ['wants to log in', AuthFlowState.Login, NavPages.LOGIN],
      ['signs up', AuthFlowState.SignUp, NavPages.AUTH_FLOW],
    ])('a guest who has come by a link and %s gets one login', async (_, choice, name) => {
      await greet(false);
      await windows.openLoginPage({ toPage: NavPages.MY_TICKET });
      await vi.advanceTimersByTimeAsync(500);
      expect(names()).toEqual([NavPages.BOARDING]);
      opened[0].close(choice);
      await vi.runAllTimersAsync();
      expect(names()).toEqual([NavPages.BOARDING, name]);
      const params = choice === AuthFlowState.SignUp ? { state: choice } : { toPage: NavPages.MY_TICKET };
      expect(opened[1].params).toEqual(params);
    });

    it('the login of a link that comes late takes the place of the one under them', async () => {
      await greet(true);
      await vi.advanceTimersByTimeAsync(500);
      const [slides, login] = opened;
      await windows.openLoginPage({ toPage: NavPages.MY_TICKET });
      const close = vi.spyOn(login, 'close');
      slides.close();
      await vi.runAllTimersAsync();
      expect(close).toHaveBeenCalled();
      expect(names()).toEqual([NavPages.BOARDING, NavPages.AUTH_FLOW, NavPages.LOGIN]);
    });

    it('a guest who has logged in over them is not asked to', async () => {
      await greet(true);
      await vi.advanceTimersByTimeAsync(500);
      const [slides, login] = opened;
      const close = vi.spyOn(login, 'close');
      isCustomerLogged = true;
      slides.close();
      await vi.runAllTimersAsync();
      expect(close).toHaveBeenCalled();
    });

    it('a customer is not asked to log in', async () => {
      isCustomerLogged = true;
      await greet(true);
      await vi.runAllTimersAsync();
      expect(names()).toEqual([NavPages.BOARDING]);
    });
  });

  it('offers the login at once when there are no slides', async () => {
    await windows.boardingTimeFlow([], true);
    expect(names()).toEqual([NavPages.AUTH_FLOW]);
  });
});
