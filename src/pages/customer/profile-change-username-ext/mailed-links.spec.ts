import type { Provider } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import type { Observable } from 'rxjs';
import { defer, map, of, throwError, timer } from 'rxjs';
import { ErrorApi } from '~/models/api/error-api';
import { Agent } from '~/models/customer/agent';
import { DeepLinkParam } from '~/models/ui/deep-link';
import { ProfileCorporateAssociationExtPage } from '~/pages/customer/profile-corporate-association-ext/profile-corporate-association-ext';
import { AuthFlow } from '~/services/customer/auth-flow';
import { CustomerSvc } from '~/services/customer/customer-svc';
import { PageStack } from '~/services/ui/navigation/page-stack';
import { PAGE_TABLE } from '~/services/ui/navigation/page-table';
import { RootNavigation } from '~/services/ui/navigation/root-navigation';
import type { ConfirmOptions } from '~/services/ui/overlays/alert-ui';
import { AlertUI } from '~/services/ui/overlays/alert-ui';
import { provideTranslations } from '~/services/ui/translations';
import type { ShownPage } from '~/testing/show-page';
import { showPage } from '~/testing/show-page';
import { ProfileCustomerChangeUsernameExtPage } from './profile-customer-change-username-ext';

const LINK = { deeplinkParams: [{ type: DeepLinkParam.Token, value: 'T1' }] };
const after = <T>(msec: number, answer: T): Observable<T> => timer(msec).pipe(map(() => answer));
const failAfter = (msec: number): Observable<never> =>
  timer(msec).pipe(
    map(() => {
      // eslint-disable-next-line @typescript-eslint/only-throw-error -- as the clients fail
      throw new ErrorApi({ code: 1533 });
    }),
  );

