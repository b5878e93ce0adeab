import type { ByLanguage, Language } from '~/config/language';
import type { PageName } from './nav-pages';

/** Who sees an entry of the menu. A rule that is not there asks for nothing. */
interface MenuRules {
  readonly asCustomer?: boolean;
  readonly asGuest?: boolean;
  readonly excludeEmployee?: boolean;
  /** For customers with a level above the first ones. The corporate edition does not look at levels. */
  readonly loyaltyInfoRequired?: boolean;
  readonly languages?: readonly Language[];
}

/** An entry of the side menu: it opens a page, or a page of the web site. */
export interface MenuItem extends MenuRules {
  /** The key of its label. */
  readonly title: string;
  /** Null for a page of the web site. */
  readonly component: PageName | null;
  readonly icon?: string;
  readonly params?: object;
  readonly globalUrlRef?: ByLanguage;
}

/** Who looks at the menu. */
export interface MenuViewer {
  readonly isCustomer: boolean;
  readonly isEmployee: boolean;
  readonly hasLoyaltyLevel: boolean;
  readonly language: string;
}

export function isShownTo(viewer: MenuViewer, item: MenuItem, asksForLevel: boolean): boolean {
  const holds = (rule: boolean | undefined, value: boolean): boolean => rule === undefined || rule === value;
  return (
    (!asksForLevel || holds(item.loyaltyInfoRequired, viewer.hasLoyaltyLevel)) &&
    holds(item.excludeEmployee, !viewer.isEmployee) &&
    holds(item.asCustomer, viewer.isCustomer) &&
    holds(item.asGuest, !viewer.isCustomer) &&
    (item.languages?.some((language) => language === viewer.language.toLowerCase()) ?? true)
  );
}
