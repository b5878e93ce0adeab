import { AnalyticsValue } from './analytics-value';

export const yesOrNo = (isSo: boolean): string => (isSo ? AnalyticsValue.Yes : AnalyticsValue.No);
