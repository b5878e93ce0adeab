import type { Page } from '@playwright/test';

/** The phone that a development build pretends to run on with "?device=android". */
interface PretendedPhone {
  readonly calls: string[];
  tell(name: string, data: object): number;
}

type PhoneWindow = Window & { readonly tirvoDevice?: PretendedPhone };

/** What its plugins answer, or tell as soon as the app listens, by names as "ACS.notification". Before the app opens. */
export const preparePhone = (page: Page, answers: Record<string, object>): Promise<unknown> =>
  page.addInitScript((told) => void Object.assign(window, { tirvoDevice: { answers: told } }), answers);

/** What the app has asked of it, as "Share.share({…})". */
export const listPhoneCalls = (page: Page): Promise<string[]> =>
  page.evaluate(() => (window as PhoneWindow).tirvoDevice?.calls ?? []);

export const tellFromPhone = (page: Page, name: string, data: object): Promise<unknown> =>
  page.evaluate(([key, told]) => (window as PhoneWindow).tirvoDevice?.tell(key, told), [name, data] as const);
