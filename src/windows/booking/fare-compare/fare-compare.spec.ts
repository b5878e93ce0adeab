import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import type { ClassOfServiceNode } from '~/models/api/content-records-messages';
import type { UpsellFareView } from '~/models/booking/fares/upsell-fares';
import { OpenWindow } from '~/services/ui/overlays/open-window';
import { FareCompareContent } from './fare-compare';

it('lists the rules of each fare, where it has any', () => {
  const fare = (classOfService?: Partial<ClassOfServiceNode>) =>
    ({ fareInfoVyx: { classOfService } }) as UpsellFareView;
  const farePolicy = [
    { label: 'Refund', icon: 'N', value: 'none' } as const,
    { label: 'Seat', icon: '', value: 'free' } as const,
  ];
  TestBed.configureTestingModule({
    providers: [provideTranslateService(), { provide: OpenWindow, useValue: {} }],
  });
  const fixture = TestBed.createComponent(FareCompareContent);
  const view = fixture.nativeElement as HTMLElement;
  fixture.detectChanges();
  expect(view.querySelector('section')).toBeNull();

  const fares = [fare({ displayName: 'Base', farePolicies: { farePolicy } }), fare({ displayName: 'Economy' }), fare()];
  fixture.componentRef.setInput('params', { fares });
  fixture.detectChanges();
  expect([...view.querySelectorAll('h2')].map((name) => name.textContent)).toEqual(['Base', 'Economy']);
  const rows = [...view.querySelectorAll('dl > div')];
  expect(rows.map((row) => [row.textContent, row.querySelectorAll('tv-icon').length])).toEqual([
    ['Refundnone', 1],
    ['Seatfree', 0],
  ]);
});
