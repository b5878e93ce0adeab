import { Component, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { TvSheetHeader } from '~/components/ui/tv-sheet-header';
import { SafeHtmlPipe } from '~/pipes/ui/safe-html';
import { OpenWindow } from '~/services/ui/overlays/open-window';

/** Explains how seats are chosen. */
@Component({
  selector: 'seatmap-info-modal',
  imports: [SafeHtmlPipe, TranslatePipe, TvSheetHeader],
  template: `
    <div class="tv-modal-body seatmap-info-modal">
      <tv-sheet-header [heading]="'BOOKING.SEATMAP.MODAL_INFO.title' | translate" (closed)="dismiss()" />
      <p class="tv-body" [innerHTML]="'BOOKING.SEATMAP.MODAL_INFO.body_label' | translate | safeHtml"></p>
    </div>
  `,
  styles: `
    p {
      margin: 0;
    }
  `,
})
export class SeatMapInfoModal {
  private readonly window = inject(OpenWindow);

  protected dismiss(): void {
    void this.window.close();
  }
}
