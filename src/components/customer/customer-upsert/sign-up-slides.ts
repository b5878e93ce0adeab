import { afterNextRender, Component, ElementRef, inject, Injector, output, signal } from '@angular/core';

/**
 * The two slides of a registration: who the traveller is, and then the consents. A swipe leads back, but never on: that
 * takes a good first slide.
 */
@Component({
  selector: 'sign-up-slides',
  template: `
    <section [inert]="isAtConsents()"><ng-content /></section>
    <section [hidden]="!isAtConsents()"><ng-content select="[consents]" /></section>
  `,
  styles: `
    :host {
      display: grid;
      grid-auto-flow: column;
      grid-auto-columns: 100%;
      align-items: start;
      overflow-x: auto;
      overscroll-behavior-x: contain;
      scroll-snap-type: x mandatory;
      scrollbar-width: none;

      @media (prefers-reduced-motion: no-preference) {
        scroll-behavior: smooth;
      }
    }
    section {
      min-inline-size: 0;
      scroll-snap-align: start;
      scroll-snap-stop: always;
    }
    section[hidden] {
      display: none;
    }
  `,
  host: { '(scroll)': 'onScroll()' },
})
export class SignUpSlides {
  readonly moved = output();

  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly injector = inject(Injector);

  readonly isAtConsents = signal(false);
  private hasArrived = false;

  /** The slide's heading takes the focus, unless `then` gives it to something else. */
  show(isAtConsents: boolean, then?: () => void): void {
    this.isAtConsents.set(isAtConsents);
    this.hasArrived = false;
    this.moved.emit();
    afterNextRender(
      () => {
        const slide = this.host.children[Number(isAtConsents)];
        slide.scrollIntoView({ block: 'start', inline: 'start' });
        if (then) then();
        else slide.querySelector('h1')?.focus({ preventScroll: true });
      },
      { injector: this.injector },
    );
  }

  protected onScroll(): void {
    const { scrollLeft, clientWidth } = this.host;
    if (scrollLeft >= clientWidth - 1) this.hasArrived = true;
    else if (this.hasArrived && scrollLeft < 1) this.show(false);
  }
}
