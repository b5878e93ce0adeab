import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideTranslations } from '~/services/ui/translations';
import { TicketPrefSvc } from '~/services/ticket/ticket-pref-svc';
import { createBoughtTicket, createRide } from '~/testing/bought-tickets';
import { HeldTicket } from './held-ticket';

const DAY = 86_400_000;

describe('HeldTicket', () => {
  it.each([
    ['the next journey, not one that is over', ['PAST', 'NEXT'], 'NEXT'],
    ['one that is over when there is no other', ['PAST'], 'PAST'],
  ])('shows %s', (_, pnrs, shown) => {
    const cards = pnrs.map((pnr) => {
      const departure = new Date(Date.now() + (pnr === 'PAST' ? -DAY : DAY));
      return { ticket: createBoughtTicket([createRide(pnr, ['RMT', 'MC_'], departure)], {}, { pnr }) };
    });
    TestBed.configureTestingModule({
      providers: [provideTranslations(), { provide: TicketPrefSvc, useValue: { notifier: signal(cards) } }],
    });
    const fixture = TestBed.createComponent(HeldTicket);
    fixture.detectChanges();
    expect((fixture.nativeElement as HTMLElement).querySelector('.tv-price')?.textContent).toBe(shown);
  });
});
