import type { Corner } from '../../domain/corners.ts';
import { corners } from '../../domain/corners.ts';
import { notNullish } from '../../domain/guards.ts';
import type { TyreRecord, TyreSetRecord } from '../fields/tyre-record.ts';
import type { TyreStatusEntry } from '../fields/tyre-status.ts';

type CornerStatuses = readonly (TyreStatusEntry | null)[];

interface RowValues {
  /** as it shows, with the mark of a scrapped tyre */
  displayName: string;
  /** One for all tyres of the row where they agree, else one a corner. */
  status: TyreStatusEntry | CornerStatuses | null;
}

export type TyreSetRow = TyreSetRecord & RowValues & { isTyreSet: true; mileage: number };
export type TyreRow = TyreRecord &
  RowValues & {
    isTyreSet: false;
    /** The sets that hold it, on screens that list the tyres of sets one by one. */
    tyreSets?: readonly TyreSetRecord[];
    /** Where it has a row in each of its sets. */
    rowID?: string;
  };

/** A set with its four tyres side by side, or a single tyre. */
export type TyreGridRow = TyreSetRow | TyreRow;

/** Four for a set, with gaps, in the order of `corners`; the tyre itself for a tyre. */
export const cornerTyres = (row: TyreGridRow): (TyreRecord | null)[] =>
  row.isTyreSet ? corners.map((corner) => row[`tyre${corner}`] ?? null) : [row];

export const presentTyres = (row: TyreGridRow): TyreRecord[] => cornerTyres(row).filter(notNullish);

/** A front tyre doesn't go to the rear. The one that is there can always be seen. */
export function tyreOptionsFor(
  corner: Corner,
  current: TyreRecord | null | undefined,
  candidates: readonly TyreRecord[],
): readonly TyreRecord[] {
  const axle = corner.startsWith('F') ? 'FRONT' : 'REAR';
  const fitting = candidates.filter((tyre) => !tyre.axle || tyre.axle === 'BOTH' || tyre.axle === axle);
  return current && !fitting.some(({ _id }) => _id === current._id) ? [current, ...fitting] : fitting;
}

/**
 * One status where all tyres agree, "none" among them; else that of each corner. A corner without a tyre has `undefined`
 * and doesn't count.
 */
export function setRowStatus(ofCorners: readonly (TyreStatusEntry | null | undefined)[]): TyreGridRow['status'] {
  const [first = null, ...others] = ofCorners.filter((status) => status !== undefined);
  return others.every((status) => status?._id === first?._id) ? first : ofCorners.map((status) => status ?? null);
}
