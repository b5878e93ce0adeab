import { inject, Injectable } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import type {
  RefundOptionLabels,
  RefundOptionSolutions,
  RefundOptionStep,
} from '~/models/booking/ancillaries/refund-option';
import { parseRefundOptionLabels } from '~/models/booking/ancillaries/refund-option';
import { italianNumber } from '~/models/common/italian-number';

export interface RefundOptionTexts {
  readonly mainText: string;
  readonly tooltipText: string;
  readonly data: RefundOptionLabels;
}

/** The wording of the refund option. */
@Injectable({ providedIn: 'root' })
export class AncillaryRefundOptHelper {
  private readonly translate = inject(TranslateService);

  /** In the language of the moment. */
  getLabelsAndDataByPageCtx(solutions: RefundOptionSolutions, step: RefundOptionStep): RefundOptionTexts {
    const data = parseRefundOptionLabels(solutions, step);
    const params = {
      amount_avg: italianNumber(data.amount_avg, 2),
      percentage_out: data.percentage_out,
      percentage_in: data.percentage_in,
      untilValueOut: data.untilValue_out,
      untilUnitOut: this.write(data.untilUnit_out),
      untilValueIn: data.untilValue_in,
      untilUnitIn: this.write(data.untilUnit_in),
    };
    return {
      mainText: this.write(data.mainTextKey, params),
      tooltipText: this.write(data.tooltipKey, params),
      data,
    };
  }

  private write(key: string, params?: object): string {
    return key && (this.translate.instant(key, params) as string);
  }
}
