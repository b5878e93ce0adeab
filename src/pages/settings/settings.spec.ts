import { TestBed } from '@angular/core/testing';
import { provideIonic } from '~/app/provide-ionic';
import { Language } from '~/config/language';
import { PushFlag } from '~/models/device/device-settings';
import { AnalyticsSvc } from '~/services/analytics/analytics-svc';
import { PushManager } from '~/services/analytics/push/push-manager';
import { SettingsSvc } from '~/services/device/storage/settings-svc';
import { AlertUI } from '~/services/ui/overlays/alert-ui';
import { LoaderUI } from '~/services/ui/overlays/loader-ui';
import { PAGE_TABLE } from '~/services/ui/navigation/page-table';
import { RootNavigation } from '~/services/ui/navigation/root-navigation';
import { Popovers } from '~/services/ui/overlays/popovers';
import { StackView } from '~/services/ui/navigation/stack-view';
import { provideTranslations } from '~/services/ui/translations';
import { provideSimulatedBackEnd } from '~/testing/simulated-back-end';
import { LanguageChange } from './language-change';
import { SettingsPage } from './settings';

describe('SettingsPage', () => {
  const arePushEnabledOnDevice = vi.fn();
  const setFlags = vi.fn();
  const showConfirm = vi.fn();
  const open = vi.fn();
  const apply = vi.fn();
  const trackEventChangeLanguage = vi.fn();
  const reported = () => Promise.resolve();

  async function showPage() {
    const page = TestBed.createComponent(SettingsPage);
    page.componentInstance.ionViewWillEnter();
    await page.whenStable();
    const element = page.nativeElement as HTMLElement;
    const rows = () => [...element.querySelectorAll('li')];
    return { page, rows, toggles: () => [...element.querySelectorAll('ion-toggle')] };
  }

  beforeEach(async () => {
    vi.resetAllMocks();
    arePushEnabledOnDevice.mockResolvedValue(true);
    const analytics = { trackEventNotification: reported, trackNotificationToggle: reported, trackEventChangeLanguage };
    TestBed.configureTestingModule({
      providers: [
        provideIonic({}),
        provideSimulatedBackEnd(),
        provideTranslations(),
        { provide: PAGE_TABLE, useValue: [] },
        { provide: RootNavigation, useValue: {} },
        { provide: StackView, useValue: { isRoot: () => false } },
        { provide: PushManager, useValue: { arePushEnabledOnDevice, setFlags } },
        { provide: AnalyticsSvc, useValue: analytics },
        { provide: AlertUI, useValue: { showConfirm } },
        { provide: LoaderUI, useValue: { present: reported, dismiss: reported } },
        { provide: Popovers, useValue: { open } },
        { provide: LanguageChange, useValue: { apply } },
      ],
    });
    await TestBed.inject(SettingsSvc).load();
    await TestBed.inject(SettingsSvc).updatePushFlags([{ key: PushFlag.Operative, val: true }]);
  });

  it('shows notifications as off while the phone blocks them, and as they were once it allows them', async () => {
    arePushEnabledOnDevice.mockResolvedValue(false);
    const { page, rows, toggles } = await showPage();
    expect(toggles().map(({ checked, disabled }) => [checked ?? false, disabled])).toEqual([
      [false, true],
      [false, true],
    ]);
    rows()[1].querySelector('button')?.click();
    expect(showConfirm.mock.calls[0].slice(0, 2)).toEqual(['ENABLE_PUSH_CONFIRM', 'SETTINGS']);

    arePushEnabledOnDevice.mockResolvedValue(true);
    page.componentInstance.onPlatformResume();
    await page.whenStable();
    expect(toggles().map(({ checked, disabled }) => [checked, disabled ?? false])).toEqual([
      [true, false],
      [false, false],
    ]);
  });

  it('takes a toggle back whose flag could not be kept', async () => {
    setFlags.mockResolvedValue(undefined);
    const { page, toggles } = await showPage();
    const [, offers] = toggles();
    offers.checked = true;
    offers.dispatchEvent(new CustomEvent('ionChange', { detail: { checked: true } }));
    await page.whenStable();
    expect(setFlags).toHaveBeenCalledWith([{ key: PushFlag.Commerciali, val: true }]);
    expect(offers.checked).toBe(false);
  });

  it.each([
    ['no language', undefined, [], []],
    ['the language in use', { lang: Language.IT }, [], []],
    ['another language', { lang: Language.EN }, [[Language.EN]], [['eng']]],
  ])('changes the language only when another is chosen: %s', async (_, choice, changes, reports) => {
    open.mockResolvedValue(choice);
    apply.mockResolvedValue(true);
    const { page, rows } = await showPage();
    rows()[0].querySelector('button')?.click();
    await page.whenStable();
    expect(apply.mock.calls).toEqual(changes);
    expect(trackEventChangeLanguage.mock.calls).toEqual(reports);
  });
});
