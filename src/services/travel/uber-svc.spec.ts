import { TestBed } from '@angular/core/testing';
import { INSTALLATION } from '~/config/installation';
import type { Station } from '~/models/reference/station';
import { RideRequestMode, RideSide } from '~/models/travel/ride';
import type { RideJourney } from '~/models/travel/ride';
import { ApiBase } from '~/services/api/api-base';
import { VyxWebPortalsCfgSvc } from '~/services/reference/content/vyx-web-portals-cfg-svc';
import { IabSvc } from '~/services/ui/iab-svc';
import { createStation } from '~/testing/booking-fixtures';
import { describeInEveryZone } from '~/testing/device-zone';
import { UberSvc } from './uber-svc';

const milan: Station = { ...createStation('MC_'), name: 'Milano Centrale', lat: 45.48, long: 9.2 };
const rome: Station = { ...createStation('RMT'), name: 'Roma Termini', lat: 41.9, long: 12.5 };
const { DropOff, Pickup } = RideSide;
const { OnDemand, Reserved } = RideRequestMode;

describeInEveryZone('UberSvc', () => {
  const createBrowser = vi.fn<(url: string) => void>();
  let uberSvc: UberSvc;
  let journey: RideJourney;

  /** The time on Italy's clocks, which are an hour ahead of UTC then. */
  const setTime = (time: string) => void vi.setSystemTime(new Date(`${time}+01:00`));

  beforeEach(() => {
    vi.useFakeTimers({ toFake: ['Date'] });
    createBrowser.mockReset();
    const [depTime, arrTime] = [new Date(2025, 2, 14, 10, 30), new Date(2025, 2, 14, 13, 40)];
    journey = { dep: milan, arr: rome, depTime, arrTime };
    const settings: Partial<VyxWebPortalsCfgSvc> = {
      uberExperienceModeThreshold: 2,
      uberTimeOffset: { dropOffOffset: 15, pickupOffset: 20 },
      stationAvailableForUber: (codes) => [rome, milan].filter(({ code }) => codes.includes(code)),
    };
    TestBed.configureTestingModule({
      providers: [
        { provide: VyxWebPortalsCfgSvc, useValue: settings },
        { provide: IabSvc, useValue: { createBrowser } },
      ],
    });
    uberSvc = TestBed.inject(UberSvc);
  });
  afterEach(() => {
    vi.useRealTimers();
    vi.restoreAllMocks();
  });

  const queryOf = (station: Station, side: RideSide): string => {
    uberSvc.launchUber({ station, side, label: '' }, { ...journey, arr: station }, 'success');
    const [address] = createBrowser.mock.lastCall!;
    expect(address.startsWith(INSTALLATION.taxiSite)).toBe(true);
    return address.slice(address.indexOf('?') + 1);
  };

  it('opens the addresses that the partner reads', () => {
    setTime('2025-03-14T08:00:00');
    expect(queryOf(milan, DropOff)).toBe(
      'drop%5B0%5D=%7B%22addressLine1%22%3A%22Milano%20Centrale%22%2C%22latitude%22%3A45.48%2C%22longitude%22%3A9.2%7D&dropoff_formatted_time=2025-03-14T10%3A15%3A00&utm_campaign=bd-tirvo&utm_medium=app-tirvorail&utm_source=success',
    );
    expect(queryOf(milan, Pickup)).toContain('&pickup_formatted_time=2025-03-14T14%3A00%3A00&');

    setTime('2025-03-14T12:00:00');
    expect(queryOf(milan, Pickup)).toBe(
      'client_id=app-tirvorail&pickup=%7B%22latitude%22%3A45.48%2C%20%22longitude%22%3A9.2%2C%20%22addressLine1%22%3A%22Milano%20Centrale%22%7D',
    );
    expect(queryOf(milan, DropOff)).toMatch(/^client_id=app-tirvorail&drop\[0\]=%7B/);

    vi.spyOn(ApiBase, 'IsTirvoCtx').mockReturnValue(false);
    expect(queryOf(milan, DropOff)).toMatch(/^client_id=app-tirvozolvena&/);
  });

  it.each(['08:00', '12:00'])('lets no name of a station change the address, at %s', (time) => {
    setTime(`2025-03-14T${time}:00`);
    const name = 'A&B=C? "D" \\ {time} $& [È]';
    const params = new URLSearchParams(queryOf({ ...milan, name }, Pickup));
    expect(JSON.parse(params.get('pickup')!)).toEqual({ latitude: 45.48, longitude: 9.2, addressLine1: name });
    expect([...params.keys()]).toHaveLength(time === '08:00' ? 5 : 2);
  });

  it.each([
    ['2025-03-14T08:29:00', [DropOff, Pickup], Reserved],
    ['2025-03-14T08:30:00', [DropOff, Pickup], OnDemand],
    ['2025-03-14T23:59:00', [DropOff, Pickup], OnDemand],
    ['2025-03-15T00:00:00', [], OnDemand],
  ])('offers at %s the rides %j', (time, sides, mode) => {
    setTime(time);
    const { isPresentable, stations } = uberSvc.applyPresentationRule(journey);
    expect(isPresentable).toBe(sides.length > 0);
    expect(uberSvc.parseSelectorOptions(journey, stations).map(({ side }) => side)).toEqual(sides);
    expect(uberSvc.getRideRequestMode(DropOff, journey)).toBe(mode);
  });

  it('offers the ride from the train alone after a night on it, and where only its end is served', () => {
    setTime('2025-03-15T07:00:00');
    const night = { ...journey, arrTime: new Date(2025, 2, 15, 6) };
    expect(uberSvc.parseSelectorOptions(night, [rome, milan]).map(({ label }) => label)).toEqual([
      'PARTNERS.Uber.pickup',
    ]);
    setTime('2025-03-14T07:00:00');
    expect(uberSvc.applyPresentationRule({ ...journey, dep: createStation('XXX') }).stations).toEqual([rome]);
    const unserved = { ...journey, dep: createStation('XXX'), arr: createStation('YYY') };
    expect(uberSvc.applyPresentationRule(unserved)).toEqual({ isPresentable: false, stations: [] });
  });
});
