import { TestBed } from '@angular/core/testing';
import { provideStore } from '@ngrx/store';
import { provideIonic } from '~/app/provide-ionic';
import { ScreenName } from '~/models/analytics/screen-name';
import { AuthFlowState } from '~/models/customer/auth-flow-state';
import { AppEvent } from '~/models/ui/app-event';
import { AnalyticsSvc } from '~/services/analytics/analytics-svc';
import { EventsMng } from '~/services/ui/events-mng';
import { PAGE_TABLE } from '~/services/ui/navigation/page-table';
import { OpenWindow } from '~/services/ui/overlays/open-window';
import { provideTranslations } from '~/services/ui/translations';
import { rootReducers } from '~/store/root-state';
import { provideSimulatedBackEnd } from '~/testing/simulated-back-end';
import { AuthFlowPage } from './auth-flow';

describe('AuthFlowPage', () => {
  afterEach(() => vi.useRealTimers());

  it('goes where the welcome slides and its forms say, and keeps nothing typed', async () => {
    vi.useFakeTimers();
    const close = vi.fn();
    TestBed.configureTestingModule({
      providers: [
        provideIonic({}),
        provideStore(rootReducers),
        provideSimulatedBackEnd(),
        { provide: PAGE_TABLE, useValue: [] },
        provideTranslations(),
        { provide: OpenWindow, useValue: { close } },
      ],
    });
    const report = vi.spyOn(TestBed.inject(AnalyticsSvc), 'setCurrentScreen');
    const fixture = TestBed.createComponent(AuthFlowPage);
    const view = fixture.nativeElement as HTMLElement;
    const field = () => view.querySelector<HTMLInputElement>('input[autocomplete="username"]')!;
    const shown = async () => {
      await vi.advanceTimersByTimeAsync(500);
      fixture.detectChanges();
      return view.querySelector('.wrapper')!.className.replace('wrapper', '').trim();
    };
    const publish = (data: AuthFlowState) => TestBed.inject(EventsMng).publish(AppEvent.AuthFlowSwitchState, { data });

    fixture.detectChanges();
    expect(await shown()).toBe('login-state');
    expect(report.mock.calls).toEqual([[{ screenName: ScreenName.BoardingLogin }]]);

    field().value = 'ada';
    field().dispatchEvent(new Event('input'));
    publish(AuthFlowState.Login);
    await shown();
    expect(field().value).toBe('ada');

    publish(AuthFlowState.SignUp);
    expect([await shown(), field().value]).toEqual(['signup-state', '']);
    expect(view.querySelector('section:first-child')!.contains(document.activeElement)).toBe(true);
    view.querySelector<HTMLElement>('app-customer-upsert ion-buttons ion-button')!.click();
    expect(await shown()).toBe('login-state');
    view.querySelector<HTMLElement>('.guest')!.click();
    expect(close.mock.calls).toEqual([[undefined]]);

    fixture.destroy();
    publish(AuthFlowState.SignUp);
  });
});
