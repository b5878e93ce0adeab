import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import type { IonNav } from '@ionic/angular';
import { Subject } from 'rxjs';
import { provideIonic } from '~/app/provide-ionic';
import { PageStack } from '~/services/ui/navigation/page-stack';
import { PAGE_TABLE } from '~/services/ui/navigation/page-table';
import { Popovers } from './popovers';
import { Windows } from './windows';

@Component({ selector: 'any-page', template: 'Text' })
class Page {}

const pages = ['HomePage', 'SearchPage', 'ItineraryModal', 'BoardingPage'].map((name) => ({
  name,
  segment: name,
  load: () => Promise.resolve(Page),
}));

describe('Windows and popovers', () => {
  const move = () => Promise.resolve(true);
  const ionNav = { ionNavDidChange: new Subject(), push: move, setPages: move, popTo: move } as unknown as IonNav;

  afterEach(() => document.body.replaceChildren());

  it.each([
    ['is covered', (nav: PageStack) => nav.push('HomePage'), ['BoardingPage', 'ItineraryModal']],
    ['goes', (nav: PageStack) => nav.pop(), ['BoardingPage']],
    ['is replaced', (nav: PageStack) => nav.setRoot('HomePage'), ['BoardingPage']],
  ])('close when the page under them %s, all but those that outlive it', async (_, change, left) => {
    TestBed.configureTestingModule({
      providers: [provideIonic({ animated: false }), { provide: PAGE_TABLE, useValue: pages }],
    });
    const nav = TestBed.inject(PageStack);
    const windows = TestBed.inject(Windows);
    nav.attach(ionNav);
    await nav.setPages([{ page: 'HomePage' }, { page: 'SearchPage' }]);
    await windows.open('BoardingPage', {}, { outlivesPage: true });
    await windows.open('ItineraryModal');
    const choice = TestBed.inject(Popovers).open(Page);
    await vi.waitFor(() => expect(document.querySelector('ion-popover:not(.overlay-hidden)')).not.toBeNull());

    await change(nav);
    expect(await choice).toBeUndefined();
    await vi.waitFor(() => expect(document.querySelectorAll('ion-modal')).toHaveLength(left.length));
    expect(windows.top()?.name).toBe(left.at(-1));
  });
});
