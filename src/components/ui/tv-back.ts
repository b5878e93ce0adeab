import { booleanAttribute, Component, inject, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { PageStack } from '~/services/ui/navigation/page-stack';
import { StackView } from '~/services/ui/navigation/stack-view';
import { TvIcon } from './tv-icon';

/** The way back to the page before, for a header. On the first page what stands inside takes its place. */
@Component({
  selector: 'tv-back',
  imports: [TranslatePipe, TvIcon],
  template: `
    @if (!view.isRoot()) {
      <button type="button" class="tv-icon-button" [attr.aria-label]="'HEADER.BACK' | translate" (click)="goBack()">
        <tv-icon name="back-arrow" />
      </button>
    } @else {
      <ng-content />
    }
  `,
})
export class TvBack {
  /** Nothing happens by itself: the page hears `back` and knows what it means. */
  readonly manual = input(false, { transform: booleanAttribute });
  readonly back = output();

  protected readonly view = inject(StackView);
  private readonly nav = inject(PageStack);

  /** A second tap while the page leaves would take away the next one too. */
  protected goBack(): void {
    if (this.nav.busy()) return;
    if (this.manual()) this.back.emit();
    else void this.nav.pop();
  }
}
