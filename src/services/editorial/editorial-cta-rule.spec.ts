import { TestBed } from '@angular/core/testing';
import { DeepLinker } from '~/services/ui/navigation/deep-linker';
import { IabSvc } from '~/services/ui/iab-svc';
import { EditorialCtaRule } from './editorial-cta-rule';

describe('EditorialCtaRule', () => {
  it.each([
    ['EXTERNAL', 'https://www.example.com/a?b=1|#|more', ['https://www.example.com/a?b=1'], []],
    ['external', 'www.example.com', [], []],
    ['external', undefined, [], []],
    [' external', 'https://www.example.com', [], [' external', 'https://www.example.com']],
    ['tirvo-offers', 'ctx=loyalty', [], ['tirvo-offers', 'ctx=loyalty']],
  ])('follows "%s" with "%s"', (deeplink_type, deeplink_params, tab, jump) => {
    const createBrowserTab = vi.fn();
    const jumpTo = vi.fn();
    TestBed.configureTestingModule({
      providers: [
        { provide: IabSvc, useValue: { createBrowserTab } },
        { provide: DeepLinker, useValue: { jumpTo } },
      ],
    });
    TestBed.inject(EditorialCtaRule).follow({ deeplink_type, deeplink_params });
    expect([createBrowserTab.mock.calls.flat(), jumpTo.mock.calls.flat()]).toEqual([tab, jump]);
  });
});
