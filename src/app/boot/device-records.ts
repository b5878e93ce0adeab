import { inject, Injectable } from '@angular/core';
import { PushArchiveSvc } from '~/services/analytics/push/push-archive-svc';
import { SearchHistorySvc } from '~/services/booking/search/search-history-svc';
import { AuthSvc } from '~/services/customer/auth-svc';
import { StationSvc } from '~/services/reference/station-svc';
import { VyxConnectionsSvc } from '~/services/reference/content/vyx-connections-svc';
import { VyxFareGridsSvc } from '~/services/reference/content/vyx-fare-grids-svc';

/** What earlier launches have left on the device. */
@Injectable({ providedIn: 'root' })
export class DeviceRecords {
  private readonly owners = [
    inject(AuthSvc),
    inject(StationSvc),
    inject(VyxFareGridsSvc),
    inject(VyxConnectionsSvc),
    inject(SearchHistorySvc),
    inject(PushArchiveSvc),
  ];

  async load(): Promise<void> {
    await Promise.all(this.owners.map((owner): Promise<unknown> => owner.setupStorage()));
  }
}
