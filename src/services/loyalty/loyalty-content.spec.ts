import { TestBed } from '@angular/core/testing';
import { lastValueFrom } from 'rxjs';
import { ErrorApi } from '~/models/api/error-api';
import { LoyaltyLevel } from '~/models/loyalty/loyalty-level';
import { AuthSvc } from '~/services/customer/auth-svc';
import { createMember } from '~/testing/loyalty-fixtures';
import { lastValueInVirtualTime, provideSimulatedBackEnd } from '~/testing/simulated-back-end';
import type { Simulator } from '../../../simulator/simulator';
import { createSimulator } from '../../../simulator/simulator';
import { BonusBenefitsSvc } from './bonus-benefits-svc';
import { LoyaltyBenefitsSvc } from './loyalty-benefits-svc';
import { LoyaltyRewardsSvc } from './loyalty-rewards-svc';

describe('content of the loyalty programme', () => {
  let simulator: Simulator;
  const answer = (body: object) =>
    simulator.faults.add({ at: '/', answer: { status: 200, body: JSON.stringify(body) } });

  beforeEach(() => {
    simulator = createSimulator();
    TestBed.configureTestingModule({ providers: [provideSimulatedBackEnd(simulator)] });
  });

  it.each([
    [LoyaltyLevel.CorporatePrivilege, 'Corporate'],
    [LoyaltyLevel.VipBlack, 'Vip'],
    [LoyaltyLevel.Base, 'Consumer'],
  ])('asks for the page of the level "%s"', async (customerLevel, customerTier) => {
    answer({});
    await lastValueFrom(TestBed.inject(BonusBenefitsSvc).getBonusBenefits(createMember(customerLevel)));
    expect(simulator.log.calls.at(-1)?.query).toEqual({ culture: 'it', customerTier, customerLevel });
  });

  it('gives up on a page that does not come, without failing', async () => {
    simulator.faults.add({ at: '/', answer: 'none' });
    const page = TestBed.inject(BonusBenefitsSvc).getBonusBenefits(createMember('Member'));
    const failure = await lastValueInVirtualTime(page);
    expect(failure).toBeInstanceOf(ErrorApi);
    expect(failure).toMatchObject({ httpName: 'TimeoutError' });
  });

  it('keeps the benefits that can be read', async () => {
    const attributes = [null, { key: 'a', value: {} }, { key: 'b', value: 'c' }];
    answer({
      levels: [null, { code: 'Premium', benefits: [null, { title: 'a', value: 0 }] }],
      extras: [{ attributes }],
    });
    expect(await lastValueFrom(TestBed.inject(LoyaltyBenefitsSvc).sync())).toEqual({
      levels: [{ code: 'Premium', benefits: [{ title: 'a', value: 0 }] }],
      extras: [{ attributes: [{ key: 'b', value: 'c' }] }],
    });
  });

  it('offers each customer the own rewards from one answer', async () => {
    const reward = (additionalText_a: string | null, ...restrictions: string[]) => ({
      additionalText_a,
      restrictions,
      deeplink_params: 'id=[codice-utente]',
    });
    const contents = [reward('1500'), reward('', 'loyalty-premium'), reward('soon'), reward(null), reward('900')];
    answer({ pages: [{ contents }] });
    const auth = { isAnonymousUser: () => false, isCustomerLogged: () => true, currentInfo: {} };
    TestBed.overrideProvider(AuthSvc, { useValue: auth });
    const rewardsSvc = TestBed.inject(LoyaltyRewardsSvc);
    const rewardsOf = async (level: string, CustomerId: string, ...options: [number?, boolean?, boolean?]) => {
      const customer = createMember(level, { AvailableLoyaltyPoints: 1000 }, { CustomerId });
      auth.currentInfo = { Agent: customer };
      const rewards = await rewardsSvc.getTicketRewardsForCustomer(customer, ...options);
      return rewards.map(({ points, deeplink_params }) => `${points} ${deeplink_params}`);
    };
    expect(await rewardsOf('Premium', '1')).toEqual(['0 id=1', '900 id=1']);
    expect(await rewardsOf('Member', '2', -1, true)).toEqual(['1500 id=2', 'NaN id=2', 'NaN id=2', '900 id=2']);
    expect(await rewardsOf('Member', '2', 0, false, true)).toEqual(['0 id=2']);
    expect(simulator.log.calls).toHaveLength(1);
  });
});
