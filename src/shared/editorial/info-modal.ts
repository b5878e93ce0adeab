/*
 * Shows the HTML message it is given under a header whose close event shuts the window, without an
 * answer.
 */
import { Component, computed, inject, input } from '@angular/core';
import { TvWindowHeader } from '~/components/ui/tv-window-header';
import { SafeHtmlPipe } from '~/pipes/ui/safe-html';
import { OpenWindow } from '~/services/ui/overlays/open-window';

declare module '~/services/ui/navigation/page-table' {
  interface PageParams {
    InfoModalContent: { readonly msg: string };
  }
}

/** The small print of an offer. */
@Component({
  selector: 'info-modal',
  imports: [SafeHtmlPipe, TvWindowHeader],
  template: `
    <tv-window-header (closed)="dismiss()" />
    <div class="tv-modal-body" [innerHTML]="info() | safeHtml"></div>
  `,
})
export class InfoModalContent {
  /**
   * The default keeps `info` readable before any parameters are set.
   */
  readonly params = input<{ readonly msg: string }>({ msg: '' });

  private readonly window = inject(OpenWindow);
  /**
   * Follows `params`, so a new message replaces the one on screen.
   */
  protected readonly info = computed(() => this.params().msg);

  dismiss(): void {
    void this.window.close();
  }
}
