// STUB
import { Component, input } from '@angular/core';
import type { SlideshowContext } from '~/models/editorial/slideshow-context';

@Component({ selector: 'slideshow', template: '' })
export class SlideshowComponent {
  readonly context = input<SlideshowContext>();
  readonly hideIfEmpty = input(false);
}
