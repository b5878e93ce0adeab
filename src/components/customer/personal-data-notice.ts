/*
 * Shows a button with an icon and a translated text, and opens the privacy policy for passengers
 * in a browser tab when it is tapped. The text may hold markup, so it goes through safeHtml.
 */
import { Component, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { TvIcon } from '~/components/ui/tv-icon';
import { AppGlobals } from '~/config/app-globals';
import { SafeHtmlPipe } from '~/pipes/ui/safe-html';
import { SettingsSvc } from '~/services/device/storage/settings-svc';
import { IabSvc } from '~/services/ui/iab-svc';

/** The way to the notice on what happens with the data of passengers, under the forms that ask for them. */
@Component({
  selector: 'personal-data-notice',
  imports: [SafeHtmlPipe, TranslatePipe, TvIcon],
  template: `
    <button type="button" (click)="openPrivacyPolicyUrl()">
      <tv-icon name="info" />
      <span [innerHTML]="'BOOKING.PASSENGERS.PERSONAL_DATA' | translate | safeHtml"></span>
    </button>
  `,
  styles: `
    button {
      appearance: none;
      display: flex;
      gap: var(--tv-2);
      min-block-size: var(--tv-target);
      margin: var(--tv-2) var(--tv-4);
      padding: var(--tv-2) 0;
      border: 0;
      background: none;
      color: var(--tv-muted);
      font: var(--tv-text-small);
      text-align: start;
      cursor: pointer;
    }
  `,
})
export class PersonalDataNotice {
  private readonly settings = inject(SettingsSvc);
  private readonly iabSvc = inject(IabSvc);

  /**
   * The language is read at the tap, so the page fits a language changed since the button was
   * drawn. The lookup has no fallback: a new language needs its own entry in
   * PASSENGERS_PRIVACY_POLICY.
   */
  openPrivacyPolicyUrl(): void {
    this.iabSvc.createBrowserTab(AppGlobals.URL.PASSENGERS_PRIVACY_POLICY[this.settings.language()]);
  }
}
