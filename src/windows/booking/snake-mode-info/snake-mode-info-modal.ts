import { Component, inject, input, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { TranslatePipe } from '@ngx-translate/core';
import { TvCheck } from '~/components/ui/forms/tv-check';
import { TvIcon } from '~/components/ui/tv-icon';
import { TvWindowHeader } from '~/components/ui/tv-window-header';
import { SafeHtmlPipe } from '~/pipes/ui/safe-html';
import { OpenWindow } from '~/services/ui/overlays/open-window';

export interface SnakeModeInfoParams {
  readonly isSnakeMode?: boolean;
}

declare module '~/services/ui/navigation/page-table' {
  interface PageParams {
    SnakeModeInfoModal: SnakeModeInfoParams;
  }
  interface WindowResults {
    SnakeModeInfoModal: boolean;
  }
}

/** No seat is free for the whole journey: the traveller would change seats on the way. Closes with true when that is accepted. */
@Component({
  selector: 'snake-mode-info-modal',
  imports: [IonButton, IonContent, IonFooter, IonToolbar, SafeHtmlPipe, TranslatePipe, TvCheck, TvIcon, TvWindowHeader],
  template: `
    <tv-window-header (closed)="dismiss()" />
    <ion-content>
      <div class="sign"><tv-icon name="armchair-cambioposto" /></div>
      <h1 class="tv-title">{{ 'BOOKING.SNAKE.Modal.title' | translate }}</h1>
      <p [innerHTML]="'BOOKING.SNAKE.Modal.solutionCtx' | translate | safeHtml"></p>
      <div class="tv-card">
        <tv-check>
          <input type="checkbox" [checked]="isAccepted()" (change)="isAccepted.set(!isAccepted())" />
          {{ 'BOOKING.SNAKE.Modal.accept' | translate }}
        </tv-check>
      </div>
    </ion-content>
    <ion-footer>
      <ion-toolbar>
        <ion-button expand="block" [disabled]="!isAccepted()" (click)="dismiss(true)">
          {{ 'BOOKING.SNAKE.Modal.confirm' | translate }}
        </ion-button>
        <ion-button expand="block" fill="outline" (click)="dismiss()">
          {{ 'BOOKING.SNAKE.Modal.refuse' | translate }}
        </ion-button>
      </ion-toolbar>
    </ion-footer>
  `,
  styles: `
    .sign {
      display: grid;
      place-items: center;
      inline-size: 4rem;
      block-size: 4rem;
      margin: 0 auto var(--tv-4);
      border-radius: var(--tv-radius-full);
      background: var(--tv-selected);
      color: var(--ion-color-primary);
      font-size: 2rem;
    }
    h1 {
      margin-inline: var(--tv-4);
      text-align: center;
    }
    p {
      margin: var(--tv-4);
      font: var(--tv-text-body);
    }
  `,
})
export class SnakeModeInfoModal {
  /** Whatever they are, the window says the same. */
  readonly params = input<SnakeModeInfoParams>({});

  protected readonly isAccepted = signal(false);

  private readonly window = inject<OpenWindow<boolean>>(OpenWindow);

  protected dismiss(isAccepted = false): void {
    void this.window.close(isAccepted);
  }
}
