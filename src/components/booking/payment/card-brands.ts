import { booleanAttribute, Component, computed, input } from '@angular/core';
import type { CardStyle } from '~/models/booking/payment/card-brand';

const BRANDS: readonly { readonly name: string; readonly file: string; readonly style: CardStyle }[] = [
  { name: 'Mastercard', file: 'mastercard', style: 'mastercard' },
  { name: 'Visa', file: 'visa', style: 'visa' },
  { name: 'American Express', file: 'amex', style: 'amex' },
];
const POSTE_PAY = { name: 'PostePay', file: 'postepay', style: 'visa' } as const;

/** The logos of the cards that are taken. That of the card which is typed stands out. */
@Component({
  selector: 'card-brands',
  template: `
    @for (brand of brands(); track brand.file) {
      <img [class.other]="isKnown() && brand.style !== ccClass()" [src]="brand.src" [alt]="brand.name" />
    }
  `,
  styles: `
    :host {
      display: flex;
      flex-wrap: wrap;
      gap: var(--tv-1);
    }
    img {
      display: block;
      block-size: 1.625rem;
      transition: opacity var(--tv-fast);
    }
    .other {
      opacity: 0.3;
    }
  `,
})
export class CardBrands {
  /** The card's style; "unknown" or nothing for none. */
  readonly ccClass = input<CardStyle | 'unknown' | ''>('');
  readonly withPostePay = input(false, { transform: booleanAttribute });

  protected readonly isKnown = computed(() => BRANDS.some(({ style }) => style === this.ccClass()));
  protected readonly brands = computed(() =>
    [...BRANDS, ...(this.withPostePay() ? [POSTE_PAY] : [])].map((brand) => ({
      ...brand,
      src: `./assets/img/${brand.file}.svg`,
    })),
  );
}
