import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { AnalyticsSvc } from '~/services/analytics/analytics-svc';
import { GaTrackingHeaderClickDirective } from './ga-tracking-header-click';
import { GaTrackingMenuEventsDirective } from './ga-tracking-menu-events';

@Component({
  imports: [GaTrackingHeaderClickDirective, GaTrackingMenuEventsDirective],
  template: `
    <button type="button" ga-tracking-header-click gaLabel="HeaderFilterOpen">Filters</button>
    <button type="button" ga-tracking-header-click>Help</button>
    <nav ga-tracking-menu-events></nav>
  `,
})
class Header {}

describe('the header', () => {
  it('reports taps on its named buttons, and the menu as it opens and closes', async () => {
    const track = vi.spyOn(TestBed.inject(AnalyticsSvc), 'trackHeaderMenuInteraction');
    const header = TestBed.createComponent(Header);
    await header.whenStable();
    const element = header.nativeElement as HTMLElement;
    element.querySelectorAll('button').forEach((button) => button.click());
    for (const event of ['ionDidOpen', 'ionDidClose']) element.querySelector('nav')!.dispatchEvent(new Event(event));
    expect(track.mock.calls).toEqual([['Filtri'], ['Burger menu'], ['Burger menu']]);
  });
});
