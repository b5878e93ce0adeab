import { TestBed } from '@angular/core/testing';
import type { ProductAsset } from '~/models/api/product-messages';
import { Currency } from '~/models/common/currency';
import { DateHelper } from '~/models/common/date-helper';
import { ProductAttributeName } from '~/models/shop/product';
import { VyxFareGridsSvc } from '~/services/reference/content/vyx-fare-grids-svc';
import { StationsStorage } from '~/services/reference/stations-storage';
import { atItalyTime, createJourney, createStation } from '~/testing/booking-fixtures';
import { describeInEveryZone } from '~/testing/device-zone';
import { createFareGrid } from '~/testing/train-fixtures';
import { CarnetReducers } from './carnet-reducers';

const ATTRIBUTES: Partial<Record<ProductAttributeName, string>> = {
  [ProductAttributeName.CityDeparture]: 'ROMA',
  [ProductAttributeName.CityDestination]: 'Milano',
  [ProductAttributeName.FareBasis]: 'CRN',
  [ProductAttributeName.FareType]: 'CR',
  [ProductAttributeName.ProductClass]: 's',
  [ProductAttributeName.ValidityDaySat]: 'TRUE',
  [ProductAttributeName.ValidityDaySun]: 'False',
};

function createAsset(changes: Partial<ProductAsset> = {}, attributes = ATTRIBUTES): ProductAsset {
  return {
    AssetID: 'A1',
    Status: 0,
    ProductReference: 'P1',
    ProductName: 'Ten trips',
    Price: 300,
    // a Monday, and the Sunday after the next
    StartValidityDate: atItalyTime('2026-06-01 00:00'),
    EndValidityDate: atItalyTime('2026-06-14 23:59'),
    ProductAttributes: Object.entries(attributes).map(([Name, Value]) => ({ Name: Name.toLowerCase(), Value })),
    CustomerHolderID: 'C7',
    CustomerHolderName: 'Anna',
    CustomerHolderSurname: 'Rossi',
    EmailHolderID: 'anna@example.com',
    ...changes,
  };
}

describeInEveryZone('CarnetReducers', () => {
  let reducers: CarnetReducers;

  beforeEach(async () => {
    TestBed.configureTestingModule({ providers: [{ provide: VyxFareGridsSvc, useValue: createFareGrid() }] });
    const stations = TestBed.inject(StationsStorage);
    await stations.load();
    const city = ['Roma RMT', 'Milano MC_'].map((words) => words.split(' '));
    const station = city.map(([, code]) => createStation(code));
    const CarnetInfo = { city: city.map(([cityName, stationCode]) => ({ cityName, stationCode })) };
    await stations.merge({ stations: { XmlStationInfo: { station }, CarnetInfo } as never });
    reducers = TestBed.inject(CarnetReducers);
  });

  it('reads a pack of trips, with the days on which it may be used', () => {
    const BlackDays = [{ StartDate: atItalyTime('2026-06-05 00:00'), EndDate: atItalyTime('2026-06-06 00:00') }];
    const carnet = reducers.createCarnet(createAsset({ BlackDays, Status: '0' }));
    expect(carnet).toMatchObject({
      customerHolder: { id: 'C7', name: 'Anna', surname: 'Rossi', email: 'anna@example.com' },
      isBusiness: false,
      isActive: true,
      dep: { code: 'RMT', name: 'Roma' },
      arr: { code: 'MC_' },
      product: { name: 'Kelvra' },
      dowAvailability: 'Sab',
      couponsAvailable: 0,
      bookings: [],
    });
    const days = carnet!.validDates.map((day) => DateHelper.DateToFormat(day, 'D')).join(' ');
    expect(days).toBe('1 2 3 4 8 9 10 11 12 13');
  });

  it('names the business that holds a pack', () => {
    const carnet = reducers.createCarnet(createAsset({ PartnerHolderID: 'P9', PartnerHolderName: 'Acme' }));
    expect(carnet?.isBusiness).toBe(true);
    expect(carnet?.customerHolder).toEqual({ id: 'P9', name: 'Acme', surname: 'Acme', email: 'anna@example.com' });
  });

  it.each([
    ['a city', { [ProductAttributeName.CityDestination]: 'Atlantide' }],
    ['a fare', { [ProductAttributeName.FareBasis]: 'UNKNOWN' }],
    ['a kind of fare', { [ProductAttributeName.FareType]: '' }],
  ])('leaves out a pack with %s that nobody knows', (_, attributes) => {
    expect(reducers.createCarnet(createAsset({}, { ...ATTRIBUTES, ...attributes }))).toBeNull();
  });

  it('lists packs by what is left of them, and none without an answer', () => {
    const broken = { ...createAsset(), ProductAttributes: undefined } as never;
    const classless = createAsset(
      { AssetID: 'classless' },
      { ...ATTRIBUTES, [ProductAttributeName.ProductClass]: '?' },
    );
    const Assets = [
      createAsset({ AssetID: 'three', AvailableCoupons: 3 }),
      broken,
      classless,
      createAsset({ AssetID: 'over', Status: 1 }),
      createAsset({ AssetID: 'one', AvailableCoupons: 1 }),
    ];
    const { active, inactive } = reducers.reduceCarnetList({ Assets });
    expect([active, inactive].map((list) => list.map(({ carnetId }) => carnetId))).toEqual([
      ['one', 'three'],
      ['over'],
    ]);
    expect(reducers.reduceCarnetList({})).toEqual({ active: [], inactive: [] });
  });

  it('lists the trips that a pack has paid, and leaves out what cannot be read', () => {
    const trip = {
      ...createJourney('J1', ['RMT', 'MC_']),
      RecordLocator: 'TRIP22',
      CreatedDate: atItalyTime('2026-05-20 10:00'),
      BookingContact: { FirstName: 'Anna', LastName: 'Rossi' },
    };
    const Booking = [trip, { ...trip, BookingContact: null }, { ...trip, Segments: undefined as never }];
    const carnet = reducers.createCarnet(createAsset({ Booking }));
    expect(carnet?.bookings).toHaveLength(1);
    expect(carnet?.bookings[0]).toMatchObject({
      pnr: 'TRIP22',
      name: 'Anna',
      currency: Currency.Carnet,
      asset: { carnetId: 'A1' },
      journeyOut: { key: 'J1', amountTotal: 0 },
      journeyPaxs: { adult: 1, passengers: [{ surname: 'Rossi' }] },
    });
  });
});
