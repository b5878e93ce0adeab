import type { BrowserEvent, BrowserWindow } from './browser-window';

/** No page may lead away from the app. */
const SANDBOX = 'allow-forms allow-modals allow-popups allow-popups-to-escape-sandbox allow-scripts';
const SANDBOX_WITH_ORIGIN = `${SANDBOX} allow-same-origin`;
const WRITTEN_PAGE = 'assets/written-page.html';

/**
 * What a browser has in place of the phone's window for web pages: a frame over the app. Only pages from the app's own
 * address can be read, and tell where they are.
 */
export class FrameWindow extends EventTarget implements BrowserWindow {
  private readonly dialog = document.createElement('dialog');
  private readonly title = document.createElement('h1');
  private readonly frame = document.createElement('iframe');

  constructor(url: string, closeLabel: string) {
    super();
    this.title.tabIndex = -1;
    this.title.autofocus = true;
    const button = document.createElement('button');
    button.type = 'button';
    button.textContent = closeLabel;
    button.addEventListener('click', () => this.close());
    this.frame.setAttribute('sandbox', SANDBOX_WITH_ORIGIN);
    this.name();
    const header = document.createElement('header');
    header.append(this.title, button);

    this.dialog.className = 'browser-window';
    this.dialog.append(header, this.frame);
    this.dialog.addEventListener('close', () => this.leave());
    // "Escape" closes this window, not what stands under it as well.
    this.dialog.addEventListener('keydown', (event) => event.stopPropagation());
    document.body.append(this.dialog);
    this.show();
    // Whoever opens it can listen first.
    setTimeout(() => {
      this.frame.addEventListener('load', () => this.onLoaded());
      this.frame.src = url;
    });
  }

  show(): void {
    if (!this.dialog.open) this.dialog.showModal();
  }

  close(): void {
    this.dialog.close();
  }

  /** Somebody else's page: it can't reach the app and what it keeps. Where it leads to counts again as what it is. */
  showPage(html: string): void {
    this.frame.setAttribute('sandbox', SANDBOX);
    const write = () => {
      this.frame.setAttribute('sandbox', SANDBOX_WITH_ORIGIN);
      this.frame.contentWindow?.postMessage(html, '*');
    };
    this.frame.addEventListener('load', write, { once: true });
    this.frame.src = WRITTEN_PAGE;
  }

  executeScript({ code }: { readonly code: string }, callback: (values: readonly unknown[]) => void): void {
    const page = this.frame.contentWindow as (Window & { eval(code: string): unknown }) | null;
    callback([page?.eval(code)]);
  }

  /** A browser tells of a page only once it is there. */
  private onLoaded(): void {
    const page = this.frame.contentDocument;
    this.name(page?.title);
    const url = page?.URL ?? '';
    this.tell('loadstart', url);
    this.tell('loadstop', url);
  }

  private name(title = ''): void {
    this.title.textContent = this.frame.title = this.dialog.ariaLabel = title || document.title;
  }

  private leave(): void {
    this.dialog.remove();
    this.tell('exit', '');
  }

  private tell(type: BrowserEvent['type'], url: string): void {
    this.dispatchEvent(Object.assign(new Event(type), { url }));
  }
}
