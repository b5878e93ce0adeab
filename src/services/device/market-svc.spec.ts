/*
 * Opens the store listing with no app named, so that MarketSvc falls back on the app's own id, and
 * checks what then reaches NativePlugins on three kinds of phone.
 */
import { TestBed } from '@angular/core/testing';
import { AppGlobals } from '~/config/app-globals';
import { DeviceInfo } from './device-info';
import { MarketSvc } from './market-svc';
import { NativePlugins } from './native-plugins';
import { PlatformInfo } from './platform-info';

it.each([
  ['an iPhone', false, 'Apple', `id${AppGlobals.APP_STORE_ID_IOS}`],
  ['an Android phone', true, 'Pixelworks', AppGlobals.APP_STORE_PACKAGE_ANDROID],
  ['a phone with a store of its own', true, 'HUAWEI Technologies', AppGlobals.APP_STORE_ID_HUAWEI],
])('MarketSvc opens the page that the store of %s knows', async (_, isAndroid, manufacturer, appId) => {
  const call = vi.fn().mockResolvedValue(undefined);
  TestBed.configureTestingModule({
    providers: [
      { provide: PlatformInfo, useValue: { isAndroid } },
      { provide: NativePlugins, useValue: { call } },
    ],
  });
  // MarketSvc asks for isHuawei, yet only the manufacturer is given here, on the real DeviceInfo.
  // The id is chosen inside open, so this has to come first.
  Object.assign(TestBed.inject(DeviceInfo), { manufacturer });
  await TestBed.inject(MarketSvc).open();
  expect(call).toHaveBeenLastCalledWith('NativeMarket', 'openStoreListing', { appId });
});
