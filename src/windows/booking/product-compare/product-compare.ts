import type { ElementRef } from '@angular/core';
import { Component, computed, DestroyRef, inject, input, signal, viewChild, viewChildren } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { TvIcon } from '~/components/ui/tv-icon';
import { TvPager } from '~/components/ui/tv-pager';
import { TvWindowHeader } from '~/components/ui/tv-window-header';
import { AppGlobals } from '~/config/app-globals';
import type { ProductOnSale } from '~/models/booking/fares/product-slides';
import { productSlides } from '~/models/booking/fares/product-slides';
import type { ProductClass } from '~/models/booking/fares/product-catalogue';
import { SafeHtmlPipe } from '~/pipes/ui/safe-html';
import { SentenceCasePipe } from '~/pipes/ui/sentence-case';
import { OpenWindow } from '~/services/ui/overlays/open-window';

export interface ProductCompareParams {
  readonly products: readonly ProductOnSale[];
  /** The class to show first. */
  readonly keyToShow?: ProductClass;
}

declare module '~/services/ui/navigation/page-table' {
  interface PageParams {
    ProductCompareContent: ProductCompareParams;
  }
}

/** The window is seen to open at the first class before it moves on. */
const TIME_TO_MOVE_MSEC = 500;

/** Presents the travel classes on sale side by side, each with the way to the next one. */
@Component({
  selector: 'product-compare',
  imports: [IonButton, SafeHtmlPipe, SentenceCasePipe, TranslatePipe, TvIcon, TvPager, TvWindowHeader],
  templateUrl: './product-compare.html',
  styleUrl: './product-compare.css',
})
export class ProductCompareContent {
  readonly params = input.required<ProductCompareParams>();

  private readonly window = inject(OpenWindow);
  private readonly track = viewChild.required<ElementRef<HTMLElement>>('track');
  private readonly slides = viewChildren<ElementRef<HTMLElement>>('slide');
  private moving: ReturnType<typeof setTimeout> | undefined;

  protected readonly viewModel = computed(() => productSlides(this.params().products, AppGlobals.platform.isTablet));
  protected readonly names = computed(() => this.viewModel().map(({ product }) => nameOf(product)));
  protected readonly currentIndex = signal(0);
  protected readonly nameOf = nameOf;

  constructor() {
    inject(DestroyRef).onDestroy(() => clearTimeout(this.moving));
  }

  ionViewDidEnter(): void {
    const index = this.viewModel().findIndex(({ product }) => product.productData.key === this.params().keyToShow);
    if (index > 0) this.moving = setTimeout(() => this.showSlide(index), TIME_TO_MOVE_MSEC);
  }

  protected onScroll(): void {
    const { scrollLeft } = this.track().nativeElement;
    const distances = this.slides().map((_, index) => Math.abs(this.positionOf(index) - scrollLeft));
    this.currentIndex.set(distances.indexOf(Math.min(...distances)));
  }

  protected showSlide(index: number): void {
    this.track().nativeElement.scrollTo({ left: this.positionOf(index) });
  }

  /** Takes keyboard and screen reader along. */
  protected nextProduct(index: number): void {
    this.showSlide(index + 1);
    this.slides()[index + 1].nativeElement.focus({ preventScroll: true });
  }

  protected dismiss(): void {
    void this.window.close();
  }

  /** Where the track stands when the slide is in its middle. */
  private positionOf(index: number): number {
    const { offsetLeft, offsetWidth } = this.slides()[index].nativeElement;
    return offsetLeft - (this.track().nativeElement.clientWidth - offsetWidth) / 2;
  }
}

/** The operator may have no texts about a class. */
function nameOf({ productInfoVyx, productData }: ProductOnSale): string {
  return productInfoVyx?.displayName ?? productData.name;
}
