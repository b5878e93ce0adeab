/** What the consent notice asks for. */
export enum CmpPurpose {
  MarketingSelectBasicAds = 'select_basic_ads',
  MarketingMeasureAdPerformance = 'measure_ad_performance',
  ProfilingCreateAdsProfile = 'create_ads_profile',
  ProfilingSelectPersonalizedAds = 'select_personalized_ads',
  ProfilingMarketResearch = 'market_research',
  CookiesAnalyticsImproveProducts = 'improve_products',
  CookiesAnalytics = 'cookies',
  CookiesTechnicalEssential = 'cookieste-2n9fUMFE',
  CookiesTechnicalAnalytics = 'cookieste-rcaVHmLi',
}

/** Whom it asks for. */
export enum CmpVendor {
  Adobe = 'adobe-audience-manager',
  AppsFlyer = 'appsflyer-YrPdGF63',
  Dynatrace = 'dynatrace-66CXCbf9',
  GoogleAnalytics = 'googleana-Mz7pWmcF',
  GoogleAnalyticsProducts = 'googleana-EKG8dHUY',
}

/** The traveller's choices, as the consent SDK reports them; it may tell more than these. */
export interface CmpUserStatus {
  /** The ids of what is allowed, in one text. */
  readonly purposeEnabled: string;
  readonly vendorsEnabled: string;
  /** The traveller lets the attribution service run. */
  readonly isAFConsentsOK: boolean;
}

const MARKETING_AND_PROFILING = [
  CmpPurpose.MarketingSelectBasicAds,
  CmpPurpose.MarketingMeasureAdPerformance,
  CmpPurpose.ProfilingMarketResearch,
  CmpPurpose.ProfilingCreateAdsProfile,
  CmpPurpose.ProfilingSelectPersonalizedAds,
  CmpPurpose.CookiesAnalytics,
  CmpPurpose.CookiesAnalyticsImproveProducts,
];

const holds = (list: string, id: string): boolean => list.toLowerCase().includes(id.toLowerCase());

export const CmpStatusHelper = {
  IsVendorEnabled(vendorId: CmpVendor, { vendorsEnabled }: Pick<CmpUserStatus, 'vendorsEnabled'>): boolean {
    return holds(vendorsEnabled, vendorId);
  },

  ArePurposeProfilingOK({ purposeEnabled }: Pick<CmpUserStatus, 'purposeEnabled'>): boolean {
    return MARKETING_AND_PROFILING.every((purpose) => holds(purposeEnabled, purpose));
  },
};
