/*
 * Shows a given HTML text in a popover and, if a time is set, closes that popover when it has
 * passed.
 */
import type { OnDestroy, OnInit } from '@angular/core';
import { Component, computed, ElementRef, inject, input } from '@angular/core';
import { SafeHtmlPipe } from '~/pipes/ui/safe-html';
import { PopoverNote } from './popover-note';

export interface PopoverInfo {
  /** Above 0 the popover closes by itself after this time. */
  readonly autoDismissMSec: number;
  readonly mainText: string;
}

@Component({
  selector: 'popover-info',
  imports: [PopoverNote, SafeHtmlPipe],
  template: `<popover-note class="popover-info"><div [innerHTML]="info().mainText | safeHtml"></div></popover-note>`,
})
export class PopoverInfoComponent implements OnInit, OnDestroy {
  readonly params = input<{ readonly infoObj?: Partial<PopoverInfo> }>({});

  /**
   * The given fields come last and win over the defaults: `{ mainText: 'Hi' }` alone keeps 0 and
   * so never closes by itself.
   */
  protected readonly info = computed<PopoverInfo>(() => ({
    autoDismissMSec: 0,
    mainText: '',
    ...this.params().infoObj,
  }));

  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef);
  private timer: ReturnType<typeof setTimeout> | undefined;

  /**
   * Inputs aren't set yet in the constructor, so the time is read here, and just once: a later
   * change doesn't move the timer.
   */
  ngOnInit(): void {
    const { autoDismissMSec } = this.info();
    if (autoDismissMSec > 0) this.timer = setTimeout(() => this.closeOwnPopover(), autoDismissMSec);
  }

  /**
   * Stops a timer still running when the popover was closed by hand. Without a timer this does
   * nothing.
   */
  ngOnDestroy(): void {
    clearTimeout(this.timer);
  }

  /** Another overlay may lie on top by now. */
  private closeOwnPopover(): void {
    void this.host.nativeElement.closest('ion-popover')?.dismiss();
  }
}
