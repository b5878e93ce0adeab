import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { ProductCatalogue, ProductClass } from '~/models/booking/fares/product-catalogue';
import { OpenWindow } from '~/services/ui/overlays/open-window';
import { ProductCompareContent } from './product-compare';

describe('ProductCompareContent', () => {
  const scrollTo = vi.fn();

  beforeEach(() => {
    vi.useFakeTimers();
    scrollTo.mockReset();
  });
  afterEach(() => void vi.useRealTimers());

  it.each([
    ['moves to the class that was asked for', ProductClass.Quillor, 500, 1],
    ['stays at the first one', undefined, 500, 0],
    ['does not move once it is closed', ProductClass.Quillor, 499, 0],
  ])('%s', (_, keyToShow, openFor, moves) => {
    TestBed.configureTestingModule({
      providers: [provideTranslateService(), { provide: OpenWindow, useValue: {} }],
    });
    const fixture = TestBed.createComponent(ProductCompareContent);
    fixture.componentRef.setInput('params', {
      products: ProductCatalogue.map((productData) => ({ productData })),
      keyToShow,
    });
    fixture.detectChanges();
    const view = fixture.nativeElement as HTMLElement;
    expect(view.querySelector('h2')?.textContent).toBe('Kelvra');
    view.querySelector('.slides')!.scrollTo = scrollTo;
    fixture.componentInstance.ionViewDidEnter();
    vi.advanceTimersByTime(openFor);
    fixture.destroy();
    vi.advanceTimersByTime(1000);
    expect(scrollTo).toHaveBeenCalledTimes(moves);
  });
});
