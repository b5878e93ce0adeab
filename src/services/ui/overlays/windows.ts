import { computed, inject, Injectable, signal } from '@angular/core';
import type { ModalOptions } from '@ionic/angular';
import { TaskQueue } from '~/models/common/task-queue';
import { OpenWindow } from './open-window';
import { ModalController } from './overlay-controllers';
import { OverlayWatch } from './overlay-watch';
import { focusedElement } from '~/services/ui/navigation/page-focus';
import { PageLoader } from '~/services/ui/navigation/page-loader';
import { StackView, StackViewDelegate } from '~/services/ui/navigation/stack-view';
import type { OpeningArgs, ResultOf, ViewName } from '~/services/ui/navigation/page-table';

export interface WindowOptions extends Omit<ModalOptions, 'component' | 'componentProps' | 'delegate' | 'injector'> {
  /** An open window that stays over the new one. */
  readonly under?: OpenWindow;
  /** For windows that the app opens of its own accord: others close when another page takes the place of theirs. */
  readonly outlivesPage?: boolean;
  /** For windows that no tap has asked for: they wait until nothing else is open. */
  readonly unasked?: boolean;
}

/** Windows lie over the pages and are opened by name, from the same table. */
@Injectable({ providedIn: 'root' })
export class Windows {
  private readonly loader = inject(PageLoader);
  private readonly delegate = inject(StackViewDelegate);
  private readonly modals = inject(ModalController);
  private readonly overlayWatch = inject(OverlayWatch);

  private readonly opened = signal<readonly OpenWindow[]>([]);
  readonly top = computed(() => this.opened().at(-1));
  private readonly opening = new Map<
    ViewName,
    { readonly window: Promise<OpenWindow>; readonly options: WindowOptions }
  >();
  private readonly unasked = new TaskQueue();

  /**
   * Gives the window once it is on screen. A second tap while it opens gives the same one, but its answer belongs to the
   * first. When its page goes before that, it is not shown and counts as closed without an answer; so does one that still
   * waits, unasked, when a tap or a link asks for the same.
   */
  open<Name extends ViewName>(
    name: Name,
    ...[params, given = {}]: OpeningArgs<Name, WindowOptions>
  ): Promise<OpenWindow<ResultOf<Name>>> {
    // Each opening is known by an object of its own: callers may share theirs.
    const options = { ...given };
    const before = this.opening.get(name);
    let window = before?.window;
    if (!window || (before?.options.unasked && !options.unasked)) {
      window = this.inTurn(name, params, options).finally(() => {
        if (this.isWanted(name, options)) this.opening.delete(name);
      });
      this.opening.set(name, { window, options });
    } else if (!options.unasked) {
      window = window.then((opened) => opened.withoutAnswer());
    }
    return window as Promise<OpenWindow<ResultOf<Name>>>;
  }

  /** Called when another page takes the place of the one under them. */
  closeWithPage(): void {
    // What is still on its way will not be shown, and the same can be asked for on the next page.
    for (const [name, { options }] of this.opening) if (!options.outlivesPage) this.opening.delete(name);
    for (const window of this.opened()) if (!window.outlivesPage) void window.close();
  }

  private isWanted(name: ViewName, options: WindowOptions): boolean {
    return this.opening.get(name)?.options === options;
  }

  private inTurn(name: ViewName, params: unknown, options: WindowOptions): Promise<OpenWindow> {
    if (!options.unasked) return this.present(name, params, options);
    return this.unasked.add(async () => {
      await Promise.all([this.loader.load(name), this.modals.prepare()]);
      await this.overlayWatch.whenFree();
      return this.present(name, params, options);
    });
  }

  private async present(name: ViewName, params: unknown, options: WindowOptions): Promise<OpenWindow> {
    const { under, outlivesPage, unasked: _, ...modalOptions } = options;
    const view = new StackView(name, await this.loader.load(name), params);
    const overlay = await this.modals.create({ ...modalOptions, component: view.type, componentProps: view });
    const window = new OpenWindow(view, overlay, outlivesPage);
    if (!this.isWanted(name, options)) {
      window.discard();
      return window;
    }
    if (under) placeUnder(overlay, under.overlay);
    this.opened.update((windows) => {
      const position = under ? windows.indexOf(under) : windows.length;
      return windows.toSpliced(position, 0, window);
    });
    const forget = (): void => this.opened.update((windows) => windows.filter((other) => other !== window));
    void window.willClose.then(forget);
    const focused = focusedElement();
    try {
      await window.present(this.delegate);
      if (under) focused?.focus();
    } catch (error) {
      forget();
      throw error;
    }
    return window;
  }
}

/** The one later in the document is the one that Ionic gives the focus and closes first. */
function placeUnder(overlay: HTMLIonModalElement, upper: OpenWindow['overlay']): void {
  upper.before(overlay);
  overlay.overlayIndex = upper.overlayIndex;
  overlay.keyboardClose = false;
}
