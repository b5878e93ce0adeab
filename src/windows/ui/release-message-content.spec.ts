import { TestBed } from '@angular/core/testing';
import type { ComponentFixture } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { of, throwError } from 'rxjs';
import { AppGlobals } from '~/config/app-globals';
import type { ReleaseWarningConfig } from '~/models/api/content-server-messages';
import { MarketSvc } from '~/services/device/market-svc';
import { NativeShell } from '~/services/device/native-shell';
import { EditorialSvc } from '~/services/editorial/editorial-svc';
import { IabSvc } from '~/services/ui/iab-svc';
import { OpenWindow } from '~/services/ui/overlays/open-window';
import { ReleaseMessageContent } from './release-message-content';

describe('ReleaseMessageContent', () => {
  const { platform, URL } = AppGlobals;
  const wasAndroid = platform.isAndroid;
  const done: string[] = [];
  let openStore: () => Promise<void>;
  let config: ReleaseWarningConfig | null;

  const note =
    (name: string) =>
    (value?: unknown): void =>
      void done.push(`${name} ${String(value)}`);

  beforeEach(() => {
    vi.useFakeTimers();
    done.length = 0;
    config = null;
    openStore = () => Promise.resolve();
    TestBed.configureTestingModule({
      providers: [
        provideTranslateService(),
        {
          provide: EditorialSvc,
          useValue: { getReleaseWarningConfig: () => (config ? of(config) : throwError(() => new Error())) },
        },
        {
          provide: MarketSvc,
          useValue: { open: (id: string) => openStore().then(() => note('store')(id)) },
        },
        { provide: IabSvc, useValue: { createBrowserTab: note('tab') } },
        { provide: NativeShell, useValue: { exitApp: note('exit') } },
        { provide: OpenWindow, useValue: { close: note('close') } },
      ],
    });
  });

  afterEach(() => {
    platform.isAndroid = wasAndroid;
    vi.useRealTimers();
  });

  function show(errorCode: 1129 | 1130): HTMLElement {
    const isWarning = errorCode === 1129;
    const fixture: ComponentFixture<ReleaseMessageContent> = TestBed.createComponent(ReleaseMessageContent);
    fixture.componentRef.setInput('params', { errorCode, isDismissible: isWarning, autoDismiss: isWarning });
    fixture.detectChanges();
    return fixture.nativeElement as HTMLElement;
  }

  const press = async (view: HTMLElement): Promise<void> => {
    view.querySelector('ion-button')?.click();
    await vi.advanceTimersByTimeAsync(1_000);
  };
  const textOf = (view: HTMLElement): string[] =>
    ['.message', 'ion-button'].map((part) => view.querySelector(part)?.textContent?.trim() ?? '');

  it('warns for ten seconds, in the words of the operator where there are any', async () => {
    expect(textOf(show(1129))).toEqual(['RELEASE_WARNING.1129.message', 'Release_warning.action']);
    await vi.advanceTimersByTimeAsync(9_999);
    expect(done).toEqual([]);
    await vi.advanceTimersByTimeAsync(1);
    expect(done).toEqual(['close false']);

    const messages = [
      { lang: 'en', body: 'New' },
      { lang: 'IT', body: '<b>Nuova</b><img src="x" onerror="alert()">', actionLabel: '' },
    ];
    config = { types: { code: 1129, messages, redirects: [{ system: 'iOS', lang_IT: 'https://store.example/it' }] } };
    const view = show(1129);
    expect(textOf(view)).toEqual(['Nuova', 'Release_warning.action']);
    expect(view.querySelector('[onerror]')).toBeNull();
    await press(view);
    expect(done.slice(1)).toEqual(['tab https://store.example/it', 'close true']);
  });

  it('ends an app that is refused, once the store has been asked for', async () => {
    platform.isAndroid = true;
    const view = show(1130);
    expect(view.querySelector('.tv-icon-button')).toBeNull();
    await vi.advanceTimersByTimeAsync(20_000);
    expect(done).toEqual([]);

    openStore = () => new Promise((resolve) => setTimeout(resolve, 500));
    await press(view);
    expect(done).toEqual(['store undefined', 'exit undefined']);

    done.length = 0;
    openStore = () => Promise.reject(new Error('no store'));
    await press(view);
    expect(done).toEqual([`tab ${URL.APP_STORE_URL.android}`, 'exit undefined']);
  });
});
