import { TestBed } from '@angular/core/testing';
import { TranslateService } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import type { Product } from '~/models/shop/product';
import { ProductAttributeName } from '~/models/shop/product';
import { VyxFareGridsSvc } from '~/services/reference/content/vyx-fare-grids-svc';
import { provideTranslations } from '~/services/ui/translations';
import { createFareGrid } from '~/testing/train-fixtures';
import { CarnetBodyComponent } from './carnet-body';

const product = {
  ProductAttributes: [
    { Name: ProductAttributeName.DaysOfValidity, Value: '180' },
    { Name: ProductAttributeName.MonoDirectional, Value: 'true' },
  ],
  ProductItem: [{ ItemAttribute: { DepartureCity: 'Roma', ArrivalCity: 'Milano', FareBasis: 'CRN' } }],
} as Product;

describe('CarnetBodyComponent', () => {
  it('shows the pack that is bought, and who will travel with it', async () => {
    TestBed.configureTestingModule({
      providers: [provideTranslations(), { provide: VyxFareGridsSvc, useValue: createFareGrid() }],
    });
    await firstValueFrom(TestBed.inject(TranslateService).use('en'));
    const fixture = TestBed.createComponent(CarnetBodyComponent);
    const text = (inputs: object) => {
      for (const [name, value] of Object.entries(inputs)) fixture.componentRef.setInput(name, value);
      fixture.detectChanges();
      return (fixture.nativeElement as HTMLElement).textContent.replace(/\s+/g, ' ').trim();
    };
    expect(text({ model: null })).toBe('');
    expect(text({ model: product })).toMatch(/Roma Milano .*\(excluding holidays\).*Valid: ?180 days/);
    expect(text({})).not.toContain('Headed to');
    const pax = { name: 'Anna', surname: 'Rossi', email: 'anna@example.com' };
    expect(text({ pax })).toMatch(/Headed to: ?Anna Rossi ?anna@example.com/);
    expect(text({ model: { ...product, internal__isBusiness: true } })).not.toContain('excluding holidays');
  });
});
