import { TestBed } from '@angular/core/testing';
import { provideHttpClient } from '@angular/common/http';
import { AnalyticsSvc } from '~/services/analytics/analytics-svc';
import { AppStatusSvc } from '~/services/ui/app-status-svc';
import { provideTranslations } from '~/services/ui/translations';
import { provideIonic } from '../provide-ionic';
import { AppLoaderComponent } from './app-loader';

describe('AppLoaderComponent', () => {
  it('starts the app once for a double tap, though its report gets no answer', async () => {
    await TestBed.configureTestingModule({
      imports: [AppLoaderComponent],
      providers: [provideHttpClient(), provideIonic({}), provideTranslations()],
    }).compileComponents();
    vi.useFakeTimers();
    vi.spyOn(TestBed.inject(AnalyticsSvc), 'trackEventAppRebootClick').mockReturnValue(new Promise(() => undefined));
    const reboot = vi.fn();
    TestBed.inject(AppStatusSvc).rebootCommand.subscribe(reboot);

    const fixture = TestBed.createComponent(AppLoaderComponent);
    fixture.componentRef.setInput('loaderView', 'warning');
    fixture.detectChanges();
    const button = (fixture.nativeElement as HTMLElement).querySelector('ion-button');
    button?.click();
    button?.click();
    await vi.advanceTimersByTimeAsync(1_000);
    vi.useRealTimers();
    expect(reboot).toHaveBeenCalledTimes(1);
  });
});
