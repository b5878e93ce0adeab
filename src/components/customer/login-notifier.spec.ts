import type { ComponentFixture } from '@angular/core/testing';
import { TestBed } from '@angular/core/testing';
import { AnalyticsValue } from '~/models/analytics/analytics-value';
import { Agent } from '~/models/customer/agent';
import { NavPages } from '~/models/ui/nav-pages';
import { AnalyticsSvc } from '~/services/analytics/analytics-svc';
import { AuthSvc } from '~/services/customer/auth-svc';
import { AlertUI } from '~/services/ui/overlays/alert-ui';
import { RootNavigation } from '~/services/ui/navigation/root-navigation';
import { provideTranslations } from '~/services/ui/translations';
import { LoginNotifierComponent } from './login-notifier';

const to = (page: string, cleanHistory: boolean) => [page, undefined, { cleanHistory }];

describe('LoginNotifierComponent', () => {
  let notifier: ComponentFixture<LoginNotifierComponent>;
  const openPage = vi.fn();
  const showConfirm = vi.fn();
  const button = () => (notifier.nativeElement as HTMLElement).querySelector('button')!;

  async function open(inputs: object = {}, customer?: Agent): Promise<void> {
    notifier = TestBed.createComponent(LoginNotifierComponent);
    for (const [name, value] of Object.entries({ redirectLocked: false, ...inputs })) {
      notifier.componentRef.setInput(name, value);
    }
    if (customer) TestBed.inject(AuthSvc).notifier.next(customer);
    await notifier.whenStable();
  }

  beforeEach(() => {
    openPage.mockReset();
    TestBed.configureTestingModule({
      providers: [
        provideTranslations(),
        { provide: AlertUI, useValue: { showConfirm } },
        { provide: RootNavigation, useValue: { openPage } },
      ],
    });
  });

  it('leads guests to the login and customers to their profile, which starts a history of its own', async () => {
    await open();
    button().click();
    await open({ cleanHistory: true });
    button().click();
    await open({}, new Agent({ Name: 'ada' }));
    button().click();
    expect(openPage.mock.calls).toEqual([
      to(NavPages.LOGIN, false),
      to(NavPages.LOGIN, true),
      to(NavPages.PROFILE, true),
    ]);
    expect(button().textContent.trim()).toBe('A');
  });

  it('does nothing while locked', async () => {
    const track = vi.spyOn(TestBed.inject(AnalyticsSvc), 'trackHeaderMenuInteraction');
    await open({ redirectLocked: true });
    button().click();
    notifier.componentInstance.onClick();
    expect([track.mock.calls, openPage.mock.calls]).toEqual([[], []]);
  });

  it('asks first where a booking would be lost, and has reported the tap by then', async () => {
    const track = vi.spyOn(TestBed.inject(AnalyticsSvc), 'trackHeaderMenuInteraction');
    await open({ redirectNeedsConfirm: true });
    button().click();
    expect([track.mock.calls, openPage.mock.calls]).toEqual([[[AnalyticsValue.HeaderProfile]], []]);
    const [key, area, { onConfirm }] = showConfirm.mock.lastCall as [string, string, { onConfirm: () => void }];
    onConfirm();
    expect([key, area]).toEqual(['WARN_SESSION_ABANDON_ON_REDIRECT', 'PROFILE']);
    expect(openPage.mock.calls).toEqual([to(NavPages.LOGIN, false)]);
  });

  it('shows the whole name in the menu', async () => {
    await open({ menuMode: true });
    expect(button().textContent.trim()).toBe('Login');
    await open({ menuMode: true }, new Agent({ Name: 'Ada', Surname: 'Neri' }));
    expect(button().textContent).toContain('Ada Neri');
  });
});
