import { computed, inject, Injectable, Injector, signal } from '@angular/core';
import type { IonNav } from '@ionic/angular';
import type { Subscribable } from 'rxjs';
import type { DeepLinkPageParams } from '~/models/ui/deep-link';
import { OverlayWatch } from '~/services/ui/overlays/overlay-watch';
import { Popovers } from '~/services/ui/overlays/popovers';
import { mayMove } from '~/services/ui/motion';
import { moveFocus, rememberFocus } from './page-focus';
import { PageLoader } from './page-loader';
import { StackView, StackViewDelegate } from './stack-view';
import { Windows } from '~/services/ui/overlays/windows';
import type { OpeningArgs, ViewName } from './page-table';

export interface NavOptions {
  readonly animated?: boolean;
  readonly direction?: 'forward' | 'back';
}

export interface PageRequest {
  readonly page: ViewName;
  readonly params?: object;
}

/** A page moves in, and the second tap of a double tap must not land on it, as on its own button that leads on. */
const ARRIVAL_MSEC = 500;

/** Two taps on one thing ask for one page. Two links can lead to the same page and say different things. */
const readLink = (params: object = {}): string =>
  JSON.stringify((params as Partial<DeepLinkPageParams>).deeplinkParams ?? []);

/** What shows the pages. */
export type PageNav = Pick<IonNav, 'push' | 'setPages' | 'popTo'> & {
  readonly ionNavDidChange: Subscribable<unknown>;
};

/**
 * The pages of the app, one over the other: only the top one is seen, the others stay as they were left.
 * Every change waits for the one before it; what a double tap asks for twice is done once. The promises give false when
 * the change did not take place.
 */
@Injectable({ providedIn: 'root' })
export class PageStack {
  private readonly loader = inject(PageLoader);
  private readonly delegate = inject(StackViewDelegate);
  private readonly windows = inject(Windows);
  private readonly popovers = inject(Popovers);
  private readonly overlayWatch = inject(OverlayWatch);
  private readonly injector = inject(Injector);

  private readonly stack = signal<readonly StackView[]>([]);
  /** The lowest page comes first. */
  readonly views = this.stack.asReadonly();
  readonly active = computed(() => this.stack().at(-1));
  readonly canGoBack = computed(() => this.stack().length > 1);

  private readonly waiting = signal(0);
  /** Whether a change is running, be it only that the page's code is on its way. */
  readonly busy = computed(() => this.waiting() > 0);

  private attached!: (nav: PageNav) => void;
  private readonly nav = new Promise<PageNav>((resolve) => (this.attached = resolve));
  private last: Promise<unknown> = Promise.resolve();
  private lastAsked: { readonly what: string; readonly done: Promise<boolean> } | undefined;

  /** Called once by the root component. What was asked for before waits for it. */
  attach(nav: PageNav): void {
    nav.ionNavDidChange.subscribe({ next: () => this.settle() });
    this.attached(nav);
  }

  push<Name extends ViewName>(page: Name, ...[params, options = {}]: OpeningArgs<Name, NavOptions>): Promise<boolean> {
    return this.inTurn(`push ${page} ${readLink(params)}`, async () => {
      const view = await this.prepare({ page, params });
      if (!(await this.mayEnter(view))) return false;
      return this.change([...this.stack(), view], (nav) => nav.push(view.type, view, this.options(options, true)));
    });
  }

  setRoot<Name extends ViewName>(page: Name, ...[params, options]: OpeningArgs<Name, NavOptions>): Promise<boolean> {
    return this.setPages([{ page, params }], options);
  }

  /** Replaces the whole stack. Pages under the last one are made when the user comes back to them. */
  setPages(pages: readonly PageRequest[], options: NavOptions = {}): Promise<boolean> {
    return this.inTurn(`set ${pages.map(({ page }) => page).join()}`, async () => {
      const views = await Promise.all(pages.map((page) => this.prepare(page)));
      if (!(await this.mayEnter(views.at(-1)))) return false;
      const entries = views.map((view) => ({ component: view.type, componentProps: view }));
      return this.change(views, (nav) => nav.setPages(entries, this.options(options, false)));
    });
  }

  pop(options?: NavOptions): Promise<boolean> {
    return this.inTurn(undefined, () => this.backTo(this.findWayBack(), options));
  }

  popTo(view: StackView, options?: NavOptions): Promise<boolean> {
    return this.inTurn(undefined, () => this.backTo(this.stack().indexOf(view), options));
  }

  private findWayBack(): number {
    const below = this.stack().slice(0, -1);
    const index = below.findLastIndex(({ instance }) => !instance?.isOver?.());
    return index < 0 && below.length > 0 ? 0 : index;
  }

  private async backTo(index: number, options: NavOptions = {}): Promise<boolean> {
    if (index < 0) return false;
    if (index >= this.stack().length - 1) return true;
    const leaving = this.active();
    return this.change(this.stack().slice(0, index + 1), (nav) => {
      // Ionic tells the page only once it moves: an answer that comes until then would still lead on from it.
      leaving?.leave();
      return nav.popTo(index, this.options(options, true)).catch((error: unknown) => {
        leaving?.enter();
        throw error;
      });
    });
  }

  private async prepare({ page, params }: PageRequest): Promise<StackView> {
    return new StackView(page, await this.loader.load(page), params);
  }

  private async mayEnter(view: StackView | undefined): Promise<boolean> {
    if (!view) return false;
    return (await view.type.canEnter?.(view.params ?? {}, this.injector)) ?? true;
  }

  /** The new stack is told before Ionic moves, so that the entering page finds itself on it. */
  private async change(next: readonly StackView[], move: (nav: PageNav) => Promise<boolean>): Promise<boolean> {
    const nav = await this.nav;
    const before = this.stack();
    const leaving = this.active();
    if (leaving) rememberFocus(leaving);
    if (leaving) {
      // What was opened from a page must not lie over the next one.
      this.popovers.closeWithPage();
      this.windows.closeWithPage();
      this.overlayWatch.ignoreTaps(ARRIVAL_MSEC);
    }
    this.tell(next);
    try {
      await move(nav);
    } catch (error) {
      this.tell(before);
      throw error;
    }
    return true;
  }

  /** Ionic's own back button takes pages off without asking here first. */
  private settle(): void {
    const views = this.stack().filter(({ element }) => element?.isConnected ?? true);
    if (views.length < this.stack().length) this.tell(views);
    const active = this.active();
    if (active) void moveFocus(active);
  }

  private tell(views: readonly StackView[]): void {
    views.forEach((view, index) => view.placeAt(index));
    this.stack.set(views);
  }

  private inTurn(what: string | undefined, change: () => Promise<boolean>): Promise<boolean> {
    if (what && this.lastAsked?.what === what) return this.lastAsked.done;
    const done = this.last.then(change).finally(() => {
      this.waiting.update((count) => count - 1);
      if (this.lastAsked?.done === done) this.lastAsked = undefined;
    });
    this.waiting.update((count) => count + 1);
    this.last = done.catch(() => undefined);
    this.lastAsked = what ? { what, done } : undefined;
    // The queue handles a failure of `done`: on its own promise, one that the caller leaves alone is still reported.
    return done.then((isChanged) => isChanged);
  }

  private options({ animated, direction }: NavOptions, byDefault: boolean): object {
    return { direction, animated: mayMove() && (animated ?? byDefault), delegate: this.delegate };
  }
}
