/*
 * Checks two rules of PartnerPage with mocked content and a mocked browser: an offer's address
 * gets the number of the customer who taps, and a new reading clears an old warning. The real
 * AuthSvc supplies the customer, so the first test prepares its storage before the page is shown.
 */
import { TestBed } from '@angular/core/testing';
import type { Observable } from 'rxjs';
import { NEVER, of, throwError } from 'rxjs';
import type { EditorialContentPage } from '~/models/api/content-server-messages';
import { Agent } from '~/models/customer/agent';
import { AuthSvc } from '~/services/customer/auth-svc';
import { EditorialSvc } from '~/services/editorial/editorial-svc';
import { IabSvc } from '~/services/ui/iab-svc';
import { PAGE_TABLE } from '~/services/ui/navigation/page-table';
import { showPage } from '~/testing/show-page';
import { provideSimulatedBackEnd } from '~/testing/simulated-back-end';
import { provideStoreWithEffects } from '~/testing/store-with-effects';
import { PartnerPage } from './partner';

/**
 * The part in brackets in the address is replaced by the customer number at the tap: for customer
 * 7 the address ends in /7.
 */
const hotel = {
  title: 'Hotels',
  deeplink_type: 'External',
  deeplink_params: 'https://www.example.com/[codice-utente]',
};
const answer: EditorialContentPage = { MD5checksum: '', pages: [{ title: 'Partners', contents: [hotel] }] };

describe('PartnerPage', () => {
  const getEditorialContent = vi.fn<() => Observable<EditorialContentPage>>(() => of(answer));
  const createBrowserTab = vi.fn();

  beforeEach(() => {
    TestBed.configureTestingModule({
      providers: [
        provideSimulatedBackEnd(),
        provideStoreWithEffects(),
        { provide: PAGE_TABLE, useValue: [] },
        { provide: EditorialSvc, useValue: { getEditorialContent } },
        { provide: IabSvc, useValue: { createBrowserTab } },
      ],
    });
  });

  it('tells the partner the number of whoever taps, also of one who came after the page was read', async () => {
    const auth = TestBed.inject(AuthSvc);
    await auth.setupStorage();
    vi.spyOn(auth, 'isAnonymousUser').mockReturnValue(false);
    const page = await showPage(PartnerPage);
    // The customer changes between the taps while the page is not read again, so a number fixed at
    // reading time would give 7 twice.
    for (const CustomerId of ['7', '8']) {
      await auth.setStorage({ Signature: 's', Agent: new Agent({ CustomerId }) });
      page.tap('article ion-button');
    }
    expect(createBrowserTab.mock.calls.flat()).toEqual(['https://www.example.com/7', 'https://www.example.com/8']);
  });

  it('forgets an earlier failure while it asks again', async () => {
    // The second answer never arrives, so the warning can go away only because the new reading has
    // started.
    getEditorialContent.mockReturnValueOnce(throwError(() => new Error('off'))).mockReturnValueOnce(NEVER);
    const page = await showPage(PartnerPage);
    expect(page.find('[warning-message]')).toHaveLength(1);
    page.leave();
    page.enter();
    expect(page.find('[warning-message]')).toHaveLength(0);
  });
});
