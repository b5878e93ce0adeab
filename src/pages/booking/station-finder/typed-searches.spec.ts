import { Subject } from 'rxjs';
import { FlowContext } from '~/models/reference/flow-context';
import { typedSearches } from './typed-searches';

const PAUSE = null;

describe('typedSearches', () => {
  beforeEach(() => void vi.useFakeTimers());
  afterEach(() => void vi.useRealTimers());

  it.each([
    ['one letter', FlowContext.BOOKING, ['r', PAUSE], []],
    ['a word, when the typing pauses', FlowContext.BOOKING, ['r', 'ro', 'rom', PAUSE], ['rom']],
    ['a blank at the end', FlowContext.BOOKING, ['ab', PAUSE, 'ab ', PAUSE], ['ab']],
    ['a text again after another', FlowContext.BOOKING, ['ab', PAUSE, 'abc', PAUSE, 'ab', PAUSE], ['ab', 'abc', 'ab']],
    ['an emptied box', FlowContext.BOOKING, ['ab', PAUSE, '', PAUSE, 'ab', PAUSE], ['ab']],
    ['nothing yet', FlowContext.REALTIME, [], ['']],
    ['one letter', FlowContext.REALTIME, ['r', PAUSE], ['']],
    ['an emptied box', FlowContext.PRODUCT_SHOP, ['ab', PAUSE, '', PAUSE], ['', 'ab', '']],
  ])('after %s in the flow "%s"', (_, context, steps, expected) => {
    const typed = new Subject<string>();
    const searches: string[] = [];
    typedSearches(typed, context).subscribe((text) => searches.push(text));
    for (const step of steps) {
      if (step === PAUSE) vi.advanceTimersByTime(300);
      else typed.next(step);
    }
    expect(searches).toEqual(expected);
  });
});
