/*
 * Puts a header, a full-screen loader, a skeleton and the page's own content into one layout. The
 * page hands in its status and whether it is empty, and two computed values turn these into what
 * stands in for the content. While reading, the skeleton does the waiting and the loader is kept
 * out of it; afterwards the loader carries the warning.
 */
import { Component, computed, input } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { TranslatePipe } from '@ngx-translate/core';
import { LoginNotifierComponent } from '~/components/customer/login-notifier';
import { FullScreenLoaderComponent, FullScreenLoaderContext } from '~/components/ui/full-screen-loader';
import { MessageNotifierComponent } from '~/components/ui/message-notifier';
import { TvMenuButton } from '~/components/ui/tv-menu-button';
import { TvPageHeader } from '~/components/ui/tv-page-header';
import { TvSkeleton } from '~/components/ui/tv-skeleton';

/** What the pages with the operator's content have in common: the header, and what stands in for content that is missing. */
@Component({
  selector: 'editorial-frame',
  imports: [
    FullScreenLoaderComponent,
    IonContent,
    LoginNotifierComponent,
    MessageNotifierComponent,
    TranslatePipe,
    TvMenuButton,
    TvPageHeader,
    TvSkeleton,
  ],
  template: `
    <tv-page-header [heading]="heading()">
      <tv-menu-button start />
      @if (hasBell()) {
        <message-notifier end />
      }
      <login-notifier end [redirectLocked]="false" />
    </tv-page-header>

    <ion-content>
      <full-screen-loader
        slot="fixed"
        [config]="{ showBrandOnWarning: true }"
        [status]="isReading() ? 'completed' : isGone() ? 'failed' : status()"
        [context]="loaderContext"
      >
        <p
          warning-message
          [innerHTML]="
            (isGone() ? 'EDITORIALS.CONTENT_GONE' : 'EDITORIALS.CONTENT_LOADER_FAILED.MESSAGE')
              | translate: { pageName: heading() }
          "
        ></p>
      </full-screen-loader>
      @if (isEmpty() && isReading()) {
        @if (startsWithPicture()) {
          <div class="picture tv-top-picture"></div>
        }
        <tv-skeleton [cards]="true" [rows]="5" [height]="3.5" />
      }
      <ng-content />
    </ion-content>
  `,
  styles: `
    :host {
      display: contents;
    }
    .picture {
      aspect-ratio: 2;
      max-block-size: 45vh;
      background: var(--ion-border-color);
      animation: tv-appear var(--tv-move) 250ms both;
    }
  `,
})
export class EditorialFrame {
  /**
   * Also fills pageName in the warning, so it has to make sense inside a sentence.
   */
  readonly heading = input.required<string>();
  /** "failed" covers the page with what happened and the ways on. */
  readonly status = input<string>();
  /** Nothing to show yet. */
  readonly isEmpty = input(false);
  /** Holds the place of an `editorial-picture` until then. */
  readonly startsWithPicture = input(false);
  readonly hasBell = input(true);

  /**
   * No status counts as reading, like "loading". The loader is then told "completed", and an empty
   * page gets the skeleton. "completed" on an empty page becomes "failed" for the loader, with the
   * text for content that is gone; a real "failed" gets the other text.
   */
  protected readonly isReading = computed(() => !this.status() || this.status() === 'loading');
  /** The operator has taken away what stood here. */
  protected readonly isGone = computed(() => this.status() === 'completed' && this.isEmpty());
  /**
   * A template reaches members of its class but not imports, hence this field.
   */
  protected readonly loaderContext = FullScreenLoaderContext.Editorials;
}
