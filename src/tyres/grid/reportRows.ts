import { uniqBy } from 'es-toolkit';
import { setsOfTyres } from '../fields/setsOfTyres.ts';
import type { StatusByTyre } from '../fields/tyre-status.ts';
import type { ReportRow } from '../report/writeMileageReport.ts';
import { presentTyres, type TyreGridRow } from './tyre-grid-row.ts';
import { tyreRow } from './tyre-rows.ts';

/** The rows as they are shown, or all their tyres one by one: one that several sets have ran its distance once. */
export function reportRows(
  shown: readonly TyreGridRow[],
  isForEachTyre: boolean,
  statusByTyre: StatusByTyre,
): ReportRow<TyreGridRow>[] {
  const sets = setsOfTyres(shown.filter((row) => row.isTyreSet));
  const eachTyre = (row: TyreGridRow): TyreGridRow[] =>
    row.isTyreSet ? presentTyres(row).map((tyre) => tyreRow(tyre, statusByTyre, sets.get(tyre._id))) : [row];
  const rows = isForEachTyre ? uniqBy(shown.flatMap(eachTyre), ({ _id }) => _id) : shown;
  return rows.map((data) => ({ data, tyreIDs: presentTyres(data).map(({ _id }) => _id) }));
}
