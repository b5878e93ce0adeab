import { DestroyRef, Directive, ElementRef, inject } from '@angular/core';

/** How much of a page at least belongs to its content. Coming back takes more, so that nothing flutters. */
const LEAST = 0.4;
const LEAST_TO_COME_BACK = 0.45;

/**
 * For a part of a header or footer that can do without being fixed. Where bars leave too little of the page, because the
 * text is large or the screen low, it scrolls along: at the start or at the end of the content.
 *
 * Heights are measured, since no media query follows the text size of a phone.
 */
@Directive({ selector: '[givesWay]', host: { class: 'gives-way', '(focusout)': 'decideLater()' } })
export class GivesWay {
  private readonly part = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  /** Where it stands otherwise. */
  private readonly place = document.createComment('');
  /** A size that changes while sizes are told is an error to the browser. */
  private readonly sizes = new ResizeObserver(() => requestAnimationFrame(() => this.decide()));
  private isWatching = false;

  constructor() {
    this.sizes.observe(this.part);
    inject(DestroyRef).onDestroy(() => {
      this.sizes.disconnect();
      this.place.remove();
    });
  }

  protected decideLater(): void {
    setTimeout(() => this.decide());
  }

  private decide(): void {
    const { part, place } = this;
    const isAway = place.isConnected;
    const bar = (isAway ? place.parentElement : part)?.closest<HTMLElement>('ion-header, ion-footer');
    const page = bar?.closest<HTMLElement>('.ion-page');
    const content = page?.querySelector<HTMLElement>('ion-content');
    // Under another page nothing has a height. A field that moves would lose its focus, and with it the keyboard.
    if (!content || !page?.offsetHeight || !bar?.offsetHeight || part.contains(document.activeElement)) return;
    if (!this.isWatching) this.sizes.observe(content);
    this.isWatching = true;
    const away = [...content.querySelectorAll<HTMLElement>(':scope > .gives-way')];
    const room = content.offsetHeight - away.reduce((sum, { offsetHeight }) => sum + offsetHeight, 0);
    const isCrowded = room < page.offsetHeight * (isAway ? LEAST_TO_COME_BACK : LEAST);
    if (isCrowded === isAway) return;
    if (isCrowded) {
      part.replaceWith(place);
      if (bar.matches('ion-header')) content.prepend(part);
      else content.append(part);
    } else {
      place.replaceWith(part);
    }
  }
}