describe('a link in a mail to a customer', () => {
  let customer: Agent | null;
  let calls: unknown[];
  let pages: string[];
  let answer: Observable<object>;
  let confirm: ConfirmOptions | undefined;

  const call = (name: string) => (request: object) => {
    calls.push([name, request]);
    return answer;
  };
  const wait = async (msec: number): Promise<void> => {
    await vi.advanceTimersByTimeAsync(msec);
    TestBed.tick();
  };
  const isWarning = (page: ShownPage) => page.find('.warning-state').length === 1;

  beforeEach(() => {
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval', 'Date'] });
    [customer, calls, pages, confirm] = [null, [], [], undefined];
    const customerSvc = {
      getCustomerInSession: () => customer,
      requestChangeUsername: call('read'),
      requestManageCorporateToCustomerAssociation: call('read'),
      manageCorporateToCustomerAssociation: call('complete'),
    };
    const logout = (page: unknown) => {
      calls.push(['logout', page]);
      return after(300, {}).pipe(map(() => (customer = null)));
    };
    const alertUI = {
      showConfirm: (_key: string, _area: string, options: ConfirmOptions) => (confirm = options),
      showAlert: (_key: string, _area: string, { afterClose }: { afterClose: () => void }) => afterClose(),
    };
    const nav = {
      setPages: (stack: { page: string; params?: object }[]) => {
        pages.push(stack.map(({ page, params }) => page + (params ? ` ${JSON.stringify(params)}` : '')).join(', '));
        return Promise.resolve(true);
      },
    };
    const pretended: Provider[] = [
      { provide: CustomerSvc, useValue: customerSvc },
      { provide: AuthFlow, useValue: { logout } },
      { provide: AlertUI, useValue: alertUI },
      { provide: PageStack, useValue: nav },
      { provide: PAGE_TABLE, useValue: [] },
      { provide: RootNavigation, useValue: {} },
    ];
    TestBed.configureTestingModule({ providers: [provideTranslations(), ...pretended] });
  });

  afterEach(() => vi.useRealTimers());

  it.each([ProfileCustomerChangeUsernameExtPage, ProfileCorporateAssociationExtPage])(
    'warns at once when it is of no use: %o',
    async (type) => {
      customer = new Agent();
      for (const value of ['', undefined]) {
        answer = of({});
        const params = value === undefined ? {} : { deeplinkParams: [{ type: DeepLinkParam.Token, value }] };
        expect(isWarning(await showPage(type, params))).toBe(true);
      }
      expect(calls).toEqual([]);

      customer = null;
      answer = failAfter(200);
      const page = await showPage(type, LINK);
      await wait(190);
      expect(isWarning(page)).toBe(false);
      await wait(20);
      expect(isWarning(page)).toBe(true);
      page.tap('.warning-state ion-button');
      expect(pages).toEqual(['HomePage {}']);
    },
  );

  describe('about another username', () => {
    const open = () => showPage(ProfileCustomerChangeUsernameExtPage, LINK);

    it('reads it, and after a second logs out and leads to its confirmation alone', async () => {
      customer = new Agent();
      answer = after(200, { OldUsername: 'old@example.com', NewUsername: 'new@example.com' });
      await open();
      await wait(990);
      expect(calls).toEqual([['read', { oldUsername: '', newUsername: '', token: 'T1' }]]);
      expect(pages).toEqual([]);
      await wait(20);
      expect(calls[1]).toEqual(['logout', null]);
      const model = { token: 'T1', emailOld: 'old@example.com', emailNew: 'new@example.com' };
      expect(pages).toEqual([`ProfileCustomerChangeUsernamePage ${JSON.stringify({ model, mode: 'confirm' })}`]);
    });

    it.each([of({ OldUsername: 'old@example.com', NewUsername: '' }), failAfter(0)])(
      'warns when it is made up, and logs nobody out',
      async (refusal) => {
        [customer, answer] = [new Agent(), refusal];
        const page = await open();
        await wait(1000);
        expect([isWarning(page), pages, calls.length]).toEqual([true, [], 1]);
      },
    );

    it('leads nowhere once its page is left, and logs nobody out', async () => {
      customer = new Agent();
      answer = of({ OldUsername: 'old@example.com', NewUsername: 'new@example.com' });
      (await open()).leave();
      await wait(5000);
      expect([pages, calls.length]).toEqual([[], 1]);
    });
  });

  describe('about a company address', () => {
    const open = async (): Promise<ShownPage> => {
      answer = after(200, { CustomerId: '1', CorporateEmail: 'ada@firm.example' });
      const page = await showPage(ProfileCorporateAssociationExtPage, LINK);
      await wait(990);
      expect(confirm).toBeUndefined();
      await wait(20);
      expect(confirm).toBeDefined();
      return page;
    };

    it.each([
      ['a guest', null, 'HomePage {}'],
      ['a customer', new Agent(), 'HomePage, ProfilePage {}'],
    ])('asks %s, and ends on the right page either way', async (_who, who, end) => {
      customer = who;
      await open();
      confirm?.onCancel?.();
      expect([pages, calls.length]).toEqual([[end], 1]);
      answer = of({ AcquiredRequest: true });
      confirm?.onConfirm?.();
      expect(calls[1]).toEqual(['complete', { token: 'T1' }]);
      expect(pages).toEqual([end, end]);
    });

    const unheard = throwError(() => new ErrorApi());
    const used = throwError(() => new ErrorApi({ code: 1536 }));
    it.each<[string, boolean, number, Observable<object>[]]>([
      ['is refused', false, 0, [of({ AcquiredRequest: false })]],
      ['says nothing of it', false, 0, [of({})]],
      ['cannot be reached', false, 0, [unheard, unheard]],
      ['still takes the link', false, 0, [unheard, of({ CustomerId: '1', CorporateEmail: 'ada@firm.example' })]],
      ['has done it unheard', true, 0, [unheard, used]],
      ['was asked twice by the browser', true, 0, [used, used]],
      ['was asked too late', false, 10, [used, used]],
    ])('which the operator %s: done is %s', async (_, isDone, minutes, answers) => {
      const page = await open();
      await wait(minutes * 60_000);
      answer = defer(() => answers.shift()!);
      confirm?.onConfirm?.();
      await wait(0);
      expect([isWarning(page), pages]).toEqual([!isDone, isDone ? ['HomePage {}'] : []]);
    });

    it('asks nothing without an address, and an answer after leaving does nothing', async () => {
      const left = await open();
      left.leave();
      confirm?.onConfirm?.();
      confirm?.onCancel?.();
      expect([pages, calls.length]).toEqual([[], 1]);

      confirm = undefined;
      answer = of({ CustomerId: '1', CorporateEmail: '' });
      const page = await showPage(ProfileCorporateAssociationExtPage, LINK);
      await wait(1000);
      expect([isWarning(page), confirm]).toEqual([true, undefined]);
    });
  });
});
