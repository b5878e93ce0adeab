import { ENV } from './env';

describe('configuration', () => {
  it('lets the production block win key by key and keeps what only the default block has', () => {
    expect(ENV.appRating.ios.retryGapMSec).toBe(10_368_000_000);
    expect(ENV.appRating.android).toEqual({ enabled: true, retryGapMSec: 2_592_000_000 });
    expect(ENV.vyx).toMatchObject({ fareGridID_IT: 570, fareGridID_EN: 571, ancillaryRules: -1 });
    expect(ENV.debugOptions.http).toBe(true);
  });

  it('names every operation by its manager', () => {
    expect(ENV.api.booking.getVYXContent).toBe('BookingManager.svc/GetVYXContent');
    expect(ENV.api.session.clearSession).toBe('SessionManager.svc/ClearSession');
    expect(ENV.api.travel.retrieveTirvoRealTime).toBe('TravelManager.svc/RetrieveTirvoRealTime');
  });
});
