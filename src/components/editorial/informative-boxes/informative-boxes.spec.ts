/*
 * Checks which boxes appear for guests and for customers, and what happens when answers arrive
 * late or out of order. The stubs for AuthSvc and EditorialSvc are steered by hand: logIn changes
 * the customer and sets off a request, and answer settles one of the requests and returns the
 * titles then on show. Timers are fake, so each request starts when the test lets time pass.
 */
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { ReplaySubject, Subject } from 'rxjs';
import type { InfoBox, InfoBoxContent } from '~/models/api/content-server-messages';
import { Agent } from '~/models/customer/agent';
import { AuthSvc } from '~/services/customer/auth-svc';
import { EditorialSvc } from '~/services/editorial/editorial-svc';
import { IabSvc } from '~/services/ui/iab-svc';
import { DeepLinker } from '~/services/ui/navigation/deep-linker';
import { InformativeBoxesComponent } from './informative-boxes';

const always = { showFrom: '01/01/2020', showTo: '31/12/2099' };
const past = { showFrom: '01/01/2020', showTo: '31/12/2020' };
const forAll: InfoBox = { ...always, title: 'all', type: 'Offer', text_a: '-30%' };
const forGuests: InfoBox = { ...always, title: 'guests', restrictions: ['anonymous'] };
const forCustomers: InfoBox = {
  ...always,
  title: 'customers',
  restrictions: ['loyalty'],
  deeplink_type: 'external',
  deeplink_params: 'https://partner.example.com/[codice-utente]',
};

describe('InformativeBoxesComponent', () => {
  // The AuthSvc stub reads this variable at each call, so a test can change who is logged in
  // without the notifier saying so.
  let customer: Agent | null;
  // One Subject for each request, in order. push returns the new length, so minus 1 is the index
  // of the one just added.
  let answers: Subject<InfoBoxContent>[];
  // Shared by both tests, so the second one starts with a replay of the first one's last customer.
  // That does no harm: the component loads by currentInfo and not by the value emitted.
  const notifier = new ReplaySubject<Agent | null>(1);
  const createBrowserTab = vi.fn();

  const logIn = async (CustomerId: string | null) => {
    customer = CustomerId === null ? null : new Agent({ CustomerId });
    notifier.next(customer);
    // Lets the component's auditTime(0) run out, after which the new request exists.
    await vi.advanceTimersByTimeAsync(0);
  };

  async function open() {
    customer = null;
    answers = [];
    // Has to come before the component is created, or its first timer would be a real one.
    vi.useFakeTimers();
    TestBed.configureTestingModule({
      providers: [
        provideTranslateService(),
        { provide: IabSvc, useValue: { createBrowserTab } },
        { provide: DeepLinker, useValue: {} },
        {
          provide: EditorialSvc,
          useValue: { getSitecoreInfoBoxSliderContent: () => answers[answers.push(new Subject()) - 1] },
        },
        {
          provide: AuthSvc,
          useValue: {
            notifier,
            isAnonymousUser: () => customer === null,
            isCustomerLogged: () => customer !== null,
            get currentInfo() {
              return { Agent: customer };
            },
          },
        },
      ],
    });
    const fixture = TestBed.createComponent(InformativeBoxesComponent);
    const view = fixture.nativeElement as HTMLElement;
    const answer = (contents: InfoBox[], request = answers.length - 1) => {
      answers[request].next({ contents });
      answers[request].complete();
      fixture.detectChanges();
      return [...view.querySelectorAll('b')].map(({ textContent }) => textContent);
    };
    await vi.advanceTimersByTimeAsync(0);
    return { view, answer };
  }

  afterEach(() => vi.useRealTimers());

  it('shows what is for whoever reads now, and nothing that was chosen for somebody else', async () => {
    const { view, answer } = await open();
    expect(answers).toHaveLength(1);
    expect(answer([forAll, forGuests, forCustomers, { ...forAll, ...past }])).toEqual(['all', 'guests']);
    expect(view.querySelector('.box-slide.offer')?.textContent).toContain('-30%');
    expect(view.querySelector('button')).toBeNull();

    await logIn('7');
    expect(answer([forGuests])).toEqual([]);
    // The reader went from nobody to 7, so the guests' box goes although nothing replaces it.
    expect(view.querySelector('ul.hide')).not.toBeNull();

    await logIn('8');
    expect(answer([forCustomers])).toEqual(['customers']);
    // a change of his own record, after the box's last day
    await logIn('8');
    // The same customer 8 and no box left after the date filter: the earlier one stays.
    expect(answer([{ ...forCustomers, ...past }])).toEqual(['customers']);
  });

  it('keeps the newest answer, and opens a link with the number of whoever taps', async () => {
    const { view, answer } = await open();
    // Request 1 is now open while request 0 still waits. The older answer is accepted as long as
    // no newer one has come, and is filtered for customer 7.
    await logIn('7');
    // asked for while nobody was logged in
    expect(answer([forGuests, forCustomers], 0)).toEqual(['customers']);
    await logIn('8');
    answer([forCustomers], 2);
    // Request 2 has been answered, so request 1 is dropped.
    expect(answer([forAll], 1)).toEqual(['customers']);

    // Changed without the notifier: the link must take the number at the tap, 9 and not 8.
    customer = new Agent({ CustomerId: '9' });
    view.querySelector('button')?.click();
    expect(createBrowserTab).toHaveBeenCalledWith('https://partner.example.com/9');
  });
});
