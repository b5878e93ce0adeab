import { Component, computed, inject, input } from '@angular/core';
import type { DevicePictures } from '~/models/api/content-server-messages';
import { pictureFor } from '~/models/editorial/picture-for';
import { PlatformInfo } from '~/services/device/platform-info';

/** The operator's picture for this kind of device, in a place that is as high before it has arrived. */
@Component({
  selector: 'editorial-picture',
  template: `
    @if (source(); as source) {
      <img [src]="source" alt="" />
    }
  `,
  styles: `
    img {
      display: block;
      inline-size: 100%;
      aspect-ratio: 2;
      /* leaves room for the content on a phone that lies on its side */
      max-block-size: 45vh;
      object-fit: cover;
    }
    :host(.inset) img {
      inline-size: calc(100% - 2 * var(--tv-4));
      margin: var(--tv-3) var(--tv-4);
      border-radius: var(--tv-radius-m);
    }
  `,
  host: { '[class.inset]': 'inset()' },
})
export class EditorialPicture {
  readonly of = input.required<DevicePictures>();
  /** Within the page instead of from edge to edge. */
  readonly inset = input(false);
  readonly isTablet = input(inject(PlatformInfo).isTablet);

  protected readonly source = computed(() => pictureFor(this.of(), this.isTablet()));
}
