import { Component, inject } from '@angular/core';
import { of } from 'rxjs';
import { LoyaltyBenefitsTableComponent } from '~/components/loyalty/loyalty-benefits-table/loyalty-benefits-table';
import { LoyaltyCommunicationsComponent } from '~/components/loyalty/loyalty-communications/loyalty-communications';
import { LoyaltyHeaderComponent } from '~/components/loyalty/loyalty-header/loyalty-header';
import { LoyaltyPointsRecapComponent } from '~/components/loyalty/loyalty-points-recap/loyalty-points-recap';
import { LoyaltyPromotionsCrmComponent } from '~/components/loyalty/loyalty-promotions-crm/loyalty-promotions-crm';
import { LoyaltyRewardsRecapComponent } from '~/components/loyalty/loyalty-rewards-recap/loyalty-rewards-recap';
import type { BonusBenefitsPage, LoyaltyBenefitsContent } from '~/models/api/content-server-messages';
import type { GetLoyaltyPointsAnswer } from '~/models/api/customer-messages';
import { Agent, PromotionType } from '~/models/customer/agent';
import { LoyaltyHeaderLayout } from '~/models/loyalty/loyalty-header-layout';
import { LoyaltyLevel } from '~/models/loyalty/loyalty-level';
import { CacheKey, CacheSvc } from '~/services/api/cache-svc';
import { CustomerSvc } from '~/services/customer/customer-svc';
import { BonusBenefitsSvc } from '~/services/loyalty/bonus-benefits-svc';
import { LoyaltyRewardsSvc } from '~/services/loyalty/loyalty-rewards-svc';
import { createMember } from '~/testing/loyalty-fixtures';

const page: BonusBenefitsPage = {
  PointsDescriptionSection: [
    {
      Title: 'Tirvo Star points',
      Description: 'They pay for reward tickets and for upgrades.',
      Tooltip: 'Valid for <b>two years</b>.',
    },
    {
      Title: 'Qualifying points',
      Description: 'They count towards your next level, and start anew each January.',
      Tooltip: 'Every journey brings them.',
    },
  ],
  CurrentLevelInfo: {
    DashboardBenefits: [
      { Name: 'Lounge', DashboardDescription: '<b>[lounge]</b> lounge accesses', Icon: 'lounge-tirvo' },
      { Name: 'Upgrade', DashboardDescription: '<b>[upgradegratuito]</b> free upgrades', Icon: 'armchair-upgrade' },
    ],
  },
};

const benefits: LoyaltyBenefitsContent = {
  levels: ['Member', 'Premium', 'Privilege', 'Platinum'].map((code, rank) => ({
    code,
    amexHolder: false,
    extrasId: 'terms',
    benefits: [
      { title: 'Points for each euro', subtitle: 'On all tickets', value: `1,${5 * rank}` },
      { title: 'Tirvo Lounge', subtitle: 'Accesses a year, with a guest', value: 2 * rank || false },
      { title: 'Class upgrade', subtitle: 'When seats are left', value: 2 * rank || false },
      { title: 'Fast track', subtitle: 'In Roma and Milano', value: rank > 0 },
      { title: 'Ticket change free of charge', subtitle: 'Until the train leaves', value: rank > 0 },
      { title: 'Personal assistance', subtitle: 'By phone, day and night', value: rank > 2 },
    ],
  })),
  extras: [
    {
      id: 'terms',
      attributes: [
        { key: 'footerTableTitle', value: 'Terms and conditions' },
        { key: 'footerTableBody', value: 'https://www.tirvorail.example/terms' },
      ],
    },
  ],
};

const points = {
  LoyaltyBenefits: [
    { ProductName: 'Lounge', RemainingAvailability: 2 },
    { ProductName: 'Upgrade Gratuito', RemainingAvailability: -1 },
  ],
} as GetLoyaltyPointsAnswer;

/** The customer in the loyalty programme: who it is, what there is, and what the levels give. */
@Component({
  selector: 'gallery-loyalty',
  imports: [
    LoyaltyBenefitsTableComponent,
    LoyaltyCommunicationsComponent,
    LoyaltyHeaderComponent,
    LoyaltyPointsRecapComponent,
    LoyaltyPromotionsCrmComponent,
    LoyaltyRewardsRecapComponent,
  ],
  providers: [
    { provide: BonusBenefitsSvc, useValue: { getBonusBenefits: () => of(page) } },
    { provide: CustomerSvc, useValue: { getLoyaltyPoints: () => of(points) } },
    { provide: LoyaltyRewardsSvc, useValue: { getTicketRewardsForCustomer: () => Promise.resolve([]) } },
  ],
  template: `
    <h2 class="tv-section-title">Loyalty</h2>
    <loyalty-header [customer]="premium" [layout]="layouts.Profile" />
    <loyalty-promotions-crm [customer]="invited" />
    <loyalty-header [customer]="premium" [layout]="layouts.SimpleLevel" />
    <loyalty-communications />
    <loyalty-points-recap [customer]="premium" [hideAvailablePts]="true" />
    <loyalty-benefits-table [customer]="premium" />
    <loyalty-header [customer]="vip" [layout]="layouts.FullLevel" />
    <loyalty-points-recap [customer]="vip" [showBannerBenefits]="true" />
    <loyalty-header [customer]="base" [layout]="layouts.SimplePoints" />
    <loyalty-points-recap [customer]="base" />
    <loyalty-rewards-recap [customer]="base" />
    <loyalty-header [customer]="corporate" [layout]="layouts.SimplePoints" />
    <loyalty-points-recap [customer]="corporate" [showBannerBenefits]="true" />
    <loyalty-rewards-recap [customer]="corporate" />
  `,
})
export class GalleryLoyalty {
  protected readonly layouts = LoyaltyHeaderLayout;
  protected readonly premium = createMember(LoyaltyLevel.Premium, {
    AvailableLoyaltyPoints: 3480,
    QualifyingPoints: 1240,
  });
  protected readonly vip = createMember(LoyaltyLevel.VipBlack, {
    AvailableLoyaltyPoints: 48_200,
    AmexCardHolder: true,
  });
  protected readonly base = createMember(LoyaltyLevel.Base, { AvailableLoyaltyPoints: 90 });
  protected readonly corporate = createMember(LoyaltyLevel.CorporatePrivilege, {
    AvailableLoyaltyPoints: 12_345,
    QualifyingPoints: 5000,
  });
  protected readonly invited = new Agent({
    ...this.premium,
    AvailablePromotions: [
      {
        PromotionId: '1',
        PromotionType: PromotionType.Promocode,
        DisplayedTextIta: '<b>20%</b> di sconto sul prossimo viaggio a Napoli, fino al 30 giugno.',
        DisplayedTextEng: '<b>20%</b> off your next journey to Napoli, until 30 June.',
      },
    ],
  });

  constructor() {
    const cache = inject(CacheSvc);
    cache.set(CacheKey.LoyaltyBenefits, benefits);
    const description = 'Double points on every journey to the sea, until 31 August.';
    cache.set(CacheKey.LoyaltyCommunication, {
      pages: [{ description, note: 'PROMOZIONE', deeplink_type: 'home' }],
    });
  }
}
