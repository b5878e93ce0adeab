import { TestBed } from '@angular/core/testing';
import { lastValueFrom } from 'rxjs';
import { provideSimulatedBackEnd } from '~/testing/simulated-back-end';
import { AssetsSvc } from './assets-svc';

it('AssetsSvc gives the lists of address forms in alphabetical order', async () => {
  TestBed.configureTestingModule({ providers: [provideSimulatedBackEnd()] });
  const { provinces, nations, streetTypes } = await lastValueFrom(TestBed.inject(AssetsSvc).getLocationData());
  expect([provinces, nations, streetTypes].map(({ length }) => length)).toEqual([112, 2, 25]);
  expect(provinces.slice(0, 3).map(({ key, label }) => `${key} ${label}`)).toEqual([
    '-1 -',
    '96 AGRIGENTO',
    '5 ALESSANDRIA',
  ]);
});
