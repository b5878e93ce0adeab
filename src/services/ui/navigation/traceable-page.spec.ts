import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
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

it('has its screen reported each time it comes into view', () => {
  const views = [new NamedPage(), new NamelessPage(), new PageWithOwnReports(), new PageWithFault(), {}].map(
    (instance) => ({ instance, element: document.body.appendChild(document.createElement('div')) }),
  );
  TestBed.configureTestingModule({ providers: [{ provide: PageStack, useValue: { views: signal(views) } }] });
  const analyticsSvc = TestBed.inject(AnalyticsSvc);
  const report = vi.spyOn(analyticsSvc, 'setCurrentScreen');
  const enter = (element: Element) => element.dispatchEvent(new CustomEvent('ionViewDidEnter'));

  enter(views[0].element);
  expect(report).not.toHaveBeenCalled();
  analyticsSvc.initOnPlatformReady();
  analyticsSvc.initOnPlatformReady();
  for (const { element } of [...views, views[0]]) enter(element);
  enter(document.body.appendChild(document.createElement('ion-modal')));
  expect(report.mock.calls.map(([screen]) => screen.screenName)).toEqual(['Home', '__UNDEFINED', 'Home']);
});
