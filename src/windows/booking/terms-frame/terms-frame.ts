import { Component, input, output, ViewEncapsulation } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { TvWindowHeader } from '~/components/ui/tv-window-header';
import { SafeHtmlPipe } from '~/pipes/ui/safe-html';
import { SentenceCasePipe } from '~/pipes/ui/sentence-case';

/** A window with terms to accept or decline. An `h1` that stands inside comes before the terms, all else after them. */
@Component({
  selector: 'terms-frame',
  imports: [IonButton, IonContent, IonFooter, IonToolbar, SafeHtmlPipe, SentenceCasePipe, TvWindowHeader],
  template: `
    <tv-window-header [heading]="heading()" (closed)="answered.emit(false)" />
    <ion-content>
      <ng-content select="h1" />
      <div class="terms tv-card tv-outside" role="group" tabindex="0" [innerHTML]="terms() | safeHtml"></div>
      <ng-content />
    </ion-content>
    <ion-footer>
      <ion-toolbar>
        <ion-button expand="block" (click)="answered.emit(true)">{{ acceptLabel() | sentenceCase }}</ion-button>
        <ion-button expand="block" fill="outline" (click)="answered.emit(false)">
          {{ declineLabel() | sentenceCase }}
        </ion-button>
      </ion-toolbar>
    </ion-footer>
  `,
  styleUrl: './terms-frame.css',
  // The terms come as markup.
  encapsulation: ViewEncapsulation.None,
})
export class TermsFrame {
  readonly heading = input('');
  readonly terms = input.required<string>();
  readonly acceptLabel = input.required<string>();
  readonly declineLabel = input.required<string>();
  /** True only for terms that were accepted. */
  readonly answered = output<boolean>();
}
