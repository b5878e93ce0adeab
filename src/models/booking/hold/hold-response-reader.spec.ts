import type { Journey } from '~/models/api/booking-records';
import { createBooking, createJourney } from '~/testing/booking-fixtures';
import { HoldResponseReader } from './hold-response-reader';

const option = (Percentage: number) => ({ Selected: true, Percentage, Amount: 2, UntilMin: 60 });
const journeyWith = (percentage?: number): Journey => ({
  ...createJourney('J', ['RMT', 'MC_']),
  ...(percentage && { AncillaryService: { ErasabilityOption: option(percentage) } }),
});
const read = (...journeys: Journey[]) => new HoldResponseReader({ Booking: createBooking(journeys) });

describe('HoldResponseReader', () => {
  it.each([
    ['both ways', [80, 50], { outbound: [{ data: option(80) }], inbound: [{ data: option(50) }] }],
    ['the way there', [80, undefined], { outbound: [{ data: option(80) }] }],
    ['only the way back', [undefined, 50], null],
  ])('finds the refund option for %s', (_, percentages, found) =>
    expect(read(...percentages.map(journeyWith)).getAncillaryRefundOption()).toEqual(found),
  );

  it('tells who may join the loyalty programme', () => {
    const Booking = createBooking([], {
      ExtraInfo: { TirvoStarRegistrationRules: { PowerOn: true, PaxNumber: 0, InvitationCode: null } },
    });
    const rules = { powerOn: true, paxNumber: 99999, invitationCode: '' };
    expect(new HoldResponseReader({ Booking }).parseExtraInfo()).toEqual({ tirvoStarRegistrationRules: rules });
  });

  it.each([[null], [{}], [{ Booking: createBooking([], { Journeys: null }) }]])('reads nothing from %j', (answer) => {
    const reader = new HoldResponseReader(answer);
    expect([reader.getAncillaryRefundOption(), reader.parseLoyaltyBenefitData()]).toEqual([null, null]);
    expect([reader.parseBenefitStatus(), reader.parseExtraInfo(), reader.isSnakeMode()]).toEqual([0, {}, false]);
  });
});
