import { InjectionToken } from '@angular/core';
import type { Injector, Type } from '@angular/core';

/**
 * The parameters of each page, by its name. A page that takes parameters adds its own line beside its class:
 * `declare module '~/services/ui/page-table' { interface PageParams { SearchPage: SearchPageParams } }`
 */
// eslint-disable-next-line @typescript-eslint/no-empty-object-type -- filled by the pages
export interface PageParams {}

export type ParamsOf<Name extends string> = Name extends keyof PageParams ? PageParams[Name] : object;

export interface PageType extends Type<unknown> {
  /** Asked before the page is opened: false keeps everything as it is. It must not wait for another page change. */
  canEnter?(params: unknown, injector: Injector): boolean | Promise<boolean>;
}

export interface PageRow {
  readonly name: string;
  readonly segment: string;
  readonly priority?: 'high';
  readonly load: () => Promise<PageType>;
}

/** Every page and window that can be opened by name. */
export const PAGE_TABLE = new InjectionToken<readonly PageRow[]>('page table');
