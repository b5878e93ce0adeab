/*
 * Ticks boxes in the wallet pass selector and checks what it closes with and which journeys it
 * lists. `open` builds a round trip for two passengers, with departures counted from the present
 * moment, and returns helpers to tap and to look at the submit button.
 */
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { ONE_ADULT } from '~/models/booking/passengers/passengers';
import type { Passenger } from '~/models/booking/passengers/passengers';
import { DateHelper } from '~/models/common/date-helper';
import { Ticket } from '~/models/ticket/ticket';
import type { TicketJourney } from '~/models/ticket/ticket-journey';
import type { WalletPassSelection } from '~/models/ticket/ticket-sharing-config';
import { StationsStorage } from '~/services/reference/stations-storage';
import { OpenWindow } from '~/services/ui/overlays/open-window';
import { createJourney, createTicketJourney } from '~/testing/booking-fixtures';
import { WalletPassSelector } from './wallet-pass-selector';

describe('WalletPassSelector', () => {
  const close = vi.fn<(chosen?: WalletPassSelection[]) => void>();
  // Only the names are read here, so the cast spares the other fields.
  const passengers = [{ name: 'Ada' }, { name: 'Ugo' }] as Passenger[];

  /** Its journeys leave so many minutes from now. */
  function open(out: number, back: number) {
    // Uses the same Italian clock as the component, so the result doesn't depend on the time zone
    // of the machine.
    const journey = (key: string, minutes: number): TicketJourney => ({
      ...createTicketJourney(createJourney(key, ['RMT', 'MC_'])),
      depTime: new Date(DateHelper.NowInItaly().getTime() + minutes * 60_000),
    });
    TestBed.configureTestingModule({
      providers: [
        provideTranslateService(),
        { provide: OpenWindow, useValue: { close } },
        { provide: StationsStorage, useValue: { findStationByCode: (code: string) => ({ name: code }) } },
      ],
    });
    const fixture = TestBed.createComponent(WalletPassSelector);
    const model = new Ticket({
      journeyOut: journey('OUT', out),
      journeyIn: journey('IN', back),
      journeyPaxs: { ...ONE_ADULT, passengers },
    });
    fixture.componentRef.setInput('params', { model });
    fixture.detectChanges();
    const view = fixture.nativeElement as HTMLElement;
    // Looks the element up at each tap and renders afterwards, so the next tap meets the current
    // state.
    const tap = (selector: string, position = 0) => {
      view.querySelectorAll<HTMLElement>(selector)[position].click();
      fixture.detectChanges();
    };
    return { view, tap, submit: view.querySelector('ion-footer ion-button') as HTMLIonButtonElement };
  }

  // `mockReset` returns the mock, and Vitest would call a function returned from `beforeEach` as a
  // clean-up. `void` prevents that extra call of `close`.
  beforeEach(() => void close.mockReset());

  it('closes with what is ticked, in that order, or with nothing', () => {
    const { tap, submit } = open(5, 60);
    expect(submit.disabled).toBe(true);
    // Boxes 0 and 1 are Ada and Ugo on the way out, 2 and 3 the same on the way back. Box 0 is
    // ticked, unticked and ticked again, so it ends up last.
    for (const box of [0, 3, 2, 0, 0]) tap('input', box);
    tap('ion-footer ion-button');
    expect(close.mock.calls[0][0]!.map(({ id, key, passenger }) => [id, key, passenger.name])).toEqual([
      [1, 'IN', 'Ugo'],
      [0, 'IN', 'Ada'],
      [0, 'OUT', 'Ada'],
    ]);
    // The mocked `close` leaves the view standing, so cancelling can be tried in the same one.
    tap('tv-window-header button');
    expect(close).toHaveBeenLastCalledWith(undefined);
  });

  // The last number is how many journeys remain: with -5 and 60 only the return, with -60 and -5
  // none.
  it.each([
    [-5, 60, 1],
    [-60, -5, 0],
  ])('lists only journeys still to depart (%i, %i minutes)', (out, back, count) => {
    const { view, submit } = open(out, back);
    expect(view.querySelectorAll('fieldset')).toHaveLength(count);
    expect(submit.disabled).toBe(true);
  });
});
