import { Component, computed, inject, input, linkedSignal, output } from '@angular/core';
import { form, FormField, required, validate } from '@angular/forms/signals';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { RoutePnlComponent } from '~/components/booking/route-panel/route-panel';
import { fits } from '~/components/ui/forms/fits';
import { TvCheck } from '~/components/ui/forms/tv-check';
import { TvField } from '~/components/ui/forms/tv-field';
import { TvIcon } from '~/components/ui/tv-icon';
import { TrimInputTextDirective } from '~/directives/ui/trim-input-text';
import type { Route } from '~/models/booking/search/route';
import { FormValidators } from '~/models/common/form-validators';
import { FlowContext } from '~/models/reference/flow-context';
import type { Place } from '~/models/reference/place';
import { isStation } from '~/models/reference/place';
import type { StationFinderParams } from '~/models/reference/station-finder-params';
import { RealTimeRequest, RealTimeSearchType } from '~/models/travel/real-time-request';
import type { ComponentEvent } from '~/models/ui/component-event';
import { NavPages } from '~/models/ui/nav-pages';
import { SentenceCasePipe } from '~/pipes/ui/sentence-case';
import { PageStack } from '~/services/ui/navigation/page-stack';
import { AlertUI } from '~/services/ui/overlays/alert-ui';

/** Asks for a train by its number, or for the trains between two stations. */
@Component({
  selector: 'search-real-time-pnl',
  imports: [
    FormField,
    IonButton,
    RoutePnlComponent,
    SentenceCasePipe,
    TranslatePipe,
    TrimInputTextDirective,
    TvCheck,
    TvField,
    TvIcon,
  ],
  templateUrl: './search-real-time-pnl.html',
  styleUrl: './search-real-time-pnl.css',
})
export class SearchRealTimePnlComponent {
  /** What the traveller came back with from the choice of the stations. */
  readonly start = input<RealTimeRequest>();
  // eslint-disable-next-line @angular-eslint/no-output-native -- no element inside fires a native search event
  readonly search = output<ComponentEvent<RealTimeRequest, SearchRealTimePnlComponent>>();

  private readonly nav = inject(PageStack);
  private readonly alertUI = inject(AlertUI);

  protected readonly types = [
    { value: RealTimeSearchType.TRAIN, label: 'REAL_TIME.TRAIN' },
    { value: RealTimeSearchType.ROUTE, label: 'REAL_TIME.JOURNEY' },
  ];
  protected readonly context = FlowContext.REALTIME;

  private readonly values = linkedSignal(() => ({
    searchType: this.start()?.searchType ?? RealTimeSearchType.TRAIN,
    trainNumber: String(this.start()?.trainNumber ?? ''),
  }));
  protected readonly searchForm = form(this.values, (path) => {
    required(path.trainNumber, { message: 'ERROR_MSG_BOX.TRAIN_NUMBER' });
    validate(path.trainNumber, fits(FormValidators.NumbersOnly, 'ERROR_MSG_BOX.TRAIN_NUMBER'));
  });
  private readonly route = linkedSignal<Route<Place>>(() => ({
    dep: this.start()?.stationFrom ?? null,
    arr: this.start()?.stationTo ?? null,
  }));
  protected readonly byTrain = computed(() => this.values().searchType === RealTimeSearchType.TRAIN);

  protected readonly model = computed(() => withRoute(new RealTimeRequest(this.values()), this.route()));

  protected doSearch(): void {
    const isRefused = this.byTrain() && this.searchForm.trainNumber().invalid();
    if (!isRefused && this.model().validate()) {
      this.search.emit({ payload: this.model(), emitter: this });
      return;
    }
    if (this.byTrain()) this.searchForm.trainNumber().markAsTouched();
    this.alertUI.showAlert('FORM_INVALID', 'BOOKING');
  }

  protected findStation(params: StationFinderParams): void {
    void this.nav.push(NavPages.STATION_FINDER, { ...params, rtModel: this.model() });
  }

  protected switchRoute(route: Route<Place>): void {
    this.route.set(route);
  }
}

/** Trains are followed between stations; other places have no part in it. */
export function withRoute(request: RealTimeRequest, { dep, arr }: Route<Place>): RealTimeRequest {
  return new RealTimeRequest({
    ...request,
    stationFrom: dep && isStation(dep) ? dep : null,
    stationTo: arr && isStation(arr) ? arr : null,
  });
}
