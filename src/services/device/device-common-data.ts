import { Injectable, inject } from '@angular/core';
import { AppGlobals } from '~/config/app-globals';
import { DeviceInfo } from './device-info';
import { SettingsSvc } from '~/services/device/storage/settings-svc';

interface DeviceFields {
  ApplicationId: string;
  DeviceId: string;
  Ip: string;
}

/** What the back end wants to know of the device that pays. */
@Injectable({ providedIn: 'root' })
export class DeviceCommonData {
  private readonly device = inject(DeviceInfo);
  private readonly settings = inject(SettingsSvc);

  /** Of the further records, a later one wins over an earlier one and over the device's own fields. */
  getCommonData<Extra extends object>(extras: readonly Extra[] = []): DeviceFields & Extra {
    const fields: DeviceFields = {
      ApplicationId: AppGlobals.APP_IDFV,
      DeviceId: this.deviceId,
      Ip: AppGlobals.HTTP.IP_ADDRESS.ip,
    };
    return Object.assign(fields, ...extras) as DeviceFields & Extra;
  }

  private get deviceId(): string {
    const os = this.settings.currentData?.os ?? '';
    const serial = this.device.serial.toLowerCase();
    return os === 'ios' || serial === '' || serial === 'unknown' ? os.toUpperCase() : serial;
  }
}
