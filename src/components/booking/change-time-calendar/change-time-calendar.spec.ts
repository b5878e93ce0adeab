import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { Currency } from '~/models/common/currency';
import { BookingIdentity, SessionIntent } from '~/models/booking/booking-identity';
import type { SearchDates } from '~/models/booking/search/route';
import { JourneySide } from '~/models/reference/journey-enums';
import { Windows } from '~/services/ui/overlays/windows';
import { createJourney, createTicket, createTicketJourney } from '~/testing/booking-fixtures';
import { ChangeTimeCalendarComponent } from './change-time-calendar';

describe('ChangeTimeCalendarComponent', () => {
  it('moves the day of the journey that is changed, until the page takes it back', async () => {
    const [outbound, inbound, picked] = [12, 15, 14].map((date) => new Date(2026, 5, date, 9));
    let answer: Date[] | undefined;
    const open = vi.fn(() => Promise.resolve({ willClose: Promise.resolve(answer) }));
    TestBed.configureTestingModule({
      providers: [provideTranslateService(), { provide: Windows, useValue: { open } }],
    });
    const calendar = TestBed.createComponent(ChangeTimeCalendarComponent);
    const asset = createTicket({
      getJourneys: () => [createTicketJourney(createJourney('back', ['MC_', 'RMT']))],
      getJourneySideByKey: () => JourneySide.Inbound,
      getDepartureDates: () => ({ outbound, inbound }),
    });
    const identity = new BookingIdentity({
      intent: SessionIntent.EditJourney,
      subIntent: SessionIntent.EditJourneyChangeTime,
      currency: Currency.LoyaltyPoint,
      asset,
      assetParams: { sellKeys: ['back'], targetSides: [null] },
    });
    calendar.componentRef.setInput('identity', identity);
    const given: SearchDates[] = [];
    calendar.componentInstance.onSelect.subscribe(({ payload }) => given.push(payload));
    const tap = async () => {
      await calendar.whenStable();
      const button = (calendar.nativeElement as HTMLElement).querySelector('button')!;
      button.click();
      await calendar.whenStable();
      return button.textContent.trim();
    };

    expect(await tap()).toContain('lunedì 15 giugno');
    expect(given).toEqual([]);
    answer = [picked];
    expect(await tap()).toContain('domenica 14 giugno');
    expect(given).toEqual([{ outbound, inbound: picked }]);
    answer = undefined;
    calendar.componentInstance.reset();
    expect(await tap()).toContain('lunedì 15 giugno');
  });
});
