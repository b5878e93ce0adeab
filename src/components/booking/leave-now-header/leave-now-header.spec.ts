import { TestBed } from '@angular/core/testing';
import { TranslateService } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { Currency } from '~/models/common/currency';
import { BookingIdentity, SessionIntent } from '~/models/booking/booking-identity';
import { provideTranslations } from '~/services/ui/translations';
import { createJourney, createJourneyView } from '~/testing/booking-fixtures';
import { LeaveNowHeaderComponent } from './leave-now-header';

const train = (key: string, LeaveNowPrice: number, seatsNotAvailable = false) =>
  createJourneyView(
    { ...createJourney(key, ['RMT', 'MC_']), JourneySpecialOperation: { LeaveNowPrice } },
    { seatsNotAvailable },
  );

describe('LeaveNowHeaderComponent', () => {
  it.each([
    [
      'the least price of another train with seats',
      [train('mine', 1), train('full', 2, true), train('a', 12), train('b', 9)],
      'at just 9,00 €',
    ],
    ['nothing when only the ticket has seats', [train('mine', 1), train('full', 2, true)], ''],
  ])('tells %s', async (_, journeys, text) => {
    TestBed.configureTestingModule({ providers: [provideTranslations()] });
    await firstValueFrom(TestBed.inject(TranslateService).use('en'));
    const header = TestBed.createComponent(LeaveNowHeaderComponent);
    const assetParams = { sellKeys: ['mine'], targetSides: [null] };
    const identity = new BookingIdentity({ intent: SessionIntent.EditJourney, currency: Currency.Euro, assetParams });
    header.componentRef.setInput('identity', identity);
    header.componentRef.setInput('journeys', journeys);
    await header.whenStable();
    const said = (header.nativeElement as HTMLElement).textContent.trim();
    expect([said.includes(text), said === '']).toEqual([true, text === '']);
  });
});
