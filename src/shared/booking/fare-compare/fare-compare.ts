/*
 * Shows one card for each fare that has a class of service, with the policies of that class as
 * pairs of label and value. The fares come in through `params`, `fares` reduces them to their
 * classes, and the template asks `policiesOf` for the rows of each card. The window gives no
 * answer when it closes.
 */
import { Component, computed, inject, input } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { TranslatePipe } from '@ngx-translate/core';
import { TvIcon } from '~/components/ui/tv-icon';
import { TvWindowHeader } from '~/components/ui/tv-window-header';
import type { ClassOfServiceNode, FarePolicyNode } from '~/models/api/content-records-messages';
import type { UpsellFareView } from '~/models/booking/fares/upsell-fares';
import { SentenceCasePipe } from '~/pipes/ui/sentence-case';
import { OpenWindow } from '~/services/ui/overlays/open-window';

export interface FareCompareParams {
  readonly fares?: readonly UpsellFareView[];
}

/**
 * Merges into the page table's own interface and ties the window's name to its parameters. This
 * exists for the type checker only and does nothing at run time.
 */
declare module '~/services/ui/navigation/page-table' {
  interface PageParams {
    FareCompareContent: FareCompareParams;
  }
}

/**
 * Keyed by the `icon` code of a policy. A code that is not listed here finds nothing, and the
 * template then shows the value without an icon.
 */
const POLICY_ICONS: Readonly<Record<string, string>> = {
  Y: 'icon-kdr-success',
  N: 'icon-kdr-alert',
  W: 'icon-kdr-warning',
};

/** What each class of service allows, one under the other. */
@Component({
  selector: 'fare-compare',
  imports: [IonContent, SentenceCasePipe, TranslatePipe, TvIcon, TvWindowHeader],
  template: `
    @let title = 'PAGE_TITLE.FARE_COMPARE' | translate | sentenceCase;
    <tv-window-header [heading]="title" (closed)="dismiss()" />
    <ion-content>
      <div role="group" tabindex="0" [attr.aria-label]="title">
        @for (fare of fares(); track $index) {
          <section class="tv-card">
            <h2 class="tv-title">{{ fare.displayName }}</h2>
            <p class="tv-muted">{{ fare.subdescription }}</p>
            <dl>
              @for (policy of policiesOf(fare); track $index) {
                <div>
                  <dt>{{ policy.label }}</dt>
                  <dd [class]="policy.icon">
                    @if (policyIcons[policy.icon]; as icon) {
                      <tv-icon [name]="icon" />
                    }
                    <span>{{ policy.value }}</span>
                  </dd>
                </div>
              }
            </dl>
          </section>
        }
      </div>
    </ion-content>
  `,
  styleUrl: './fare-compare.css',
})
export class FareCompareContent {
  /**
   * The empty default lets `fares` be computed when no parameters are given: the list is then
   * empty.
   */
  readonly params = input<FareCompareParams>({});

  private readonly window = inject(OpenWindow);

  /**
   * A template reaches only members of its class, not constants of the module.
   */
  protected readonly policyIcons = POLICY_ICONS;
  /**
   * Fares without a class of service are dropped: three fares of which one has none give two
   * cards. The template can therefore read each entry without a check.
   */
  protected readonly fares = computed(() =>
    (this.params().fares ?? [])
      .map(({ fareInfoVyx }) => fareInfoVyx.classOfService)
      .filter((fare) => fare !== undefined),
  );

  /** The operator's record may leave them out. */
  protected policiesOf({ farePolicies }: Partial<ClassOfServiceNode>): readonly FarePolicyNode[] {
    // An empty list keeps the card with its name and description, only without rows.
    return farePolicies?.farePolicy ?? [];
  }

  protected dismiss(): void {
    void this.window.close();
  }
}
