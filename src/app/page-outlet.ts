import { Component, ElementRef, inject } from '@angular/core';
import { defineCustomElement } from '@ionic/core/components/ion-nav.js';
import { fromEvent } from 'rxjs';
import type { PageNav } from '~/services/ui/navigation/page-stack';

/** Shows the pages of the stack. Ionic's own class for it brings all form controls into the first file. */
@Component({ selector: 'ion-nav', template: '' })
export class PageOutlet implements PageNav {
  static {
    defineCustomElement();
  }

  private readonly element = inject<ElementRef<HTMLIonNavElement>>(ElementRef).nativeElement;
  readonly ionNavDidChange = fromEvent(this.element, 'ionNavDidChange');

  readonly push: PageNav['push'] = (...args) => this.element.push(...args);
  readonly setPages: PageNav['setPages'] = (...args) => this.element.setPages(...args);
  readonly popTo: PageNav['popTo'] = (...args) => this.element.popTo(...args);

  constructor() {
    this.element.swipeGesture = false;
  }
}
