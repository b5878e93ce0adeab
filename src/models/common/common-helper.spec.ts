import { MarketFlow } from '~/models/reference/journey-enums';
import { BaseModel } from './base-model';
import { CommonHelper } from './common-helper';

enum Currency {
  Euro = 'EUR',
  Points = 'PTS',
}

class Customer extends BaseModel {
  name = 'guest';
  points = 0;
  home: { city: string } | null = null;

  constructor(record?: Partial<Customer>) {
    super();
    this.assign(record);
  }

  greet() {
    return `Hello ${this.name}`;
  }
}

describe('BaseModel', () => {
  it('lays a record over the defaults, undeclared fields too', () => {
    const home = { city: 'Roma' };
    const customer = new Customer(Object.freeze({ name: 'Ada', home, company: 'Acme' }));
    expect(customer.greet()).toBe('Hello Ada');
    expect(customer.home).toBe(home);

    const plain = customer.toPlainObj();
    expect(Object.getPrototypeOf(plain)).toBe(Object.prototype);
    expect(plain).toEqual({ name: 'Ada', points: 0, home, company: 'Acme' });
    expect(new Customer().toPlainObj()).toEqual({ name: 'guest', points: 0, home: null });
  });
});

describe('CommonHelper', () => {
  it('finds a member by its value, never by its name', () => {
    const currency: Currency | null = CommonHelper.GetEnumByValue(Currency, 'EUR');
    const market: MarketFlow | null = CommonHelper.GetEnumByValue(MarketFlow, 0);
    expect(currency).toBe(Currency.Euro);
    expect(market).toBe(MarketFlow.Tirvo);
    expect(CommonHelper.GetEnumByValue(Currency, 'eur')).toBeNull();
    expect(CommonHelper.GetEnumByValue(Currency, 'eur', true)).toBe(Currency.Euro);
    expect(CommonHelper.GetEnumByValue(Currency, 'Euro')).toBeNull();
    expect(CommonHelper.GetEnumByValue(MarketFlow, 'Tirvo')).toBeNull();
    expect(CommonHelper.GetEnumByValue(MarketFlow, undefined)).toBeNull();
  });

  it.each([
    [1.005, 2, 1.01],
    [-1.005, 2, -1.01],
    [1.255, 2, 1.26],
    [12.34, 1, 12.3],
    [2.5, 0, 3],
    [-0.001, 2, 0],
    [1e-7, 2, 0],
    [1234567.89, 2, 1234567.89],
  ])('rounds %s to %s decimals', (value, decimals, expected) => {
    expect(CommonHelper.RoundToDecimals(value, decimals)).toBe(expected);
  });

  it('clears what binary fractions add to amounts', () => {
    expect(CommonHelper.RoundFloats(0.1 + 0.2)).toBe(0.3);
    expect(CommonHelper.RoundFloats(59.9 - 49.8 - 10.1)).toBe(0);
  });

  it('splits and thins out lists in their order', () => {
    const odd = (value: number) => value % 2 === 1;
    expect(CommonHelper.SplitArrays([1, 2, 3, 4], odd)).toEqual([
      [1, 3],
      [2, 4],
    ]);
    expect(CommonHelper.SplitArrays([], odd)).toEqual([[], []]);
    const fares = [{ key: 'b', price: 1 }, { key: 'a' }, { key: 'b', price: 2 }];
    expect(CommonHelper.DistinctByKeyArray(fares, 'key')).toEqual([{ key: 'b', price: 1 }, { key: 'a' }]);
  });

  it.each([
    ['3.10.0', '3.9.5', 1],
    ['3.9.5', '3.10.0', -1],
    ['3.12.1', '3.12.1', 0],
    ['3.12', '3.12.0', 0],
    ['3.12', '3.12.1', -1],
  ])('compares version %s with %s', (a, b, sign) => {
    expect(Math.sign(CommonHelper.compareVersionNumbers(a, b))).toBe(sign);
  });

  it('visits every element of a live list, also when the visit removes it', () => {
    document.body.innerHTML = '<i></i><i></i><i></i>';
    CommonHelper.parseHtmlNodes(document.getElementsByTagName('i'), (node) => node.remove());
    expect(document.body.children).toHaveLength(0);
  });
});
