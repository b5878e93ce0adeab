/**
 * The editorial content of the operator's web site. Any field may be missing, but `EditorialSvc` gives every answer its
 * lists, empty ones if need be. Texts may hold markup.
 */

/** A button or picture that leads to a web page ("external") or to a place in the app. */
export interface CallToAction {
  deeplink_type?: string;
  deeplink_params?: string;
  deeplink_name?: string;
}

/** Addresses of pictures, or the pictures themselves as data addresses. */
export interface DevicePictures {
  img_smartphone_b64?: string;
  img_tablet_b64?: string;
}

/** Whom an item is for, and from when to when ("DD/MM/YYYY HH:mm:ss") it is shown. */
export interface Visibility {
  restrictions?: string[];
  showFrom?: string;
  showTo?: string;
}

export interface EditorialContentPage {
  /** Empty when the server has nothing under that name and language. */
  pages: EditorialPage[];
  MD5checksum: string;
}

export interface EditorialPage extends CallToAction, DevicePictures {
  pagename?: string;
  title?: string;
  description?: string;
  note?: string;
  contents: EditorialContent[];
  /** Above the contents. */
  content_title?: string;
  additionalText_a?: string;
  /** What is reported when the page's own button is used. */
  analytics?: string;
  /** Only on the page "rules-update". */
  context?: { ios?: ReleaseRule; android?: ReleaseRule };
}

export interface EditorialContent extends CallToAction, DevicePictures, Visibility {
  title?: string;
  description?: string;
  note?: string;
  /** What is reported when the item is opened. */
  analytics?: string;
  additionalText_a?: string;
  additionalText_b?: string;
}

/** Which releases see the welcome slides and the offer to sign in. */
export interface ReleaseRule {
  /** A version, or "*" for any. */
  release_target?: string;
  /** Versions, "*", or ranges such as "1.0.0-1.9.9". */
  release_from?: string[];
  show_boarding?: boolean | null;
  show_signin?: boolean | null;
  show_boarding_update?: boolean | null;
  show_signin_update?: boolean | null;
}

export interface SliderContent {
  /** Milliseconds between slides. */
  speed?: number | string;
  slides: SliderSlide[];
  MD5checksum?: string;
}

export interface SliderSlide extends CallToAction, DevicePictures {
  restrictions?: string[];
}

export interface InfoBoxContent {
  speed?: number | string;
  contents: InfoBox[];
}

export interface InfoBox extends CallToAction, Visibility {
  img?: string;
  type?: string;
  title?: string;
  text_a?: string;
  text_b?: string;
}

export interface LoyaltyNotification {
  notification?: CallToAction & { message?: string; style?: 'AVVISO' | 'CONFERMA' | 'PROMOZIONE' };
}

/** The customer's page of the loyalty programme. */
export interface BonusBenefitsPage {
  /** What the points are, then what the qualifying points are. */
  PointsDescriptionSection?: { Title: string; Description: string; Tooltip: string }[];
  CurrentLevelInfo?: { DashboardBenefits?: DashboardBenefit[] };
}

export interface DashboardBenefit {
  Name: string;
  /** Holds tags such as "[lounge]", which stand for what the customer has left. */
  DashboardDescription: string;
  Icon: string;
}

/** What each level of the loyalty programme gives. */
export interface LoyaltyBenefitsContent {
  levels?: LoyaltyBenefitsLevel[];
  extras?: LoyaltyBenefitsExtras[];
}

export interface LoyaltyBenefitsLevel {
  /** A `LoyaltyLevel`. Holders of the partner's card have entries of their own. */
  code: string;
  amexHolder: boolean;
  benefits: LoyaltyBenefitLine[];
  extrasId: string;
}

export interface LoyaltyBenefitLine {
  title: string;
  subtitle: string;
  /** Whether the level has it, or how much of it. */
  value: boolean | string | number;
  recap?: string | string[];
}

export interface LoyaltyBenefitsExtras {
  id: string;
  attributes: { key: string; value: string }[];
}

export interface InvitationCampaign {
  invitationCode?: string;
}

export interface FaqResponse {
  faqs: FaqItem[];
}

export interface FaqItem {
  question: string;
  answer: string;
  categories: string[];
}

/** Texts and store addresses for a release that is out of date. */
export interface ReleaseWarningConfig {
  types?: ReleaseWarning | ReleaseWarning[];
}

export interface ReleaseWarning {
  /** 1129 for a warning, 1130 for a release that no longer works. */
  code: number;
  messages?: { lang: string; body?: string; actionLabel?: string }[];
  redirects?: { system: string; lang_IT?: string; lang_EN?: string }[];
}
