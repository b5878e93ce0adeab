import { BaseModel } from '~/models/common/base-model';
import { TimeFormatter } from '~/models/common/time-formatter';
import { ProductClass } from '~/models/booking/fares/product-catalogue';

export enum OrderBy {
  Price = 'Price',
  Time = 'Time',
  Duration = 'Duration',
}

/** The hours of departure that the filter offers by name; the slider makes others. Both ends are included. */
export enum HoursRange {
  AllDay = '00:00|23:59',
  Morning = '00:00|13:00',
  Afternoon = '13:00|19:00',
  Evening = '19:00|23:59',
}

type ComparedField = 'orderBy' | 'hoursRange' | 'noStopOnly' | 'productClasses' | 'flexFaresOnly';

const comparedFields: readonly ComparedField[] = [
  'orderBy',
  'hoursRange',
  'noStopOnly',
  'productClasses',
  'flexFaresOnly',
];

/**
 * Which trains the results show, and in which order.
 * The search history keeps filters as JSON: the fields, those with an underscore too, are a stored format.
 */
export class SearchFilter extends BaseModel {
  businessProducts: readonly ProductClass[] = [ProductClass.Faldeno, ProductClass.Quillor];
  orderBy = OrderBy.Time;
  hoursRange: string = HoursRange.AllDay;
  /** The travel classes whose fares may be shown. */
  productClasses: readonly ProductClass[] = Object.values(ProductClass);
  noStopOnly = false;
  _flexFaresOnly = false;
  _businessProdsOnly = false;

  constructor(source?: Partial<SearchFilter>) {
    super();
    this.assign(source);
  }

  get flexFaresOnly(): boolean {
    return this._flexFaresOnly;
  }

  set flexFaresOnly(only: boolean) {
    this._flexFaresOnly = only;
  }

  get businessProdsOnly(): boolean {
    return this._businessProdsOnly;
  }

  set businessProdsOnly(only: boolean) {
    this._businessProdsOnly = only;
    this.setProductClasses(only);
  }

  setProductClasses(businessOnly: boolean): void {
    this.productClasses = businessOnly ? [...this.businessProducts] : Object.values(ProductClass);
  }

  isInHoursRange(date: Date): boolean {
    const [start, end] = this.hoursRange.split('|').map((time) => TimeFormatter.from(time));
    const minutes = date.getHours() * 60 + date.getMinutes();
    return start <= minutes && minutes <= end;
  }

  static AreEqual(a: SearchFilter | null | undefined, b: SearchFilter | null | undefined): boolean {
    if (!a || !b) return !a && !b;
    return SearchFilter.getDifferences(a, b).length === 0;
  }

  static getDifferences(a: SearchFilter, b: SearchFilter): ComparedField[] {
    return comparedFields.filter((field) => JSON.stringify(a[field]) !== JSON.stringify(b[field]));
  }
}
