import type { ComponentFixture } from '@angular/core/testing';
import { TestBed } from '@angular/core/testing';
import { NavPages } from '~/models/ui/nav-pages';
import { RootNavigation } from '~/services/ui/navigation/root-navigation';
import { provideTranslations } from '~/services/ui/translations';
import { FullScreenLoaderComponent } from './full-screen-loader';

describe('FullScreenLoaderComponent', () => {
  let loader: ComponentFixture<FullScreenLoaderComponent>;
  let element: HTMLElement;
  const openPage = vi.fn();

  /** What covers the page now. */
  async function viewAfter(input: 'config' | 'status', value: unknown): Promise<string> {
    loader.componentRef.setInput(input, value);
    await loader.whenStable();
    if (element.classList.contains('completed-state')) return 'nothing';
    return element.querySelector('.loading-state, .warning-state')!.className;
  }

  beforeEach(() => {
    TestBed.configureTestingModule({
      providers: [provideTranslations(), { provide: RootNavigation, useValue: { openPage } }],
    });
    loader = TestBed.createComponent(FullScreenLoaderComponent);
    element = loader.nativeElement as HTMLElement;
  });

  it('follows the status, and nothing that is none', async () => {
    const views: string[] = [];
    for (const status of [undefined, 'loading', 'done', 'failed', null, 'completed', 'loading']) {
      views.push(await viewAfter('status', status));
    }
    const [loading, warning] = ['loading-state', 'warning-state'];
    expect(views).toEqual(['nothing', loading, loading, warning, warning, 'nothing', loading]);
    loader.componentInstance.setStatus('completed');
    expect(await viewAfter('config', {})).toBe('nothing');
  });

  it('adds up the settings that it is given', async () => {
    await viewAfter('status', 'failed');
    expect(element.querySelectorAll('ion-button').length).toBe(2);
    await viewAfter('config', { showDefaultAction: false });
    expect(element.querySelectorAll('ion-button').length).toBe(0);
    expect(await viewAfter('config', { hideOnWarning: true })).toBe('nothing');
    await viewAfter('config', { hideOnWarning: false });
    expect(element.querySelectorAll('ion-button').length).toBe(0);
  });

  it('can start by itself, and end by itself', () => {
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
    loader.componentRef.setInput('config', { presentableOnInit: true, autoDismissMSec: 2000 });
    loader.detectChanges();
    vi.advanceTimersByTime(1999);
    expect(loader.componentInstance.viewStatus()).toBe('loading');
    vi.advanceTimersByTime(1);
    expect(loader.componentInstance.viewStatus()).toBe('completed');
    vi.useRealTimers();
  });

  it('keeps the focus from what it covers, and gives it back', async () => {
    const covered = document.createElement('button');
    element.before(covered);
    covered.focus();
    await viewAfter('status', 'loading');
    await viewAfter('status', 'failed');
    expect(covered.inert).toBe(true);
    element.querySelector('ion-button')!.tabIndex = 0;
    element.querySelector('ion-button')!.focus();
    await viewAfter('status', 'completed');
    expect([covered.inert, document.activeElement]).toEqual([false, covered]);
  });

  it('leads out of a page that failed', async () => {
    await viewAfter('status', 'failed');
    element.querySelectorAll<HTMLElement>('ion-button').forEach((button) => button.click());
    const options = { cleanHistory: true };
    expect(openPage.mock.calls).toEqual([
      [NavPages.BOOKING_SEARCH, undefined, options],
      [NavPages.HOME, undefined, options],
    ]);
  });
});
