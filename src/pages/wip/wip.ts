import { Component, inject } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { TranslatePipe } from '@ngx-translate/core';
import { TvCta } from '~/components/ui/tv-cta';
import { TvMenuButton } from '~/components/ui/tv-menu-button';
import { TvMessage } from '~/components/ui/tv-message';
import { TvPageHeader } from '~/components/ui/tv-page-header';
import { SentenceCasePipe } from '~/pipes/ui/sentence-case';
import { NavigationHelper } from '~/services/ui/navigation/navigation-helper';
import { OpenWindow } from '~/services/ui/overlays/open-window';

/** For a page or window that is still to be built: its row in the page table loads this one until then. */
@Component({
  selector: 'page-wip',
  imports: [IonContent, TvMenuButton, SentenceCasePipe, TranslatePipe, TvCta, TvMessage, TvPageHeader],
  template: `
    <tv-page-header [heading]="'WIP.TITLE' | translate">
      @if (!window) {
        <tv-menu-button end />
      }
    </tv-page-header>
    <ion-content>
      <tv-message [heading]="'WIP.HEADING' | translate" [text]="'WIP.TEXT' | translate | sentenceCase" />
    </ion-content>
    <tv-cta [label]="(window ? 'DIALOG.CLOSE' : 'HEADER.HOME') | translate" (action)="leave()" />
  `,
})
export class WipPage {
  private readonly navigationHelper = inject(NavigationHelper);
  protected readonly window = inject(OpenWindow, { optional: true });

  protected leave(): void {
    if (this.window) void this.window.close();
    else void this.navigationHelper.resetToHomePage({}, { animated: true, direction: 'back' });
  }
}
