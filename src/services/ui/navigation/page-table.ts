import { InjectionToken } from '@angular/core';
import type { Injector, Type } from '@angular/core';

/** Filled by the page table with the names of its rows. */
// eslint-disable-next-line @typescript-eslint/no-empty-object-type
export interface PageNames {}

/**
 * A page or window that can be opened by name: any other text is an error for the compiler. Only a run of single tests,
 * which is compiled without the page table, takes any.
 */
export type ViewName = [keyof PageNames] extends [never] ? string : keyof PageNames;

/**
 * What each page or window is opened with, by its name. Whoever takes parameters adds a line beside its class:
 *
 *     declare module './page-table' {
 *       interface PageParams {
 *         DateSheet: DateSheetParams;
 *       }
 *       interface WindowResults {
 *         DateSheet: readonly Date[];
 *       }
 *     }
 */
// eslint-disable-next-line @typescript-eslint/no-empty-object-type -- filled by pages and windows
export interface PageParams {}

/** What each window closes with, when it is not left without an answer. */
// eslint-disable-next-line @typescript-eslint/no-empty-object-type -- filled by the windows
export interface WindowResults {}

export type ParamsOf<Name extends ViewName> = Name extends keyof PageParams ? PageParams[Name] : object;

// eslint-disable-next-line @typescript-eslint/no-explicit-any -- so that lint reports the use of a result without a line
export type ResultOf<Name extends ViewName> = Name extends keyof WindowResults ? WindowResults[Name] : any;

/** The arguments after the name. Parameters can be left out only where all of them can. */
export type OpeningArgs<Name extends ViewName, Options> =
  object extends ParamsOf<Name>
    ? [params?: ParamsOf<Name>, options?: Options]
    : [params: ParamsOf<Name>, options?: Options];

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
