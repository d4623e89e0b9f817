/*
 * Turns tyre and set records into grid rows and has the helpers that sort, scrap and delete by
 * them. Both builders copy the record, look statuses up by tyre id and set `isTyreSet`, by which
 * other code tells the two kinds apart.
 */
import { corners } from '../../domain/corners.ts';
import { notNullish } from '../../domain/guards.ts';
import { getTyreSetMileage } from '../../domain/run-plan.ts';
import { compareNaturally } from '../../domain/sorting.ts';
import type { TyreSetForDelete } from '../dialogs/tyre-confirmation.ts';
import { getTyreName, getTyreSetName } from '../fields/tyre-names.ts';
import type { TyreRecord, TyreSetRecord } from '../fields/tyre-record.ts';
import type { StatusByTyre } from '../fields/tyre-status.ts';
import { setRowStatus, type TyreGridRow, type TyreRow, type TyreSetRow } from './tyre-grid-row.ts';

export function tyreSetRow(set: TyreSetRecord, statusByTyre: StatusByTyre): TyreSetRow {
  // An empty corner stays undefined here, while a tyre without a status gets null below.
  // `setRowStatus` ignores the first and counts the second: one tyre with a status and three gaps
  // show that status, but a second tyre without one splits the row by corner.
  const tyres = corners.map((corner) => set[`tyre${corner}`]);
  return {
    ...set,
    isTyreSet: true,
    displayName: getTyreSetName(set),
    mileage: getTyreSetMileage(tyres.map((tyre) => tyre?.mileage)),
    status: setRowStatus(tyres.map((tyre) => (tyre ? (statusByTyre.get(tyre._id) ?? null) : undefined))),
  };
}

export const tyreRow = (
  tyre: TyreRecord,
  statusByTyre: StatusByTyre,
  tyreSets?: readonly TyreSetRecord[],
): TyreRow => ({
  ...tyre,
  isTyreSet: false,
  displayName: getTyreName(tyre),
  status: statusByTyre.get(tyre._id) ?? null,
  tyreSets,
});

interface RowNode {
  data?: TyreGridRow;
}

/**
 * Leaves the cell values aside and compares the names of the rows.
 */
export const compareRowNames = (_a: unknown, _b: unknown, one: RowNode, other: RowNode) =>
  compareNaturally(one.data?.name ?? '', other.data?.name ?? '');

/** Rows without a number stand last, whichever way the others are sorted. */
export function compareSetNumbers(
  a: number | null | undefined,
  b: number | null | undefined,
  one: RowNode,
  other: RowNode,
  isDescending = false,
) {
  // ag-grid turns the result round for a descending sort, so the sign is turned beforehand: a
  // missing `a` gives -1, which becomes 1 and puts it last.
  const last = isDescending ? -1 : 1;
  const isMissing = (number: unknown) => typeof number !== 'number';
  if (isMissing(a) !== isMissing(b)) return isMissing(a) ? last : -last;
  // Equal numbers, and two missing ones as 0 - 0, are ordered by name.
  return (a ?? 0) - (b ?? 0) || compareRowNames(a, b, one, other);
}

/** The tyres of a set that can still be scrapped, as the question about them lists them. */
export const unscrappedTyresOfSet = (set: TyreSetRecord, fallbackName?: string | null) =>
  corners
    .map((corner) => set[`tyre${corner}`])
    .filter(notNullish)
    .filter(({ BTyreScrapped }) => !BTyreScrapped)
    .map(({ _id, name }) => ({ _id, name: name || fallbackName || _id }));

/**
 * An empty corner keeps its place in the list, with an undefined `tyreId`.
 */
export const tyreSetForDelete = (set: TyreSetRecord, name = set.name): TyreSetForDelete => ({
  _id: set._id,
  name: name ?? undefined,
  tyres: corners.map((corner) => ({ tyreId: set[`tyre${corner}`]?._id })),
});
