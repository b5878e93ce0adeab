import type { OnDestroy, OnInit } from '@angular/core';
import { Component, inject, input, linkedSignal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { TranslatePipe } from '@ngx-translate/core';
import { FareLockUnitPipe } from '~/components/booking/fare-lock-notice/fare-lock-unit';
import { TvWindowHeader } from '~/components/ui/tv-window-header';
import { Currency } from '~/models/common/currency';
import type { FareLockChoice, FareLockInfo } from '~/models/booking/fares/fare-lock-info-reducer';
import { AmountPipe } from '~/pipes/ui/amount';
import { CurrencySymbolPipe } from '~/pipes/ui/currency-symbol';
import { SafeHtmlPipe } from '~/pipes/ui/safe-html';
import { SentenceCasePipe } from '~/pipes/ui/sentence-case';
import { TaskRunner } from '~/models/common/task-runner';
import { OpenWindow } from '~/services/ui/overlays/open-window';

declare module '~/services/ui/navigation/page-table' {
  interface PageParams {
    FareLockOffersContent: { readonly info: FareLockInfo };
  }
  interface WindowResults {
    FareLockOffersContent: FareLockChoice | null;
  }
}

/**
 * Offers to hold the price of the chosen fares for a while. Closes with the accepted offer or null, by itself too when
 * the traveller shows no interest.
 */
@Component({
  selector: 'fare-lock-offers',
  imports: [
    AmountPipe,
    CurrencySymbolPipe,
    FareLockUnitPipe,
    IonButton,
    IonContent,
    IonFooter,
    IonToolbar,
    SafeHtmlPipe,
    SentenceCasePipe,
    TranslatePipe,
    TvWindowHeader,
  ],
  templateUrl: './fare-lock-offers.html',
  styleUrl: './fare-lock-offers.css',
})
export class FareLockOffersContent implements OnInit, OnDestroy {
  readonly params = input.required<{ readonly info: FareLockInfo }>();

  protected readonly fareLockIDSelected = linkedSignal(() => this.params().info.choices.at(0)?.fareLockID);
  protected readonly euro = Currency.Euro;

  private readonly window = inject<OpenWindow<FareLockChoice | null>>(OpenWindow);
  private runner?: TaskRunner;

  ngOnInit(): void {
    const intervalMSec = this.params().info.durationTimeoutMSec;
    this.runner = new TaskRunner(() => this.dismiss(false), { intervalMSec }, 'fareLockTimeoutTask');
    this.runner.start();
  }

  ngOnDestroy(): void {
    this.runner?.dispose();
  }

  /** Also a tap on the choice that is marked already shows interest. */
  protected onChoiceSelect(fareLockID: number): void {
    this.runner?.dispose();
    this.fareLockIDSelected.set(fareLockID);
  }

  protected dismiss(accept: boolean): void {
    this.runner?.dispose();
    const choice = this.params().info.choices.find(({ fareLockID }) => fareLockID === this.fareLockIDSelected());
    void this.window.close(accept && choice ? choice : null);
  }
}
