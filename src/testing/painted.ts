import { TestBed } from '@angular/core/testing';
import { afterPaint } from '~/services/ui/after-paint';

/** Waits until what a tap leaves for after its answer on the screen is done too. */
export async function painted(): Promise<void> {
  await new Promise<void>((resolve) => void afterPaint(resolve));
  TestBed.tick();
}
