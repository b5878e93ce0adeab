/** A time that is still to come was taken from a clock that ran ahead: it says nothing, and counts as long past. */
export function isExpired(time: number, maxAgeMSec: number): boolean {
  const age = Date.now() - time;
  return age < 0 || age >= maxAgeMSec;
}
