import type { LoyaltyInfo } from '~/models/customer/agent';
import { Agent } from '~/models/customer/agent';

/** A customer of the loyalty programme. */
export const createMember = (
  LoyaltyLevel: string,
  info: Partial<LoyaltyInfo> = {},
  more: ConstructorParameters<typeof Agent>[0] = {},
): Agent =>
  new Agent({
    Name: 'Giulia',
    Surname: 'Bianchi',
    CustomerId: '1000482615',
    LoyaltyLevel,
    LoyaltyInfo: {
      LoyaltyLevel,
      AvailableLoyaltyPoints: 0,
      QualifyingPoints: 0,
      NextTierGapPoints: 0,
      JourneyCompleted: 1,
      ExpirationDate: '',
      AmexCardHolder: false,
      ...info,
    },
    ...more,
  });
