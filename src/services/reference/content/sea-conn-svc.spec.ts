import { TestBed } from '@angular/core/testing';
import { lastValueFrom } from 'rxjs';
import { Language } from '~/config/language';
import { StationClass } from '~/models/reference/station';
import { createStation } from '~/testing/booking-fixtures';
import { provideSimulatedBackEnd } from '~/testing/simulated-back-end';
import { SeaConnSvc } from './sea-conn-svc';
import { VyxSeaConnectionsSvc } from './vyx-sea-connections-svc';

describe('SeaConnSvc', () => {
  beforeEach(async () => {
    TestBed.configureTestingModule({ providers: [provideSimulatedBackEnd()] });
    await lastValueFrom(TestBed.inject(VyxSeaConnectionsSvc).sync());
  });

  const train = createStation('RMT');
  const capri = createStation('cpr', StationClass.BOAT);
  const ischia = createStation('ISC', StationClass.BOAT);

  it.each([
    ['from a port', { dep: capri, arr: train }, { place: 'departure', info: { code: 'CPR' } }],
    ['to a port', { dep: train, arr: ischia }, { place: 'arrival', info: { code: 'ISC' } }],
    ['from a port without a boat of ours', { dep: createStation('GIG', StationClass.BOAT), arr: train }, null],
    ['from a bus stop', { dep: createStation('MTR', StationClass.BUS), arr: train }, null],
    ['while no arrival is chosen', { dep: train, arr: null }, null],
  ])('looks for a boat %s', (_, route, expected) => {
    const boat = TestBed.inject(SeaConnSvc).routeWithBoatChecking(route);
    if (expected) expect(boat).toMatchObject(expected);
    else expect(boat).toBeNull();
  });

  it('finds the port of a fee, and its timetable', () => {
    const svc = TestBed.inject(VyxSeaConnectionsSvc);
    const port = svc.getSeaConnectionInfoByFee(['', 'LSMN', 'hisc']);
    expect(port?.code).toBe('ISC');
    expect(svc.getSSRCodes()).toEqual(['HCPR', 'HISC']);
    expect(port && svc.parseTimetableImgUrl(port)).toMatch(/\/servizio-traghetto\/it\/app\/napoli-ischia\.svg$/);
    expect(port && svc.parseTimetableImgUrl(port, Language.EN)).toContain('/en/app/');
  });
});
