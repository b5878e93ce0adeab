import { PageLoadError } from '~/services/ui/navigation/page-loader';
import { openMainMenu } from './main-menu';

it('tells a tap on the menu that waits for it in vain', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout'] });
  const told = expect(openMainMenu()).rejects.toThrow(PageLoadError);
  await vi.advanceTimersByTimeAsync(10_000);
  vi.useRealTimers();
  await told;
});
