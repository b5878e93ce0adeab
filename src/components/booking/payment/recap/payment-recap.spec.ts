import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Store } from '@ngrx/store';
import { TranslateService } from '@ngx-translate/core';
import { lastValueFrom } from 'rxjs';
import type { Cart } from '~/models/booking/cart/cart';
import type { SeaConnectionInfo } from '~/models/reference/content/sea-connections';
import { StationClass } from '~/models/reference/station';
import { VyxSeaConnectionsSvc } from '~/services/reference/content/vyx-sea-connections-svc';
import { StationSvc } from '~/services/reference/station-svc';
import { StackView } from '~/services/ui/navigation/stack-view';
import { provideTranslations } from '~/services/ui/translations';
import { busJourney, createHeldCart, outboundJourney } from '~/testing/held-carts';
import { PaymentRecap } from './payment-recap';

const port = { code: 'MC_', stationHub: 'NAC', connectionType: 'Hydrofoil', ssrToSell: 'HYD' } as SeaConnectionInfo;

describe('PaymentRecap', () => {
  beforeEach(async () => {
    TestBed.configureTestingModule({
      providers: [
        provideTranslations(),
        { provide: Store, useValue: { selectSignal: () => signal(false) } },
        { provide: StackView, useValue: { shown: signal(true) } },
        { provide: VyxSeaConnectionsSvc, useValue: { getSSRCodes: () => ['HYD'], getInfoBySSR: () => port } },
        { provide: StationSvc, useValue: { findByCode: () => ({ name: 'Napoli Centrale' }) } },
      ],
    });
    await lastValueFrom(TestBed.inject(TranslateService).use('en'));
  });

  function show(cart: Cart) {
    const fixture = TestBed.createComponent(PaymentRecap);
    fixture.componentRef.setInput('cart', cart);
    fixture.detectChanges();
    const view = fixture.nativeElement as HTMLElement;
    const textOf = (selector: string) =>
      [...view.querySelectorAll(selector)].map(({ textContent }) => textContent.replace(/\s+/g, ' ').trim());
    return { view, textOf, recap: fixture.componentInstance };
  }

  it('tells trains from buses, and discounts from fees', () => {
    const { view, textOf, recap } = show(createHeldCart({ journeys: [outboundJourney, busJourney] }));
    expect(textOf('.inbound .ride')).toEqual([
      'Ambience Kelvra - Fare Low Cost Train 990',
      'Single Ambience Bus 991',
      'On the bus routes of this trip, seats are without reservation',
    ]);
    expect(textOf('.discount')).toEqual(['Promozione applicata € 10,00']);

    const asked = vi.fn();
    recap.passengers.subscribe(asked);
    view.querySelector<HTMLElement>('.inbound .link')?.click();
    expect(asked).toHaveBeenCalledExactlyOnceWith({
      isOutBound: false,
      trainSegments: [expect.objectContaining({ stationClass: StationClass.TRAIN })],
    });
  });

  it('names the boat that is sold with the return, and the hub in place of the port', () => {
    const PaxSSRs = [{ FeeCode: 'HYD', Amount: 17.35 }];
    const back = { ...busJourney, Segments: busJourney.Segments.map((segment) => ({ ...segment, PaxSSRs })) };
    const { textOf } = show(createHeldCart({ journeys: [outboundJourney, back] }));
    expect(textOf('.boat')).toEqual(['Nevalta hydrofoil service Backward € 17,35']);
    expect(textOf('.outbound .route')).toEqual(['Roma Termini Napoli Centrale']);
  });
});
