import { TestBed } from '@angular/core/testing';
import { By } from '@angular/platform-browser';
import { provideStore } from '@ngrx/store';
import { provideIonic } from '~/app/provide-ionic';
import { LoginForm } from '~/components/customer/login-form/login-form';
import { DeepLinkParam } from '~/models/ui/deep-link';
import { NavPages } from '~/models/ui/nav-pages';
import { OpenWindow } from '~/services/ui/overlays/open-window';
import { provideTranslations } from '~/services/ui/translations';
import { rootReducers } from '~/store/root-state';
import type { LoginPageParams } from './login';
import { LoginPage } from './login';

const { RedirectToPage, Pnr } = DeepLinkParam;
const { PROFILE, PROFILE_CUSTOMER_UPSERT } = NavPages;

describe('the login page', () => {
  const close = vi.fn();

  async function formOf(params: LoginPageParams): Promise<LoginForm> {
    const page = TestBed.createComponent(LoginPage);
    page.componentRef.setInput('params', params);
    await page.whenStable();
    return page.debugElement.query(By.directive(LoginForm)).componentInstance as LoginForm;
  }

  beforeEach(() =>
    TestBed.configureTestingModule({
      providers: [
        provideIonic({}),
        provideStore(rootReducers),
        provideTranslations(),
        { provide: OpenWindow, useValue: { close } },
      ],
    }),
  );

  it.each<[string, LoginPageParams, LoginPageParams]>([
    ['nothing', {}, { username: '' }],
    [
      'a new customer',
      { username: 'a@example.com', fromPage: PROFILE_CUSTOMER_UPSERT },
      { username: 'a@example.com', fromPage: PROFILE_CUSTOMER_UPSERT },
    ],
    [
      'a link to the profile',
      { username: 'a@example.com', deeplinkParams: [{ type: RedirectToPage, value: PROFILE }] },
      { username: '', toPage: PROFILE },
    ],
    [
      'a link to no page',
      { deeplinkParams: [{ type: RedirectToPage, value: '//evil' }] },
      { username: '', toPage: null },
    ],
    [
      'a link to what only links know',
      { deeplinkParams: [{ type: RedirectToPage, value: 'findTicket__deeplink' }] },
      { username: '', toPage: null },
    ],
    ['a link without a target', { deeplinkParams: [{ type: Pnr, value: 'X' }] }, { username: '', toPage: null }],
  ])('tells its form what it was opened with: %s', async (_case, params, navParams) => {
    expect((await formOf(params)).navParams()).toEqual(navParams);
  });

  it('closes with what the form closes with', async () => {
    const form = await formOf({});
    form.dismissModalAct.emit({ payload: PROFILE, emitter: form });
    expect(close).toHaveBeenCalledWith(PROFILE);
  });
});
