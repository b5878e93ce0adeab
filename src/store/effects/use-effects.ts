import { inject } from '@angular/core';
import type { Type } from '@angular/core';
import { EffectSources } from '@ngrx/effects';

/**
 * Brings effects into the app with the code of whoever dispatches their actions, so that the first file does without
 * them and the clients behind them. Called where `inject` is: before the first dispatch. Once started they stay, and
 * a second call changes nothing.
 *
 *     constructor() {
 *       useEffects(BookingEffects);
 *     }
 */
export function useEffects(...classes: readonly Type<object>[]): void {
  const sources = inject(EffectSources);
  for (const effects of classes) sources.addEffects(inject(effects));
}
