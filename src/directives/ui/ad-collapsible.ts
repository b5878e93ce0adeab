import type { AfterViewInit } from '@angular/core';
import { Directive, ElementRef, inject, input, output } from '@angular/core';
import { CommonHelper } from '~/models/common/common-helper';
import { bringIntoView } from '~/services/ui/bring-into-view';

export interface CollapsibleConfig {
  /** Tells the blocks of a page apart. */
  readonly tag?: string;
  /** Narrows the toggles to those that it matches too. */
  readonly selector?: string;
}

/**
 * A block that opens and closes. It starts open with the class "ad-collapse-in", and its parts are marked by attributes:
 *
 *     <section ad-collapsible>
 *       <button type="button" ad-collapse-toggle>Passengers <tv-icon ad-collapse-icon name="chevron-down" /></button>
 *       <div content__wrap>…</div>
 *       <p ad-show-if-in>Only while open</p>
 *       <p ad-show-if-not-in>Only while closed</p>
 *     </section>
 */
@Directive({ selector: '[ad-collapsible]', host: { '(click)': 'toggle($event)' } })
export class AdCollapsibleDirective implements AfterViewInit {
  readonly config = input<CollapsibleConfig>({});
  readonly toggleStatus = output<{ isCollapsed: boolean }>();

  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  get tag(): string {
    return this.config().tag ?? 'generic';
  }

  private get isOpen(): boolean {
    return this.host.classList.contains('ad-collapse-in');
  }

  private get toggles(): string {
    return `${this.config().selector ?? ''}[ad-collapse-toggle]`;
  }

  ngAfterViewInit(): void {
    this.setState(this.isOpen);
  }

  setState(open: boolean): void {
    const show = (parts: readonly Element[], shown: boolean) =>
      CommonHelper.parseHtmlNodes(parts, (part) => part.classList.toggle('hide', !shown));
    this.host.classList.toggle('ad-collapse-in', open);
    show(this.own('[content__wrap]').slice(0, 1), open);
    show(this.own('[ad-show-if-in]'), open);
    show(this.own('[ad-show-if-not-in]'), !open);
    for (const toggle of this.own(this.toggles)) toggle.setAttribute('aria-expanded', String(open));
  }

  protected toggle(event: Event): void {
    const toggle = (event.target as Element).closest(this.toggles);
    if (!toggle || toggle === this.host || !this.host.contains(toggle)) return;
    // The blocks and buttons around this one are not meant.
    event.stopPropagation();
    const open = !this.isOpen;
    this.setState(open);
    if (open) bringIntoView(this.host, this.host);
    this.toggleStatus.emit({ isCollapsed: !open });
  }

  /** Blocks inside this one keep their parts to themselves. */
  private own(parts: string): Element[] {
    return [...this.host.querySelectorAll(parts)].filter(
      (part) => part.parentElement?.closest('[ad-collapsible]') === this.host,
    );
  }
}
