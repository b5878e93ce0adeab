import {
  afterNextRender,
  afterRenderEffect,
  Component,
  computed,
  DestroyRef,
  ElementRef,
  inject,
  Injector,
  input,
  linkedSignal,
  output,
  signal,
  viewChildren,
} from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import type { DayRange, SelectableDays } from '~/models/booking/search/calendar-days';
import { addDays, addMonths, countMonths, startOfDay, weekdayOf, weeksOf } from '~/models/common/days';
import { dayBlocks } from '~/models/booking/search/calendar-days';
import { DateHelper } from '~/models/common/date-helper';

interface DayCell {
  readonly date: Date;
  readonly time: number;
  /** Said by screen readers, with the reason when the day can't be picked. */
  readonly name: string;
  readonly isBlocked: boolean;
}

const MONTHS_AT_ONCE = 3;

const KEYS: Readonly<Record<string, (day: Date) => Date>> = {
  ArrowLeft: (day) => addDays(day, -1),
  ArrowRight: (day) => addDays(day, 1),
  ArrowUp: (day) => addDays(day, -7),
  ArrowDown: (day) => addDays(day, 7),
  Home: (day) => addDays(day, -weekdayOf(day)),
  End: (day) => addDays(day, 6 - weekdayOf(day)),
  PageUp: (day) => addMonths(day, -1),
  PageDown: (day) => addMonths(day, 1),
};

/** The months from the first day that can be picked, one under the other, with one day or a range marked. */
@Component({
  selector: 'month-calendar',
  templateUrl: './month-calendar.html',
  styleUrl: './month-calendar.css',
  host: { '[class.range]': 'endTime() > startTime()', '(keydown)': 'moveByKey($event)' },
})
export class MonthCalendar {
  readonly days = input.required<SelectableDays>();
  readonly range = input.required<Partial<DayRange>>();
  /** The day in view at first; else the first one that can be picked. */
  readonly from = input<Date>();
  /** What the marked days stand for, for screen readers. */
  readonly startName = input('');
  readonly endName = input('');
  readonly picked = output<Date>();
  /** A tap on a day that can't be picked, as "Friday 12 June, not on sale yet". */
  readonly refused = output<string>();

  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly injector = inject(Injector);
  private readonly translate = inject(TranslateService);

  private readonly first = computed(() => startOfDay(this.days().first));
  private readonly reached = signal<Date | null>(null);
  /** The one day in the tab order. The arrow keys lead on from it. */
  private readonly current = computed(() => this.reached() ?? this.within(this.from() ?? this.first()));

  private readonly monthsInAll = computed(() => {
    const { last } = this.days();
    return last ? Math.max(1, countMonths(this.first(), last) + 1) : Infinity;
  });
  /** No more than needed at first, so that a slow phone shows them at once. */
  private readonly monthsShown = linkedSignal<number, number>({
    source: () => countMonths(this.first(), this.current()) + 1,
    computation: (needed, before) => Math.max(needed, before?.value ?? 0),
  });

  protected readonly today = startOfDay(new Date()).getTime();
  protected readonly startTime = computed(() => this.range().start?.getTime() ?? NaN);
  protected readonly endTime = computed(() => this.range().end?.getTime() ?? NaN);
  protected readonly currentTime = computed(() => this.current().getTime());

  protected readonly months = computed(() => {
    const toCell = this.cellWriter();
    return Array.from({ length: Math.min(this.monthsShown(), this.monthsInAll()) }, (_, index) => {
      const month = new Date(this.first().getFullYear(), this.first().getMonth() + index);
      return {
        name: DateHelper.DateToFormat(month, 'MMMM YYYY'),
        weeks: weeksOf(month).map((week) => week.map((day) => day && toCell(day))),
      };
    });
  });

  private readonly tables = viewChildren<ElementRef<HTMLElement>>('table');

  constructor() {
    this.showMoreWhenScrolled();
  }

  /** Brings the day that the traveller starts from into view. */
  start(): void {
    this.focusCurrent({ preventScroll: true })?.scrollIntoView({ block: 'center' });
  }

  /** The second half of a double tap is no choice of its own: it would make a start the end as well. */
  protected tap({ date, name, isBlocked }: DayCell, tapsInARow: number): void {
    if (tapsInARow > 1) return;
    this.reached.set(date);
    if (isBlocked) this.refused.emit(name);
    else this.picked.emit(date);
  }

  protected moveByKey(event: KeyboardEvent): void {
    const move = event.ctrlKey || event.altKey || event.metaKey ? undefined : KEYS[event.key];
    if (!move) return;
    event.preventDefault();
    this.reached.set(this.within(move(this.current())));
    afterNextRender({ read: () => this.focusCurrent() }, { injector: this.injector });
  }

  private focusCurrent(options?: FocusOptions): HTMLElement | null {
    const day = this.host.querySelector<HTMLElement>('[tabindex="0"]');
    day?.focus(options);
    return day;
  }

  protected nameOf({ time, name }: DayCell): string {
    const marks = [time === this.startTime() && this.startName(), time === this.endTime() && this.endName()];
    return [name, ...marks.filter(Boolean)].join(', ');
  }

  /** The next months come as soon as the last one is in sight. */
  private showMoreWhenScrolled(): void {
    const observer = new IntersectionObserver((entries) => {
      if (entries.some(({ isIntersecting }) => isIntersecting)) {
        this.monthsShown.update((count) => count + MONTHS_AT_ONCE);
      }
    });
    afterRenderEffect(() => {
      observer.disconnect();
      const last = this.tables().at(-1);
      if (last && this.tables().length < this.monthsInAll()) observer.observe(last.nativeElement);
    });
    inject(DestroyRef).onDestroy(() => observer.disconnect());
  }

  private within(day: Date): Date {
    const { last } = this.days();
    if (day < this.first()) return this.first();
    return last && day > last && last >= this.first() ? startOfDay(last) : startOfDay(day);
  }

  private cellWriter(): (date: Date) => DayCell {
    const blockOf = dayBlocks(this.days());
    return (date) => {
      const block = blockOf(date);
      const name = DateHelper.DateToFormat(date, 'dddd D MMMM');
      const reason = block && (this.translate.instant(`BOOKING.CALENDAR.${block}`) as string);
      return { date, time: date.getTime(), name: reason ? `${name}, ${reason}` : name, isBlocked: block !== null };
    };
  }
}
