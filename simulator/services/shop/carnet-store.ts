import type { DateTime } from 'luxon';
import type { ReadyCarnet } from '../../data/carnets';
import { READY_CARNETS } from '../../data/carnets';
import { dayOf } from '../../frame/clock';
import type { Operator } from '../../frame/operator';
import { Slot } from '../../frame/state';

/** Who bought a pack without an account. */
export interface GuestHolder {
  readonly Name: string;
  readonly Surname: string;
  readonly Email: string;
}

/** A travel pack that somebody holds: one of the usual ones, or bought in the shop. */
export interface HeldCarnet extends ReadyCarnet {
  readonly guest?: GuestHolder;
  /** The days count from here on; without it from today. */
  readonly bought?: number;
}

const carnetStore = new Slot<HeldCarnet[]>(() => [...READY_CARNETS]);

export const carnetsOf = ({ state }: Operator): readonly HeldCarnet[] => state.of(carnetStore);

export const findCarnet = (operator: Operator, id: string): HeldCarnet | undefined =>
  carnetsOf(operator).find((carnet) => carnet.id === id);

export function addCarnet({ state, clock }: Operator, carnet: Omit<HeldCarnet, 'id' | 'bought'>): HeldCarnet {
  const carnets = state.of(carnetStore);
  const id = `CRN23${String(carnets.length + 1).padStart(5, '0')}`;
  const added = { ...carnet, id, bought: clock.now().getTime() };
  carnets.push(added);
  return added;
}

/** The day from which the pack's own days are counted. */
export const firstDayOf = ({ bought }: HeldCarnet, { clock }: Operator): DateTime =>
  bought === undefined ? clock.italy().startOf('day') : dayOf(bought);

export const isActive = (carnet: HeldCarnet, operator: Operator): boolean =>
  firstDayOf(carnet, operator).plus({ days: carnet.days[1] }) >= operator.clock.italy().startOf('day');
