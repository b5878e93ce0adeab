import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { AppGlobals } from '~/config/app-globals';
import { ScreenName } from '~/models/analytics/screen-name';
import { AnalyticsSvc } from '~/services/analytics/analytics-svc';
import { PageStack } from './page-stack';
import { TraceablePage } from './traceable-page';

@Component({ selector: 'page-named', template: '' })
class NamedPage extends TraceablePage {
  override readonly screenName = ScreenName.Home;
}

@Component({ selector: 'page-nameless', template: '' })
class NamelessPage extends TraceablePage {}

@Component({ selector: 'page-own-reports', template: '' })
class PageWithOwnReports extends TraceablePage {
  override readonly analyticsCfg = { disableScreenAutoTracking: true };
}

class PageWithFault extends TraceablePage {
  override getTraceableData(): never {
    throw new Error('no data');
  }
}

/** Knows what it shows only once it is shown. */
class LatePage extends TraceablePage {
  ionViewDidEnter(): void {
    this.screenName = ScreenName.EditorialsOffers;
  }
}

it('has its screen reported each time it comes into view', async () => {
  const late = new LatePage();
  const views = [new NamedPage(), late, new NamelessPage(), new PageWithOwnReports(), new PageWithFault(), {}].map(
    (instance) => ({ instance, element: document.body.appendChild(document.createElement('div')) }),
  );
  views[1].element.addEventListener('ionViewDidEnter', () => late.ionViewDidEnter());
  TestBed.configureTestingModule({ providers: [{ provide: PageStack, useValue: { views: signal(views) } }] });
  const analyticsSvc = TestBed.inject(AnalyticsSvc);
  const report = vi.spyOn(analyticsSvc, 'setCurrentScreen').mockResolvedValue();
  const warn = vi.spyOn(console, 'warn').mockReturnValue();
  const enter = async (element: Element) => {
    element.dispatchEvent(new CustomEvent('ionViewDidEnter'));
    await Promise.resolve();
  };

  analyticsSvc.initOnPlatformReady();
  await enter(views[0].element);
  expect(report).not.toHaveBeenCalled();

  AppGlobals.platform.isDevice = true;
  // The app starts again after a failure.
  analyticsSvc.initOnPlatformReady();
  analyticsSvc.initOnPlatformReady();
  for (const { element } of [...views, views[0]]) await enter(element);
  await enter(document.body.appendChild(document.createElement('ion-modal')));
  AppGlobals.platform.isDevice = false;
  expect(report.mock.calls.map(([screen]) => screen.screenName)).toEqual([
    'Home',
    'Editoriali - Offerte',
    '__UNDEFINED',
    'Home',
  ]);
  // What makes the reports is still on its way.
  await vi.dynamicImportSettled();
  warn.mockRestore();
});
