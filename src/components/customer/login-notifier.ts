/*
 * Draws one button in two shapes, a menu row with the full name or a round header button with the
 * initial, and sends the customer on from either. Both shapes read the customer signal, which
 * follows the notifier of AuthSvc. A tap runs through onClick: the lock first, then the tracking,
 * then an optional question, and redirect at the end.
 */
import { Component, computed, inject, input } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { menuController } from '@ionic/core/components';
import { TranslatePipe } from '@ngx-translate/core';
import { TvIcon } from '~/components/ui/tv-icon';
import { AnalyticsValue } from '~/models/analytics/analytics-value';
import { NavPages } from '~/models/ui/nav-pages';
import { AnalyticsSvc } from '~/services/analytics/analytics-svc';
import { AuthSvc } from '~/services/customer/auth-svc';
import { AlertUI } from '~/services/ui/overlays/alert-ui';
import { RootNavigation } from '~/services/ui/navigation/root-navigation';

/** The way to the profile, or to the login, in a header or as a row of the menu. Locked, it only shows who is logged in. */
@Component({
  selector: 'login-notifier',
  imports: [TranslatePipe, TvIcon],
  template: `
    @if (menuMode()) {
      <button type="button" class="tv-row" (click)="closeMenu(); onClick()">
        @if (customer(); as customer) {
          <span class="logged-profile" aria-hidden="true">{{ initial() }}</span>
          <span class="spanIcon">{{ customer.Name }} {{ customer.Surname }}</span>
        } @else {
          <tv-icon name="user" /><span>Login</span>
        }
      </button>
    } @else {
      <button
        type="button"
        class="tv-icon-button"
        [disabled]="redirectLocked()"
        [attr.aria-label]="(customer() ? 'HEADER.PROFILE' : 'HEADER.LOGIN') | translate"
        (click)="onClick()"
      >
        @if (initial()) {
          <span class="logged-profile">{{ initial() }}</span>
        } @else {
          <tv-icon name="user" />
        }
      </button>
    }
  `,
  styles: `
    :host {
      display: contents;
    }
    .tv-icon-button:disabled {
      color: var(--tv-muted);
      opacity: 1;
    }
    .logged-profile {
      display: grid;
      flex: none;
      place-items: center;
      inline-size: min(2rem, var(--tv-target) - var(--tv-2));
      aspect-ratio: 1;
      border-radius: var(--tv-radius-full);
      background: var(--tv-selected);
      color: inherit;
      font: var(--tv-text-label);
      font-size: min(0.875rem, 18px);
      line-height: 1;
    }
  `,
})
export class LoginNotifierComponent {
  readonly menuMode = input(false);
  /**
   * Locked by default, so a host that wants a working button has to pass false.
   */
  readonly redirectLocked = input(true);
  readonly cleanHistory = input(false);
  /** Asks first, on pages whose booking would be lost. */
  readonly redirectNeedsConfirm = input(false);

  private readonly auth = inject(AuthSvc);
  private readonly analyticsSvc = inject(AnalyticsSvc);
  private readonly alertUI = inject(AlertUI);
  private readonly navigation = inject(RootNavigation);

  protected readonly customer = toSignal(this.auth.notifier, { initialValue: null });
  /**
   * Undefined without a customer and empty for an empty name; the header button shows the icon in
   * both cases. "anna" gives "A".
   */
  protected readonly initial = computed(() => this.customer()?.Name?.charAt(0).toUpperCase());

  get isCustomerLogged(): boolean {
    return this.auth.isCustomerLogged();
  }

  onClick(): void {
    // The row of the menu is not disabled by the lock, so this check is what stops it there.
    if (this.redirectLocked()) return;
    // Counted before the question, so a tap is tracked even when the customer then stays on the
    // page.
    void this.analyticsSvc.trackHeaderMenuInteraction(AnalyticsValue.HeaderProfile);
    if (!this.redirectNeedsConfirm()) this.redirect();
    else this.alertUI.showConfirm('WARN_SESSION_ABANDON_ON_REDIRECT', 'PROFILE', { onConfirm: () => this.redirect() });
  }

  /**
   * The closing is not awaited: onClick follows within the same tap.
   */
  protected closeMenu(): void {
    void menuController.close();
  }

  private redirect(): void {
    // Read when the redirect runs, so after a question it is the answer's moment that counts, not
    // the tap's.
    const isLogged = this.customer() !== null;
    const page = isLogged ? NavPages.PROFILE : NavPages.LOGIN;
    // A logged-in customer reaches the profile with cleanHistory true whatever the input says; a
    // guest with the input left at false reaches the login with it false.
    this.navigation.openPage(page, undefined, { cleanHistory: isLogged || this.cleanHistory() });
  }
}
