import { Component, computed, inject, input, linkedSignal, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { TvFieldButton } from '~/components/ui/forms/tv-field-button';
import { TvIcon } from '~/components/ui/tv-icon';
import type { BookingIdentity } from '~/models/booking/booking-identity';
import { startOfDay } from '~/models/common/days';
import type { SearchDates } from '~/models/booking/search/route';
import { readChangeTime } from '~/models/booking/rules/change-time';
import type { ComponentEvent } from '~/models/ui/component-event';
import { DateFormatPipe } from '~/pipes/ui/date-format';
import { Windows } from '~/services/ui/overlays/windows';

/** The day of a journey that is moved in time, which opens the calendar to pick another one. */
@Component({
  selector: 'change-time-calendar',
  imports: [DateFormatPipe, TranslatePipe, TvFieldButton, TvIcon],
  template: `
    <button type="button" [tv-field]="'BOOKING.CHANGETIME.CHANGETIME' | translate" (click)="openCalendar()">
      <tv-icon name="calendar" /> {{ day() | dateFormat: 'dddd DD MMMM' }}
    </button>
  `,
  styleUrl: '../panel.css',
  styles: `
    :host {
      padding: var(--tv-3) var(--tv-4);
      background: var(--tv-surface);
    }
    button {
      text-align: center;
    }
  `,
  host: { '[class.hide]': '!isVisible()' },
})
export class ChangeTimeCalendarComponent {
  readonly identity = input.required<BookingIdentity>();
  readonly isVisible = input(true);
  // eslint-disable-next-line @angular-eslint/no-output-on-prefix -- the page's own handler has the plain name
  readonly onSelect = output<ComponentEvent<SearchDates, ChangeTimeCalendarComponent>>();

  private readonly windows = inject(Windows);

  private readonly change = computed(() => readChangeTime(this.identity()));
  private readonly searchRangeDate = linkedSignal(() => this.change()?.searchRangeDate ?? null);
  protected readonly day = computed(() => {
    const change = this.change();
    return change && this.searchRangeDate()?.[change.journeySide];
  });

  /** Shows the ticket's own day again, for a host that does not search the one that was picked. */
  reset(): void {
    this.searchRangeDate.set(this.change()?.searchRangeDate ?? null);
  }

  protected async openCalendar(): Promise<void> {
    const [change, dates, day] = [this.change(), this.searchRangeDate(), this.day()];
    if (!change || !dates || !day) return;
    const sheet = await this.windows.open('DateSheet', {
      days: change.days,
      range: { start: startOfDay(day) },
      isRange: false,
      side: change.journeySide,
    });
    const [picked] = (await sheet.willClose) ?? [];
    if (!picked) return;
    const payload = { ...dates, [change.journeySide]: picked };
    this.searchRangeDate.set(payload);
    this.onSelect.emit({ payload, emitter: this });
  }
}
