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

  let nav: PageStack;
  let windows: Windows;
  const shown = () => [...document.querySelectorAll('ion-modal:not(.overlay-hidden)')].length;

  beforeEach(async () => {
    TestBed.configureTestingModule({
      providers: [provideIonic({ animated: false }), { provide: PAGE_TABLE, useValue: pages }],
    });
    nav = TestBed.inject(PageStack);
    windows = TestBed.inject(Windows);
    nav.attach(ionNav);
    await nav.setPages([{ page: 'HomePage' }, { page: 'SearchPage' }]);
  });
  afterEach(() => document.body.replaceChildren());

  it.each([
    ['is covered', () => nav.push('HomePage')],
    ['goes', () => nav.pop()],
    ['is replaced', () => nav.setRoot('HomePage')],
  ])('close when the page under them %s, all but those that outlive it', async (_, change) => {
    await windows.open('BoardingPage', {}, { outlivesPage: true });
    await windows.open('ItineraryModal');
    const choice = TestBed.inject(Popovers).open(Page);
    await vi.waitFor(() => expect(document.querySelector('ion-popover:not(.overlay-hidden)')).not.toBeNull());

    await change();
    expect(await choice).toBeUndefined();
    await vi.waitFor(() => expect(document.querySelectorAll('ion-modal')).toHaveLength(1));
    expect(windows.top()?.name).toBe('BoardingPage');
  });

  it('are not shown over another page than the one that they were opened from', async () => {
    const opening = windows.open('ItineraryModal');
    const choice = TestBed.inject(Popovers).open(Page);
    await nav.push('HomePage');
    expect(await (await opening).closed).toBeUndefined();
    expect(await choice).toBeUndefined();
    await vi.waitFor(() => expect(document.querySelector('ion-modal, ion-popover')).toBeNull());
  });

  it('open from the next page while the same is still on its way to the one before', async () => {
    const popovers = TestBed.inject(Popovers);
    const tap = () => [windows.open('ItineraryModal'), popovers.open(Page)] as const;
    const [early] = tap();
    windows.closeWithPage();
    popovers.closeWithPage();
    const [late] = tap();
    await (await late).close('answer');
    expect([await (await early).closed, await (await late).closed]).toEqual([undefined, 'answer']);
    await vi.waitFor(() => expect(document.querySelectorAll('ion-popover:not(.overlay-hidden)')).toHaveLength(1));
  });

  it('open from the next page also when each page asks with the same options', async () => {
    const options = { unasked: true };
    const early = windows.open('ItineraryModal', {}, options);
    windows.closeWithPage();
    const late = windows.open('ItineraryModal', {}, options);
    await early;
    await late;
    expect(shown()).toBe(1);
  });

  it('give their answer once, however often they were tapped for while they opened', async () => {
    const taps = await Promise.all([windows.open('ItineraryModal'), windows.open('ItineraryModal')]);
    expect(shown()).toBe(1);
    await taps[0].close('answer');
    expect(await Promise.all(taps.flatMap(({ willClose, closed }) => [willClose, closed]))).toEqual([
      'answer',
      'answer',
      undefined,
      undefined,
    ]);
  });

  it('wait for each other when nobody has asked for them, and go with their page meanwhile', async () => {
    const asked = await windows.open('ItineraryModal', {}, { outlivesPage: true });
    const welcome = windows.open('BoardingPage', {}, { unasked: true, outlivesPage: true });
    const offer = windows.open('SearchPage', {}, { unasked: true });
    await nav.push('HomePage');
    expect([shown(), windows.top()?.name]).toEqual([1, 'ItineraryModal']);

    await asked.close();
    await (await welcome).close();
    expect(await (await offer).closed).toBeUndefined();
    await vi.waitFor(() => expect(document.querySelector('ion-modal')).toBeNull());
  });

  it('that wait unasked make way for the same, asked for with a purpose', async () => {
    const warning = await windows.open('ItineraryModal');
    const offer = windows.open('SearchPage', {}, { unasked: true, outlivesPage: true });
    const asked = await windows.open('SearchPage');
    await asked.close('answer');
    expect(await asked.closed).toBe('answer');
    await warning.close();
    expect(await (await offer).closed).toBeUndefined();
    await vi.waitFor(() => expect(document.querySelector('ion-modal')).toBeNull());
  });
});
