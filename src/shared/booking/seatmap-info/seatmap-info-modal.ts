/*
 * Shows a title, a close button and one explaining text, all taken from the translations. It needs
 * no parameters and gives no answer: the button closes the window that holds it. The text is bound
 * as HTML, so the translation may contain markup.
 */
import { Component, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { TvIcon } from '~/components/ui/tv-icon';
import { SafeHtmlPipe } from '~/pipes/ui/safe-html';
import { OpenWindow } from '~/services/ui/overlays/open-window';

/** Explains how seats are chosen. */
@Component({
  selector: 'seatmap-info-modal',
  imports: [SafeHtmlPipe, TranslatePipe, TvIcon],
  template: `
    <div class="tv-modal-body seatmap-info-modal">
      <header>
        <h1 class="tv-title">{{ 'BOOKING.SEATMAP.MODAL_INFO.title' | translate }}</h1>
        <button type="button" class="tv-icon-button" [attr.aria-label]="'DIALOG.CLOSE' | translate" (click)="dismiss()">
          <tv-icon name="close" />
        </button>
      </header>
      <p class="tv-body" [innerHTML]="'BOOKING.SEATMAP.MODAL_INFO.body_label' | translate | safeHtml"></p>
    </div>
  `,
  styles: `
    header {
      display: flex;
      align-items: center;
      justify-content: space-between;
      margin-block: calc(-1 * var(--tv-3)) var(--tv-2);
    }
    .tv-icon-button {
      margin-inline-end: calc(-1 * var(--tv-3));
    }
    p {
      margin: 0;
    }
  `,
})
export class SeatMapInfoModal {
  private readonly window = inject(OpenWindow);

  /**
   * Closes without a value. `void` marks that the promise of `close` is left unawaited on purpose.
   */
  protected dismiss(): void {
    void this.window.close();
  }
}
