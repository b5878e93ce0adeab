/*
 * Sends two real history presses through BrowserBack and counts the backbutton events.
 */
import { TestBed } from '@angular/core/testing';
import { BrowserBack } from './browser-back';

describe('BrowserBack', () => {
  it('takes each press of the back button and is ready for the next', async () => {
    const back = vi.fn();
    document.addEventListener('backbutton', back);
    TestBed.inject(BrowserBack).listen();
    document.body.click();
    for (const presses of [1, 2]) {
      history.back();
      await vi.waitFor(() => expect(back).toHaveBeenCalledTimes(presses));
      // Stepping forward finishes later, so the next press has to wait for the spare entry.
      await vi.waitFor(() => expect(history.state).toEqual({ entry: 'spare' }));
    }
  });
});
