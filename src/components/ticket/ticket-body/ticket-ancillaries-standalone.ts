import { Component, computed, inject, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { TvIcon } from '~/components/ui/tv-icon';
import { Currency } from '~/models/common/currency';
import { LoyaltyBenefitParser } from '~/models/loyalty/loyalty-benefit-parser';
import { AncillaryKind } from '~/models/ticket/ancillary-offers';
import type { Ticket } from '~/models/ticket/ticket';
import type { TicketDisplayConfig } from '~/models/ticket/ticket-display-config';
import { TicketOperation } from '~/models/ticket/ticket-vocabulary';
import { SafeHtmlPipe } from '~/pipes/ui/safe-html';
import { StandaloneSvc } from '~/services/ticket/standalone/standalone-svc';

type StandaloneOperation =
  TicketOperation.EditSeats | TicketOperation.EditLounge | TicketOperation.EditUpgrade | TicketOperation.EditLeaveNow;

/** A text and what is to be put into it. */
interface Label {
  readonly key: string;
  readonly params: Readonly<Record<string, string | number>>;
}

export interface StandaloneToolItem {
  readonly action: StandaloneOperation;
  readonly icon: string;
  readonly localeKey: string;
  readonly isVisible: boolean;
  /** The ticket has it already. */
  readonly isAssigned?: boolean;
  readonly assignedLabel?: Label | null;
  /** What loyalty benefits would pay. */
  readonly benefitLabel?: Label | null;
}

/** What can be bought for a ticket alone: other seats, lounge access, a higher class, an earlier train. */
@Component({
  selector: 'ticket-ancillaries-standalone',
  imports: [SafeHtmlPipe, TranslatePipe, TvIcon],
  template: `
    @if (showEditActions()) {
      <h2 class="tv-section-title">{{ 'TICKET.STANDALONE_TITLE' | translate }}</h2>
      <ul class="tv-card tv-list">
        @for (item of orderedData(); track item.action) {
          @if (item.isVisible) {
            <li [class.assigned]="item.isAssigned">
              @if (item.isAssigned) {
                <div class="tv-row">
                  <tv-icon [name]="item.icon" />
                  <span>
                    {{ item.localeKey + '.title' | translate }}
                    <small>{{ item.assignedLabel!.key | translate: item.assignedLabel!.params }}</small>
                  </span>
                  <tv-icon name="success" />
                </div>
              } @else {
                <button type="button" class="tv-row" (click)="dispatchAction(item.action)">
                  <tv-icon [name]="item.icon" />
                  <span>
                    {{ item.localeKey + '.title' | translate }}
                    <small>{{ item.localeKey + '.description' | translate }}</small>
                    @if (item.benefitLabel; as benefit) {
                      <small class="benefit">
                        <tv-icon name="premi" />
                        <span [innerHTML]="benefit.key | translate: benefit.params | safeHtml"></span>
                      </small>
                    }
                    <span class="do"
                      >{{ item.localeKey + '.button' | translate }}<tv-icon name="chevron-forward"
                    /></span>
                  </span>
                </button>
              }
            </li>
          }
        }
      </ul>
    }
  `,
  styles: `
    .tv-row {
      align-items: flex-start;
      padding-block: var(--tv-3);
    }
    .tv-row > span {
      flex: 1;
      min-inline-size: 0;
      font-weight: 600;
      overflow-wrap: anywhere;
    }
    .benefit {
      display: flex;
      gap: var(--tv-1);
      color: var(--ion-color-success);
    }
    .do {
      display: block;
      margin-block-start: var(--tv-1);
      color: var(--ion-color-primary);
      font: var(--tv-text-label);
    }
    .assigned .tv-row > tv-icon:last-child {
      color: var(--ion-color-success);
    }
  `,
})
export class TicketAncillariesStandaloneComponent {
  readonly model = input<Ticket | null>(null);
  readonly config = input<TicketDisplayConfig | null>(null);
  readonly action = output<{ readonly payload: { readonly type: StandaloneOperation } }>();

  protected readonly orderedData = computed((): StandaloneToolItem[] => {
    const [ticket, config] = [this.model(), this.config()];
    return ticket && config && !ticket.isDeleted ? readTools(ticket, config) : [];
  });
  protected readonly showEditActions = computed(() => this.orderedData().some(({ isVisible }) => isVisible));

  constructor() {
    inject(StandaloneSvc).initSession();
  }

  dispatchAction(type: StandaloneOperation): void {
    this.action.emit({ payload: { type } });
  }
}

function readTools(ticket: Ticket, config: TicketDisplayConfig): StandaloneToolItem[] {
  const journeys = ticket.getJourneys();
  const loungeStations = journeys.filter(({ hasLounge }) => hasLounge).map(({ dep }) => dep.name);
  const hasAllLounges = loungeStations.length === journeys.length;
  const isPaidByCarnet = ticket.currency === Currency.Carnet;
  const [stat_0, stat_1 = ''] = loungeStations;
  const assignedKey = `TICKET.MODIFY_LOUNGE.applied_${journeys.length === 1 ? 'single' : 'multi'}`;
  return [
    {
      action: TicketOperation.EditSeats,
      icon: 'icon-kdr-armchair-cambioposto',
      localeKey: 'TICKET.CHANGE_SEAT',
      isVisible: config.canChangeSeats_OUT || config.canChangeSeats_IN,
    },
    {
      action: TicketOperation.EditLounge,
      icon: 'icon-kdr-lounge-seat',
      localeKey: 'TICKET.MODIFY_LOUNGE',
      isVisible: hasAllLounges || (!isPaidByCarnet && (config.canLounge_OUT || config.canLounge_IN)),
      isAssigned: hasAllLounges,
      assignedLabel: hasAllLounges ? { key: assignedKey, params: { stat_0, stat_1 } } : null,
      benefitLabel: readBenefit(ticket, 'TICKET.MODIFY_LOUNGE', AncillaryKind.Lounge),
    },
    {
      action: TicketOperation.EditUpgrade,
      icon: 'icon-kdr-armchair-upgrade',
      localeKey: 'TICKET.MODIFY_UPGRADE',
      isVisible: config.canUpgrade_OUT || config.canUpgrade_IN,
      benefitLabel: readBenefit(ticket, 'TICKET.MODIFY_UPGRADE', AncillaryKind.Upgrade),
    },
    {
      action: TicketOperation.EditLeaveNow,
      icon: 'icon-kdr-fast-track',
      localeKey: 'TICKET.MODIFY_LEAVENOW',
      isVisible: !isPaidByCarnet && (config.canLeaveNow_OUT || config.canLeaveNow_IN),
    },
  ];
}

function readBenefit(ticket: Ticket, prefix: string, kind: AncillaryKind): Label | null {
  const left = LoyaltyBenefitParser.GetStandaloneBenefitI18N(prefix, ticket.loyaltyBenefitsInAllJourneys, kind);
  return left && { key: left.key, params: { qty: left.qty } };
}
