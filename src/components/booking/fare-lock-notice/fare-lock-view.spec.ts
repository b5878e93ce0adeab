import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideStore, Store } from '@ngrx/store';
import { TranslateService } from '@ngx-translate/core';
import { lastValueFrom } from 'rxjs';
import type { FareLockChoice } from '~/models/booking/fares/fare-lock-info-reducer';
import { StackView } from '~/services/ui/navigation/stack-view';
import { provideTranslations } from '~/services/ui/translations';
import { rootReducers } from '~/store/root-state';
import { FareLockCompRemoveInProgress } from '~/store/ui/ui-actions';
import { FareLockAction, FareLockViewComponent } from './fare-lock-view';

const lock: FareLockChoice = {
  holdUntilDate: '12 June',
  holdUntilTime: '10:00',
  holdUntilExposed: '1',
  asDays: false,
  fareLockID: 1,
  priceForPax: 2,
  priceForBooking: 4.5,
};
const inDays = { ...lock, holdUntilExposed: '3', asDays: true };

describe('FareLockViewComponent', () => {
  beforeEach(async () => {
    TestBed.configureTestingModule({
      providers: [
        provideStore(rootReducers),
        provideTranslations(),
        { provide: StackView, useValue: { shown: signal(true) } },
      ],
    });
    await lastValueFrom(TestBed.inject(TranslateService).use('en'));
  });

  function show(context: string, model: FareLockChoice | null = lock) {
    const fixture = TestBed.createComponent(FareLockViewComponent);
    fixture.componentRef.setInput('context', context);
    fixture.componentRef.setInput('model', model);
    fixture.detectChanges();
    const asked: FareLockAction[] = [];
    fixture.componentInstance.action.subscribe(({ payload }) => asked.push(payload.action));
    return { fixture, asked, view: fixture.nativeElement as HTMLElement };
  }

  it.each([
    ['passengersViewTop', lock, 'for just 4,50 €'],
    ['passengersViewOtherPax', inDays, 'amount of 4,50 € to block the price of the ticket for another 3 days.'],
    ['paymentView', lock, 'upon booking confirmation'],
    ['ticketView', lock, 'locked the price for 1 hour.'],
    ['ticketView', lock, 'until 10:00 on 12 June'],
  ])('on the page "%s" says what holds there', (context, model, text) =>
    expect(show(context, model).view.textContent).toContain(text),
  );

  it.each([
    ['elsewhere', lock],
    ['ticketView', null],
  ])('shows nothing %s with %o', (context, model) => expect(show(context, model).view.textContent).toBe(''));

  it.each([
    ['passengersViewTop', FareLockAction.RemoveFromCart],
    ['paymentView', FareLockAction.RemoveFromCartPostHold],
  ])('on the page "%s" asks once for the removal, and waits until it has ended', (context, action) => {
    const { fixture, asked, view } = show(context);
    const button = view.querySelector('ion-button')!;
    button.click();
    button.click();
    fixture.detectChanges();
    expect(asked).toEqual([action]);
    expect(view.querySelector('ion-spinner')).not.toBeNull();
    TestBed.inject(Store).dispatch(FareLockCompRemoveInProgress(false));
    fixture.detectChanges();
    expect(button.textContent).toContain('Remove price block');
  });
});
