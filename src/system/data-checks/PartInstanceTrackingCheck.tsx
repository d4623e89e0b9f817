/*
 * Pages through parts and offers to mend their tracking records, for one row or for the whole
 * page. There are two ways: rebuildTracking makes a repair for each part, while fixOnServer takes
 * a list of parts and a chunk size and returns a list of repairs. All of them go through one
 * useRepairs, as do the deletions of KillAllRecordsButton, which alone reaches beyond the page
 * shown.
 */
import type { ColDef } from 'ag-grid-community';
import { useState } from 'react';
import { usePartsForDataCheckPageQuery } from '../../api/generated/operations/PartsForDataCheckPage.ts';
import { hasRequiredRoles } from '../../frame/base/loginChecks.ts';
import { Button } from '../../ui/Button.tsx';
import { actionColumn, CheckTable } from './CheckTable.tsx';
import { CountField } from './CountField.tsx';
import { KillAllRecordsButton } from './KillAllRecordsButton.tsx';
import { fixOnServer, type Part, partsOf, rebuildTracking, runDistances } from './part-repairs.ts';
import { useRepairs } from './useRepairs.tsx';

/**
 * Exported because PartTrackingHistoryCheck shows the same column.
 */
export const historyColumn: ColDef<Part> = {
  headerName: 'History',
  width: 110,
  // A part that shows "History? 0" is one of those that the first batch button rebuilds.
  valueGetter: ({ data }) => data && `History? ${runDistances(data)}`,
};

/**
 * fixOnServer returns a list even for a single part, so the row takes its first repair and spreads
 * that beside the label.
 */
const columns: ColDef<Part>[] = [
  { headerName: 'id', field: '_id', width: 210 },
  { headerName: 'reference', field: 'reference', flex: 1 },
  actionColumn(
    '',
    (part: Part) => [
      { label: 'Fix Part Instances', ...rebuildTracking(part) },
      { label: 'Fix Part Instances API Resolver', ...fixOnServer([part], 1)[0] },
    ],
    370,
  ),
  historyColumn,
];

export function PartInstanceTrackingCheck() {
  const [page, setPage] = useState(1);
  const [perPage, setPerPage] = useState(20);
  // Goes to fixOnServer only; changing it neither reads the parts again nor alters the table.
  const [size, setSize] = useState(30);
  // The last page's parts stay while the next is read, so until the answer comes the batch buttons
  // still act on those.
  const { data, isError } = usePartsForDataCheckPageQuery(
    { page, perPage },
    { select: partsOf, placeholderData: (last) => last },
  );
  // While repairs run, isPending disables the batch buttons and KillAllRecordsButton alike, so
  // none of them can start a second batch in between.
  const { repair, isPending, report } = useRepairs();
  const parts = data ?? [];
  // Taken from the page read and not from all parts: if 3 of 20 have no run distance, the first
  // button rebuilds 3 and the second 20.
  const untracked = parts.filter((part) => !runDistances(part));
  return (
    <>
      <h2 className="text-md font-semibold text-strong">PARTS</h2>
      <div className="flex gap-4">
        <CountField label="Page:" value={page} onChange={setPage} />
        <CountField label="Per Page:" value={perPage} onChange={setPerPage} />
        <CountField label="ChunkSize:" value={size} onChange={setSize} />
      </div>
      <div className="flex flex-wrap gap-2">
        <Button disabled={isPending} onClick={() => void repair(untracked.map(rebuildTracking))}>
          Rebuild all part instance tracking records for visible parts with no RunDistance tracking history entry (
          {untracked.length})
        </Button>
        <Button disabled={isPending} onClick={() => void repair(parts.map(rebuildTracking))}>
          Fix all part instance tracking records
        </Button>
        <Button disabled={isPending} onClick={() => void repair(fixOnServer(parts, size))}>
          Fix all part instance tracking records (API resolver, {size} chunks or items displayed)
        </Button>
        {hasRequiredRoles(['ADMIN']) && <KillAllRecordsButton disabled={isPending} repair={repair} />}
      </div>
      {report}
      <CheckTable
        rows={data}
        isError={isError}
        columns={columns}
        empty="There is no part on this page"
        repair={repair}
      />
    </>
  );
}
