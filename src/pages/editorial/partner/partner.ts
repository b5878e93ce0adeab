/*
 * Reads the partners' offers, keeps the part meant for the reader in a signal and reacts to taps
 * on them. A tap on an offer's action goes to ctaRule together with the item, and a request for
 * more opens a window with the note.
 */
import { Component, inject, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import type { Observable } from 'rxjs';
import { tap } from 'rxjs';
import { EditorialFrame } from '~/components/editorial/frame/editorial-frame';
import { PartnerOffer } from '~/components/editorial/partner-redirect/partner-offer';
import { ScreenName } from '~/models/analytics/screen-name';
import type { EditorialContent, EditorialPage } from '~/models/api/content-server-messages';
import { EditorialPageName } from '~/models/editorial/editorial-page-name';
import { EditorialScreen } from '~/pages/editorial/editorial-screen';
import { SafeHtmlPipe } from '~/pipes/ui/safe-html';
import { SentenceCasePipe } from '~/pipes/ui/sentence-case';
import { Windows } from '~/services/ui/overlays/windows';

/** What the partners of the loyalty programme offer to its members. */
@Component({
  selector: 'page-partner',
  imports: [EditorialFrame, IonButton, PartnerOffer, SafeHtmlPipe, SentenceCasePipe, TranslatePipe],
  templateUrl: './partner.html',
  styleUrl: './partner.css',
})
export class PartnerPage extends EditorialScreen {
  override readonly pageTitleKey = 'PAGE_TITLE.PARTNER';
  override readonly screenName = ScreenName.EditorialsPartner;

  private readonly windows = inject(Windows);

  readonly editorialData = signal<EditorialPage | undefined>(undefined);

  /** With the number of the customer who taps, where the partner asks for it. */
  onContentCtaClick(item: EditorialContent): void {
    // An item without a type has no action to follow, so the tap does nothing.
    if (item.deeplink_type) this.ctaRule.followForCustomer(item);
  }

  openMoreInfo(note: string): void {
    if (note) void this.windows.open('InfoModalContent', { msg: note }, { cssClass: 'tv-modal-fit info-modal' });
  }

  protected override readContent(): Observable<unknown> {
    // Set before the request, so that the warning of a failed earlier reading goes away at once
    // and not only when an answer comes.
    this.loaderStatus.set('loading');
    return this.readPages(EditorialPageName.PARTNER).pipe(
      tap(([page]) => {
        // When the answer holds no page, the offers read before stay.
        if (page) this.editorialData.set(this.forReader(page));
      }),
    );
  }
}
