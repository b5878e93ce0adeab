import { TestBed } from '@angular/core/testing';
import { provideIonic } from '~/app/provide-ionic';
import { OpenWindow } from '~/services/ui/overlays/open-window';
import { provideTranslations } from '~/services/ui/translations';
import { PartnerRedirectModalComponent } from './partner-redirect-modal';

describe('PartnerRedirectModalComponent', () => {
  it.each([
    ['a guest', false, 'external', ['ad-collapse-toggle', 'Book']],
    ['a guest, when it leads nowhere', false, '', ['ad-collapse-toggle']],
    ['a customer', true, 'external', ['ad-collapse-toggle', 'Book']],
    ['a customer, when it leads nowhere', true, '', ['Book']],
  ])('offers %s what can be done', async (_, isCustomerLogged, deeplink_type, expected) => {
    const close = vi.fn();
    TestBed.configureTestingModule({
      providers: [provideIonic({}), provideTranslations(), { provide: OpenWindow, useValue: { close } }],
    });
    const fixture = TestBed.createComponent(PartnerRedirectModalComponent);
    const editorialContent = { title: 'Hotel', note: 'Until May', deeplink_name: 'Book', deeplink_type };
    fixture.componentRef.setInput('params', { isCustomerLogged, editorialContent });
    await fixture.whenStable();

    const buttons = [
      ...(fixture.nativeElement as HTMLElement).querySelectorAll<HTMLElement>('[ad-collapse-toggle], ion-button'),
    ];
    expect(
      buttons.map((button) => (button.localName === 'ion-button' ? button.textContent : 'ad-collapse-toggle')),
    ).toEqual(expected);
    if (!expected.includes('Book')) return;
    buttons.at(-1)?.click();
    expect(close).toHaveBeenCalledWith(editorialContent);
  });
});
