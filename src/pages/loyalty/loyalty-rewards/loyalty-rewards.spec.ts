import { TestBed } from '@angular/core/testing';
import { TranslateService } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import type { Agent } from '~/models/customer/agent';
import { AuthSvc } from '~/services/customer/auth-svc';
import { LoyaltyRewardsSvc } from '~/services/loyalty/loyalty-rewards-svc';
import { IabSvc } from '~/services/ui/iab-svc';
import { PAGE_TABLE } from '~/services/ui/navigation/page-table';
import { createMember } from '~/testing/loyalty-fixtures';
import { showPage } from '~/testing/show-page';
import { provideSimulatedBackEnd } from '~/testing/simulated-back-end';
import { provideStoreWithEffects } from '~/testing/store-with-effects';
import { LoyaltyRewardsPage } from './loyalty-rewards';

describe('LoyaltyRewardsPage', () => {
  const createBrowserTab = vi.fn();
  const getTicketRewardsForCustomer = vi.fn();

  beforeEach(async () => {
    createBrowserTab.mockReset();
    TestBed.configureTestingModule({
      providers: [
        provideSimulatedBackEnd(),
        provideStoreWithEffects(),
        { provide: PAGE_TABLE, useValue: [] },
        { provide: IabSvc, useValue: { createBrowserTab } },
      ],
    });
    await firstValueFrom(TestBed.inject(TranslateService).use('en'));
  });

  const open = async (customer: Agent) => {
    const auth = TestBed.inject(AuthSvc);
    vi.spyOn(auth, 'currentInfo', 'get').mockReturnValue({ ...auth.currentInfo, Agent: customer });
    const page = await showPage(LoyaltyRewardsPage);
    const settle = async () => {
      await new Promise((resolve) => setTimeout(resolve));
      TestBed.tick();
    };
    await settle();
    return { ...page, settle };
  };

  it('offers what the points pay for, lists the rest, and keeps the list when it cannot be read again', async () => {
    const rewards = TestBed.inject(LoyaltyRewardsSvc);
    rewards.getTicketRewardsForCustomer = getTicketRewardsForCustomer;
    getTicketRewardsForCustomer.mockResolvedValueOnce(
      [800, 801, NaN].map((points) => ({
        points,
        title: `<b>R${points}</b>`,
        labelCTA: 'Get it',
        deeplink_type: 'EXTERNAL',
        deeplink_params: 'https://www.example.com/r|#|more',
      })),
    );
    const page = await open(createMember('Member', { AvailableLoyaltyPoints: 800 }));
    const isDisabled = () => page.find<HTMLIonButtonElement>('article ion-button').map(({ disabled }) => disabled);
    expect(isDisabled()).toEqual([false, true, true]);
    expect(page.text('.price')).toBe('800 pt. 801 pt.');
    page.tap('article ion-button');
    expect(createBrowserTab.mock.calls).toEqual([['https://www.example.com/r']]);

    getTicketRewardsForCustomer.mockRejectedValueOnce(new Error('off'));
    page.leave();
    page.enter();
    await page.settle();
    expect(isDisabled()).toHaveLength(3);
  });

  it('is closed to guests', () => {
    const injector = { get: () => ({ isCustomerLogged: () => false }) };
    expect(LoyaltyRewardsPage.canEnter(undefined, injector as never)).toBe(false);
  });
});
