import { TestBed } from '@angular/core/testing';
import { firstValueFrom, of } from 'rxjs';
import { ErrorApi } from '~/models/api/error-api';
import { CarnetFlow } from './carnet-flow';
import { ProductSvc } from './product-svc';

it('shares an answer for a while, but never a failure', async () => {
  const answers = [new ErrorApi({ code: 7 }), { Assets: [] }, new ErrorApi({ code: 8 })];
  vi.spyOn(TestBed.inject(ProductSvc), 'retrieveProductAssetsRealTime').mockImplementation(() => of(answers.shift()!));
  const load = () => firstValueFrom(TestBed.inject(CarnetFlow).loadByRemote_active(true, { maxAge: 15_000 }));
  expect(await load()).toBeInstanceOf(ErrorApi);
  expect([await load(), await load()]).toEqual([[], []]);
});
