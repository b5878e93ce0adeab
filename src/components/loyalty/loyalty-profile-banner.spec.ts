/*
 * Drives the loyalty banner with customers written into AuthSvc and compares the words it renders.
 * One fixture lives through the whole test, so each step starts from what the step before left on
 * screen, and the logout check relies on that.
 */
import { TestBed } from '@angular/core/testing';
import { TranslateService } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import type { LoyaltyInfo } from '~/models/customer/agent';
import { Agent } from '~/models/customer/agent';
import { AuthSvc } from '~/services/customer/auth-svc';
import { provideTranslations } from '~/services/ui/translations';
import { LoyaltyProfileBannerComponent } from './loyalty-profile-banner';

describe('LoyaltyProfileBannerComponent', () => {
  it('shows level and points, and keeps them after a logout', async () => {
    TestBed.configureTestingModule({ providers: [provideTranslations()] });
    await firstValueFrom(TestBed.inject(TranslateService).use('en'));
    const banner = TestBed.createComponent(LoyaltyProfileBannerComponent);
    const auth = TestBed.inject(AuthSvc);
    await auth.setupStorage();
    const textAfter = async (customer: Agent | null) => {
      // The banner has no input, so a customer can reach it only through the service; whenStable
      // then waits until the DOM has caught up.
      await auth.setStorage({ Agent: customer }, false);
      await banner.whenStable();
      return (banner.nativeElement as HTMLElement).textContent.replace(/\s+/g, ' ').trim();
    };
    const member = (LoyaltyLevel: string, AvailableLoyaltyPoints: number) =>
      new Agent({ LoyaltyInfo: { LoyaltyLevel, AvailableLoyaltyPoints } as LoyaltyInfo });

    const shown = 'Level Privilege Plus Tirvo Star Points 1.250';
    expect(await textAfter(member('Platinum', 1250))).toBe(shown);
    expect((banner.nativeElement as HTMLElement).querySelector('.main-wrapper.platinum-program')).not.toBeNull();
    // Neither null nor an Agent without LoyaltyInfo brings new data, so the text for 1250 points
    // stands.
    expect([await textAfter(null), await textAfter(new Agent())]).toEqual([shown, shown]);
    // New data does replace the kept value, even with 0 points, and Base has no level label.
    expect(await textAfter(member('Base', 0))).toBe('Tirvo Star Points 0');
  });
});
