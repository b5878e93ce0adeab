import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideTranslations } from '~/services/ui/translations';
import { KeptTickets } from '~/services/ticket/kept-tickets';
import { createBoughtTicket, createRide } from '~/testing/bought-tickets';
import { KeptTicket } from './kept-ticket';

const DAY = 86_400_000;

describe('KeptTicket', () => {
  it.each([
    ['the next journey before one that is over', ['PAST', 'NEXT', 'LAST'], ['NEXT', 'LAST', 'PAST']],
    ['one that is over when there is no other', ['PAST'], ['PAST']],
  ])('shows %s', (_, pnrs, shown) => {
    const cards = pnrs.map((pnr) => {
      const departure = new Date(Date.now() + (pnr === 'PAST' ? -DAY : DAY));
      return { ticket: createBoughtTicket([createRide(pnr, ['RMT', 'MC_'], departure)], {}, { pnr }) };
    });
    TestBed.configureTestingModule({
      providers: [provideTranslations(), { provide: KeptTickets, useValue: { all: signal(cards) } }],
    });
    const fixture = TestBed.createComponent(KeptTicket);
    fixture.detectChanges();
    const sections = [...(fixture.nativeElement as HTMLElement).querySelectorAll('section')];
    expect(sections.map((one) => one.querySelector('.tv-price')?.textContent)).toEqual(shown);
    expect(sections.map((one) => one.querySelector('.hide') === null)).toEqual(shown.map((__, index) => index === 0));
  });
});
