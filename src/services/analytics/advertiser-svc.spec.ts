import { TestBed } from '@angular/core/testing';
import { NativePlugins } from '~/services/device/native-plugins';
import { AdvertiserSvc } from './advertiser-svc';

it.each([
  ['Authorized', 'ad-1'],
  ['Denied', ''],
])('knows the advertising identifier when the traveller says "%s"', async (value, known) => {
  const answers: Record<string, object> = { requestTracking: { value }, getAdvertisingId: { id: 'ad-1' } };
  const call = vi.fn((_plugin: string, method: string) => Promise.resolve(answers[method]));
  const native = { has: () => Promise.resolve(true), call };
  TestBed.configureTestingModule({ providers: [{ provide: NativePlugins, useValue: native }] });
  const advertiserSvc = TestBed.inject(AdvertiserSvc);
  await advertiserSvc.initOnPlatformReady();
  expect(advertiserSvc.IDFA).toBe(known);
  call.mockClear();
  expect(await advertiserSvc.getAdvID()).toBe(known);
  expect(call).toHaveBeenCalledTimes(known ? 0 : 1);
});
