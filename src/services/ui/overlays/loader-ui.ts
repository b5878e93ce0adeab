import { inject, Injectable, signal } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { Platform } from '~/services/device/platform';
import { lockUnder } from './lock-under';
import { LoadingController } from './overlay-controllers';

export interface LoaderOptions {
  /** Shown beside the spinner. */
  content: string;
  autoDismiss: boolean;
  dismissMSec: number;
  /** Called once the overlay has closed. */
  onDismissed?: () => void;
  lockHardwareBack: boolean;
  /** Locks the screen without covering it: for screens that show themselves that something is under way. */
  seeThrough: boolean;
}

const DEFAULTS: LoaderOptions = {
  content: '',
  autoDismiss: false,
  dismissMSec: 1000,
  lockHardwareBack: true,
  seeThrough: false,
};

/** For pages that show themselves what they wait for: the answer may take minutes, and nobody should be held so long. */
export const SHORT_LOCK: Partial<LoaderOptions> = { seeThrough: true, autoDismiss: true, dismissMSec: 10_000 };

/** Above the framework's own overlays, which take 100. */
const BACK_BUTTON_PRIORITY = 1000;

interface Held {
  readonly overlay: Promise<HTMLIonLoadingElement | undefined>;
  readonly unlock: () => void;
}

/** From the call on, since the overlay itself takes a moment. Toasts stay free. */
function lockScreen(): () => void {
  const parts = document.querySelectorAll<HTMLElement>('ion-app > :not(ion-loading, ion-toast)');
  return lockUnder([...parts], (focused) => focused.matches('ion-loading'));
}

/**
 * The one blocking overlay of the app: while it is held, taps, keyboard and the hardware back button do nothing, and
 * screen readers hear of it alone.
 */
@Injectable({ providedIn: 'root' })
export class LoaderUI {
  private readonly loadingCtrl = inject(LoadingController);
  private readonly platform = inject(Platform);
  private readonly translate = inject(TranslateService);

  /** Held from the call on, since making the element takes a moment. */
  private readonly held = signal<Held | undefined>(undefined);

  isPresent(): boolean {
    return this.held() !== undefined;
  }

  /** Completes when the overlay is shown; at once when one is held already, whose options stay. */
  async present(options: Partial<LoaderOptions> = {}): Promise<true> {
    if (this.isPresent()) return true;
    const settings = { ...DEFAULTS, ...options };
    // Without its code there is no overlay, but what was asked for goes on.
    const overlay = this.create(settings).catch(() => undefined);
    const held = { overlay, unlock: lockScreen() };
    this.held.set(held);
    const back = settings.lockHardwareBack
      ? this.platform.backButton.subscribeWithPriority(BACK_BUTTON_PRIORITY, () => undefined)
      : undefined;
    const closed = (): void => {
      back?.unsubscribe();
      held.unlock();
      if (this.held() === held) this.held.set(undefined);
      settings.onDismissed?.();
    };

    const element = await overlay;
    if (!element || this.held() !== held) {
      element?.remove();
      closed();
      return true;
    }
    void element.onDidDismiss().then(closed);
    await element.present();
    return true;
  }

  async dismiss(): Promise<void> {
    const held = this.held();
    this.held.set(undefined);
    held?.unlock();
    await (await held?.overlay)?.dismiss();
  }

  /** Up from before the work begins until it has ended, whatever comes of it. */
  async during<T>(work: () => Promise<T>): Promise<T> {
    await this.present();
    try {
      return await work();
    } finally {
      await this.dismiss();
    }
  }

  /**
   * For what ends with its page, which the back button leaves: where the line is gone, minutes may pass without an
   * answer. The result uncovers the screen, unless it was covered already for somebody else.
   */
  cover(options?: Partial<LoaderOptions>): () => void {
    if (this.isPresent()) return () => undefined;
    void this.present({ lockHardwareBack: false, ...options });
    const own = this.held();
    return () => {
      if (own && this.held() === own) void this.dismiss();
    };
  }

  private create({ content, autoDismiss, dismissMSec, seeThrough }: LoaderOptions): Promise<HTMLIonLoadingElement> {
    return this.loadingCtrl.create({
      spinner: seeThrough ? null : 'crescent',
      showBackdrop: !seeThrough,
      cssClass: seeThrough ? 'see-through' : undefined,
      message: content || undefined,
      duration: autoDismiss ? dismissMSec : 0,
      htmlAttributes: content ? {} : { 'aria-label': this.translate.instant('DIALOG.LOADING') as string },
    });
  }
}
