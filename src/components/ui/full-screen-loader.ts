import type { OnInit } from '@angular/core';
import { afterRenderEffect, Component, computed, effect, ElementRef, inject, input, linkedSignal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { TranslatePipe } from '@ngx-translate/core';
import type { PageName } from '~/models/ui/nav-pages';
import { NavPages } from '~/models/ui/nav-pages';
import { moveFocus } from '~/services/ui/navigation/page-focus';
import { RootNavigation } from '~/services/ui/navigation/root-navigation';
import { StackView } from '~/services/ui/navigation/stack-view';
import { lockUnder } from '~/services/ui/overlays/lock-under';
import { TvIcon } from './tv-icon';

const STATUSES = ['loading', 'failed', 'completed'] as const;
export type LoaderStatus = (typeof STATUSES)[number];

const isStatus = (status: unknown): status is LoaderStatus => STATUSES.includes(status as LoaderStatus);

export enum FullScreenLoaderContext {
  EditSeatStandalone = 'EditSeatStandalone',
  Editorials = 'EditorialsCtx',
}

export interface FullScreenLoaderConfig {
  readonly showBrandOnLoading: boolean;
  readonly showBrandOnWarning: boolean;
  /** The ways to the search and to Home after a failure. */
  readonly showDefaultAction: boolean;
  /** Shows the page itself after a failure. */
  readonly hideOnWarning: boolean;
  readonly presentableOnInit: boolean;
  /** Above 0 "loading" completes by itself. */
  readonly autoDismissMSec: number;
}

const DEFAULTS: FullScreenLoaderConfig = {
  showBrandOnLoading: false,
  showBrandOnWarning: false,
  showDefaultAction: true,
  hideOnWarning: false,
  presentableOnInit: false,
  autoDismissMSec: 0,
};

/**
 * Covers a page while its content loads, and says what happened when it can't. In an `ion-content` give it
 * `slot="fixed"`. Keyboard and screen readers can't reach what stands beside it meanwhile. The page brings its own words:
 *
 *     <full-screen-loader slot="fixed" [status]="status()">
 *       <p warning-message>…</p>
 *       <ion-button actions-custom>…</ion-button>
 *     </full-screen-loader>
 */
@Component({
  selector: 'full-screen-loader',
  imports: [IonButton, IonSpinner, TranslatePipe, TvIcon],
  templateUrl: './full-screen-loader.html',
  styleUrl: './full-screen-loader.css',
  host: { 'aria-live': 'polite', '[class.completed-state]': '!view()' },
})
export class FullScreenLoaderComponent implements OnInit {
  readonly config = input<Partial<FullScreenLoaderConfig>>({});
  /** Anything else than a status leaves the view as it is. */
  readonly status = input<string | null>();
  readonly context = input<FullScreenLoaderContext>();
  readonly contextType = FullScreenLoaderContext;

  private readonly navigation = inject(RootNavigation);
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly page = inject(StackView, { optional: true });

  protected readonly settings = linkedSignal<Partial<FullScreenLoaderConfig>, FullScreenLoaderConfig>({
    source: this.config,
    computation: (config, before) => ({ ...(before?.value ?? DEFAULTS), ...config }),
  });
  readonly viewStatus = linkedSignal<unknown, LoaderStatus | undefined>({
    source: this.status,
    computation: (status, before) => (isStatus(status) ? status : before?.value),
  });
  /** What covers the page, if anything does. */
  protected readonly view = computed(() => {
    const status = this.viewStatus();
    return status === 'loading' || (status === 'failed' && !this.settings().hideOnWarning) ? status : undefined;
  });

  private readonly isCovering = computed(() => this.view() !== undefined);

  constructor() {
    afterRenderEffect((onCleanup) => {
      if (this.isCovering()) onCleanup(this.lockPage());
    });
    effect((onCleanup) => {
      const { autoDismissMSec } = this.settings();
      if (this.viewStatus() !== 'loading' || autoDismissMSec <= 0) return;
      const timer = setTimeout(() => this.setStatus('completed'), autoDismissMSec);
      onCleanup(() => clearTimeout(timer));
    });
  }

  ngOnInit(): void {
    if (this.settings().presentableOnInit && !this.viewStatus()) this.setStatus('loading');
  }

  setStatus(status: LoaderStatus): void {
    if (isStatus(status)) this.viewStatus.set(status);
  }

  backToHome(): void {
    this.leaveTo(NavPages.HOME);
  }

  backToBuyTicket(): void {
    this.leaveTo(NavPages.BOOKING_SEARCH);
  }

  private lockPage(): () => void {
    const covered = [...(this.host.parentElement?.children ?? [])].filter((part) => part !== this.host);
    const unlock = lockUnder(covered as HTMLElement[], (focused) => this.host.contains(focused));
    return () => {
      unlock();
      // The button that was tapped after a failure is gone.
      if (this.page) void moveFocus(this.page);
    };
  }

  private leaveTo(page: PageName): void {
    this.navigation.openPage(page, undefined, { cleanHistory: true });
  }
}
