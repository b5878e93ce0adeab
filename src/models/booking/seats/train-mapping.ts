import { isSameNumber } from '~/models/common/is-same-number';

/** Names the drawing of each coach of every train set. */
export interface TrainMapping {
  readonly equipments: readonly {
    /** The back end's type, with or without its suffix. */
    readonly type: string;
    /** `vyxId` is the number of the drawing's content record. */
    readonly compartments: readonly { readonly id: string; readonly vyxId: number }[];
  }[];
}

/** 0 when the coach has no drawing. */
export function findDrawingId(
  { equipments }: TrainMapping,
  type: string,
  suffix: string | null,
  coach: string,
): number {
  const find = (wanted: string) => equipments.find((equipment) => equipment.type === wanted);
  const equipment = (suffix ? find(type + suffix) : undefined) ?? find(type);
  return equipment?.compartments.find(({ id }) => isSameNumber(id, coach))?.vyxId ?? 0;
}
