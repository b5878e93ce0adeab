/*
 * Checks which calls ScreenOrientation makes to a NativeShell that only notes them, when one page
 * gives up turning and the next asks for it in the same task.
 */
import { TestBed } from '@angular/core/testing';
import { NativeShell } from './native-shell';
import { ScreenOrientation } from './screen-orientation';

it('leaves the screen as it is from one page that may turn to the next', async () => {
  const asked: string[] = [];
  const nativeShell = { unlockOrientation: () => asked.push('free'), lockPortrait: () => asked.push('upright') };
  TestBed.configureTestingModule({ providers: [{ provide: NativeShell, useValue: nativeShell }] });
  const orientation = TestBed.inject(ScreenOrientation);

  const leaveFirst = orientation.allowTurning();
  leaveFirst();
  const leaveSecond = orientation.allowTurning();
  // Lets the check that leaveFirst has queued run: it finds the second page's request and asks the
  // phone for nothing.
  await Promise.resolve();
  expect(asked).toEqual(['free']);
  leaveSecond();
  await Promise.resolve();
  expect(asked).toEqual(['free', 'upright']);
});
