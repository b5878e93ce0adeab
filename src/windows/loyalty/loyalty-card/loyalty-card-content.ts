import { Component, computed, inject, input } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { TvWindowHeader } from '~/components/ui/tv-window-header';
import type { Agent } from '~/models/customer/agent';
import { LoyaltyLevelHelper } from '~/models/loyalty/loyalty-level-helper';
import type { ScreenTracking } from '~/services/ui/navigation/traceable-page';
import { TraceablePage } from '~/services/ui/navigation/traceable-page';
import { OpenWindow } from '~/services/ui/overlays/open-window';

export interface LoyaltyCardParams {
  readonly customer?: Agent | null;
  /** The style class of the customer's level. */
  readonly cardCss?: string;
}

declare module '~/services/ui/navigation/page-table' {
  interface PageParams {
    LoyaltyCardContent: LoyaltyCardParams;
  }
}

/** The customer's card for whoever asks for it at a counter, as large as the screen allows. A tap anywhere closes it. */
@Component({
  selector: 'loyalty-card-content',
  imports: [IonContent, TvWindowHeader],
  // The way out in the header, too, is a tap on the window.
  host: { '(click)': 'dismiss()' },
  template: `
    <tv-window-header />
    <ion-content class="fidelity-card" [scrollY]="false">
      @if (customer(); as customer) {
        <div class="room">
          <section [class]="'fidelity-card ' + cardCss()">
            @if (badge(); as file) {
              <img [src]="'./assets/img/loyalty/badges/' + file" alt="" />
            }
            <h1>{{ customer.Name }} {{ customer.Surname }}</h1>
            <p class="tv-num">{{ customer.CustomerId }}</p>
          </section>
        </div>
      }
    </ion-content>
  `,
  styleUrls: ['../../../components/loyalty/programme-colours.css', './loyalty-card-content.css'],
})
export class LoyaltyCardContent extends TraceablePage {
  /** Its opener reports it. */
  override readonly analyticsCfg: ScreenTracking = { disableScreenAutoTracking: true };

  readonly params = input<LoyaltyCardParams>({});

  private readonly window = inject(OpenWindow);

  protected readonly customer = computed(() => this.params().customer);
  protected readonly cardCss = computed(() => this.params().cardCss ?? '');
  protected readonly badge = computed(() =>
    LoyaltyLevelHelper.AsBadge(this.customer()?.LoyaltyInfo?.LoyaltyLevel ?? ''),
  );

  dismiss(): void {
    void this.window.close();
  }
}
