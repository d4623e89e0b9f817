/*
 * Lists parts in one long table and offers fixHistory for each row on its own, without paging or
 * batches. It reads them with the same query and partsOf as PartInstanceTrackingCheck, and the
 * row's repair runs through its own useRepairs.
 */
import type { ColDef } from 'ag-grid-community';
import { usePartsForDataCheckPageQuery } from '../../api/generated/operations/PartsForDataCheckPage.ts';
import { actionColumn, CheckTable } from './CheckTable.tsx';
import { historyColumn } from './PartInstanceTrackingCheck.tsx';
import { fixHistory, type Part, partsOf } from './part-repairs.ts';
import { useRepairs } from './useRepairs.tsx';

/**
 * fixHistory is called for a row when its cell is drawn, and what it returns is handed to repair
 * on a click.
 */
const columns: ColDef<Part>[] = [
  { headerName: 'id', field: '_id', width: 210 },
  { headerName: 'reference', field: 'reference', flex: 1 },
  actionColumn('', (part: Part) => [{ label: 'Fix Part Instances API Resolver', ...fixHistory(part) }], 240),
  historyColumn,
];

export function PartTrackingHistoryCheck() {
  // The page is fixed, so this shows the first 5000 parts at most; CheckTable copes with that many
  // as the grid draws only those in sight.
  const { data, isError } = usePartsForDataCheckPageQuery({ page: 1, perPage: 5000 }, { select: partsOf });
  const { repair, report } = useRepairs();
  return (
    <>
      <h2 className="text-md font-semibold text-strong">PARTS TRACKING HISTORY</h2>
      {report}
      <CheckTable rows={data} isError={isError} columns={columns} empty="There is no part" repair={repair} />
    </>
  );
}
