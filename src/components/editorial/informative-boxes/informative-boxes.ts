/*
 * Loads the operator's boxes and keeps those meant for the present reader and date. A change of
 * language or customer starts a new load, whose answer passes through NewestAnswer before
 * showBoxes filters it. The signals then feed the template, and a tap is handed to
 * EditorialCtaRule.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Component, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import type { Observable } from 'rxjs';
import { auditTime, catchError, EMPTY, finalize, merge, mergeMap, startWith, tap } from 'rxjs';
import { TvIcon } from '~/components/ui/tv-icon';
import type { InfoBox } from '~/models/api/content-server-messages';
import { NewestAnswer } from '~/models/common/newest-answer';
import { EditorialFilter } from '~/models/editorial/editorial-filter';
import { SafeHtmlPipe } from '~/pipes/ui/safe-html';
import { AuthSvc } from '~/services/customer/auth-svc';
import { EditorialCtaRule } from '~/services/editorial/editorial-cta-rule';
import { EditorialSvc } from '~/services/editorial/editorial-svc';

/** What else the operator has for the traveller, as a row of small cards. Without any, nothing shows. */
@Component({
  selector: 'informative-boxes',
  imports: [NgTemplateOutlet, SafeHtmlPipe, TranslatePipe, TvIcon],
  templateUrl: './informative-boxes.html',
  styleUrl: './informative-boxes.css',
})
export class InformativeBoxesComponent {
  private readonly editorialSvc = inject(EditorialSvc);
  private readonly ctaRule = inject(EditorialCtaRule);
  private readonly auth = inject(AuthSvc);

  protected readonly allInfoBoxes = signal<readonly InfoBox[]>([]);
  protected readonly isLoaded = signal(false);
  private readonly answers = new NewestAnswer();
  /**
   * Whom the boxes on show were chosen for. Its initial value reads auth, so it has to stay below
   * that field.
   */
  private chosenFor = this.reader;

  constructor() {
    merge(inject(TranslateService).onLangChange, this.auth.notifier)
      .pipe(
        startWith(null),
        // The notifier repeats the customer at once: one request is enough.
        auditTime(0),
        mergeMap(() => this.load()),
        takeUntilDestroyed(),
      )
      .subscribe();
  }

  protected onItemClick(box: InfoBox): void {
    this.ctaRule.followForCustomer(box);
  }

  private load(): Observable<unknown> {
    // Asked for before the request goes out, so answers rank by when they were requested and not
    // by when they arrive.
    const accept = this.answers.ask();
    this.isLoaded.set(false);
    // A failure ends as an empty stream, which keeps the outer one alive for the next change and
    // the old boxes in place. finalize marks the load as done either way.
    return this.editorialSvc.getSitecoreInfoBoxSliderContent().pipe(
      tap(({ contents }) => accept(() => this.showBoxes(contents))),
      catchError(() => EMPTY),
      finalize(() => this.isLoaded.set(true)),
    );
  }

  /** Better a box of yesterday than none, but never one that was chosen for somebody else. */
  private showBoxes(contents: readonly InfoBox[]): void {
    // Judged when the answer arrives, so a customer who logged in meanwhile gets boxes for
    // customers.
    const audience = EditorialFilter.Loyalty2EditorialFilterLevel(this.auth);
    const boxes = EditorialFilter.GetContentsByFilterDateRange(
      EditorialFilter.GetContentsByFilterLevel(contents, audience),
    );
    // Customer 8 with nothing new keeps the old boxes; going from 7 to 8 with nothing new empties
    // the row.
    if (boxes.length === 0 && this.chosenFor === this.reader) return;
    this.chosenFor = this.reader;
    this.allInfoBoxes.set(boxes);
  }

  /**
   * Undefined for a guest, so two guests in a row count as the same reader.
   */
  private get reader(): string | undefined {
    return this.auth.currentInfo.Agent?.CustomerId;
  }
}
