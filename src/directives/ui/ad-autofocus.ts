import { afterNextRender, DestroyRef, Directive, ElementRef, inject, input } from '@angular/core';
import { isInUse } from '~/services/ui/navigation/page-focus';
import { StackView } from '~/services/ui/navigation/stack-view';

/** Opening a page takes this long: an earlier focus would make it jump. */
const LEAST_DELAY_MSEC = 500;

/** Puts the cursor into the host's text field when a page opens, unless its user has gone on by then. */
@Directive({ selector: '[ad-autofocus]' })
export class AdAutofocusDirective {
  readonly af_delay = input(0);

  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly view = inject(StackView);
  private readonly destroyRef = inject(DestroyRef);

  constructor() {
    afterNextRender(() => {
      const timer = setTimeout(() => this.focus(), Math.max(LEAST_DELAY_MSEC, this.af_delay()));
      this.destroyRef.onDestroy(() => clearTimeout(timer));
    });
  }

  private focus(): void {
    if (!this.view.shown() || isInUse(this.view)) return;
    this.host.querySelector<HTMLElement>('.searchbar-input, .native-input')?.focus();
  }
}
