import { HEADING } from '~/services/ui/navigation/page-focus';
import type { PageHooks, StackView, StackViewDelegate } from '~/services/ui/navigation/stack-view';

type Overlay = HTMLIonModalElement | HTMLIonPopoverElement;

/** A window or popover on screen. What stands in it closes it with `inject(OpenWindow).close(result)`. */
export class OpenWindow<Result = unknown> {
  /** Both give the result, or nothing when it was closed without one. */
  readonly willClose: Promise<Result | undefined>;
  readonly closed: Promise<Result | undefined>;
  private giveUp!: (result: undefined) => void;

  constructor(
    private readonly view: StackView,
    readonly overlay: Overlay,
    /** Whether it stays when the page under it goes. */
    readonly outlivesPage = false,
  ) {
    const givenUp = new Promise<undefined>((resolve) => (this.giveUp = resolve));
    this.willClose = Promise.race([givenUp, overlay.onWillDismiss<Result>().then(({ data }) => data)]);
    this.closed = Promise.race([givenUp, overlay.onDidDismiss<Result>().then(({ data }) => data)]);
  }

  get name(): string {
    return this.view.name;
  }

  get instance(): PageHooks | undefined {
    return this.view.instance;
  }

  async close(result?: Result): Promise<void> {
    await this.overlay.dismiss(result);
  }

  /** The same window, for somebody who must not act on its answer. */
  withoutAnswer(): OpenWindow {
    const forget = (closing: Promise<unknown>) => closing.then(() => undefined);
    return Object.assign(Object.create(this) as OpenWindow, {
      willClose: forget(this.willClose),
      closed: forget(this.closed),
    });
  }

  /** In place of `present`: for its opener it has been closed without an answer. */
  discard(): void {
    this.overlay.remove();
    this.giveUp(undefined);
  }

  async present(delegate: StackViewDelegate): Promise<void> {
    this.view.providers = [...this.view.providers, { provide: OpenWindow, useValue: this }];
    this.overlay.delegate = delegate;
    this.overlay.addEventListener('didPresent', () => this.nameDialog());
    try {
      await this.overlay.present();
    } catch (error) {
      this.overlay.remove();
      throw error;
    }
  }

  /** Screen readers announce a window by its heading and a popover by its text. */
  private nameDialog(): void {
    const { overlay, view } = this;
    const window = overlay.shadowRoot?.querySelector('[role="dialog"]');
    const name = window ? view.element?.querySelector(HEADING) : view.element;
    const dialog = window ?? overlay;
    if (name && !dialog.hasAttribute('aria-label')) dialog.setAttribute('aria-label', name.textContent.trim());
  }
}
