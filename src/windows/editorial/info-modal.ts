import { Component, computed, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { EditorialMarkup } from '~/components/editorial/frame/editorial-markup';
import { TvSheetHeader } from '~/components/ui/tv-sheet-header';
import { OpenWindow } from '~/services/ui/overlays/open-window';

declare module '~/services/ui/navigation/page-table' {
  interface PageParams {
    InfoModalContent: { readonly msg: string };
  }
}

/** The small print of an offer. */
@Component({
  selector: 'info-modal',
  imports: [EditorialMarkup, TranslatePipe, TvSheetHeader],
  template: `
    <div class="tv-modal-body">
      <tv-sheet-header [heading]="'EDITORIALS.OFFERS.MORE_INFO' | translate" (closed)="dismiss()" />
      <editorial-markup [html]="info()" />
    </div>
  `,
})
export class InfoModalContent {
  readonly params = input<{ readonly msg: string }>({ msg: '' });

  private readonly window = inject(OpenWindow);
  protected readonly info = computed(() => this.params().msg);

  dismiss(): void {
    void this.window.close();
  }
}
