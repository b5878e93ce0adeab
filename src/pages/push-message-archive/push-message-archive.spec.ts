import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideIonic } from '~/app/provide-ionic';
import type { PushArchiveItem } from '~/models/analytics/push-message';
import { PushArchiveSvc } from '~/services/analytics/push/push-archive-svc';
import { SettingsSvc } from '~/services/device/storage/settings-svc';
import { PageStack } from '~/services/ui/navigation/page-stack';
import { RootNavigation } from '~/services/ui/navigation/root-navigation';
import { Windows } from '~/services/ui/overlays/windows';
import { provideTranslations } from '~/services/ui/translations';
import { provideSimulatedBackEnd } from '~/testing/simulated-back-end';
import { showPage } from '~/testing/show-page';
import { PushMessageArchivePage } from './push-message-archive';

const item = { key: 'a', updateTime: 0, data: { Notification: { msg_detail_title: 'News' } } } as PushArchiveItem;

describe('PushMessageArchivePage', () => {
  const getArchive = vi.fn();
  const push = vi.fn();

  async function show(archive: () => Promise<PushArchiveItem[]>, operative: boolean, commercial: boolean) {
    getArchive.mockImplementation(archive);
    TestBed.configureTestingModule({
      providers: [
        provideIonic({}),
        provideSimulatedBackEnd(),
        provideTranslations(),
        { provide: PushArchiveSvc, useValue: { getArchive } },
        { provide: SettingsSvc, useValue: { current: signal({ push_flags: { operative, commercial } }) } },
        { provide: PageStack, useValue: { push } },
        { provide: RootNavigation, useValue: {} },
        { provide: Windows, useValue: {} },
      ],
    });
    const page = await showPage(PushMessageArchivePage);
    await new Promise((resolve) => setTimeout(resolve));
    TestBed.tick();
    return ['ul', 'tv-message', 'ol', 'tv-cta'].filter((part) => page.find(part).length > 0);
  }

  it.each([
    ['messages, whatever is switched off', () => Promise.resolve([item]), false, false, ['ul']],
    ['that there are none', () => Promise.resolve([]), true, true, ['tv-message']],
    ['how to let them come', () => Promise.resolve([]), true, false, ['tv-message', 'ol', 'tv-cta']],
    ['neither when it cannot be read', () => Promise.reject(new Error('broken')), false, false, []],
  ])('shows %s', async (_, archive, operative, commercial, parts) => {
    expect(await show(archive, operative, commercial)).toEqual(parts);
  });
});
