import type { Fare } from '~/models/api/booking-records';
import { ProductClass } from './product-catalogue';
import { createJourneyView } from '~/testing/booking-fixtures';
import { createFareForTwo, createFareGrid, createTrain, deepFreeze } from '~/testing/train-fixtures';
import { FareBasisFlag } from './fare-basis-flag';
import { upsellFaresByProduct } from './upsell-fares';

const { Kelvra, Ombrisk } = ProductClass;
const grid = createFareGrid({ HIDDEN: [FareBasisFlag.HideBestFare] });

function offer(fares: Fare[], elected: Fare, ticketFare: Fare | null = null) {
  const view = deepFreeze(createJourneyView(createTrain('T'), { fareElected: elected, faresFiltered: fares }));
  return upsellFaresByProduct(view, ticketFare, grid);
}

describe('The fares of a chosen train', () => {
  const cheap = createFareForTwo('CHEAP', 29.9);
  const dear = createFareForTwo('DEAR', 40);
  const roomy = createFareForTwo('ROOMY', 35, { ProductClass: Ombrisk });

  it('come class by class, from the cheapest, with what each adds for one passenger', () => {
    const products = offer([roomy, dear, cheap], cheap);
    const [kelvra, ombrisk] = products;
    expect(products.map(({ product }) => product.productData.name)).toEqual(['Kelvra', 'Ombrisk']);
    expect(kelvra.fares).toMatchObject([
      { fareSellKey: 'CHEAP', amountByPaxType: 29.9, amountByJourney: 59.8, deltaByPaxType: 0, deltaByTot: 29.9 },
      { fareSellKey: 'DEAR', deltaByPaxType: 10.1 },
    ]);
    expect(ombrisk.product.suggestedFare).toMatchObject({ fareSellKey: 'ROOMY', deltaByPaxType: 5.1 });
  });

  it('include those that are hidden as a price, though they cost less', () => {
    const hidden = createFareForTwo('HIDDEN', 10);
    const tooCheap = createFareForTwo('TOO_CHEAP', 10);
    const [kelvra] = offer([tooCheap, hidden, dear], dear);
    expect(kelvra.fares.map(({ fareSellKey }) => fareSellKey)).toEqual(['HIDDEN', 'DEAR']);
    expect(kelvra.product.suggestedFare.fareSellKey).toBe('DEAR');
    expect(offer([hidden], dear)[0].product.suggestedFare.fareSellKey).toBe('HIDDEN');
  });

  it("begin with the ticket's own fare in its class", () => {
    const ticketFare = createFareForTwo('DEAR', 99, { ProductClass: Kelvra });
    const [kelvra] = offer([cheap, dear], cheap, ticketFare);
    expect(kelvra.fares.map(({ fareSellKey }) => fareSellKey)).toEqual(['DEAR', 'CHEAP']);
  });

  it('are none on a full train', () => {
    expect(upsellFaresByProduct(createJourneyView(createTrain('T')), null, grid)).toEqual([]);
  });
});
