/*
 * Pages through chassis assemblies and repairs two things: a missing reference and a missing run
 * distance record. One query supplies the page, from which both the batches behind the buttons and
 * the table rows are filtered. Single rows and batches use the same repair functions and go
 * through one useRepairs, so they share its report.
 */
import type { ColDef } from 'ag-grid-community';
import { useState } from 'react';
import { useChassisAssembliesWithTrackingSourceQuery } from '../../api/generated/operations/ChassisAssembliesWithTrackingSource.ts';
import { Button } from '../../ui/Button.tsx';
import { type Assembly, addRunDistance, assembliesOf, hasRunDistance, nameAfterRun } from './assembly-repairs.ts';
import { actionColumn, CheckTable } from './CheckTable.tsx';
import { CountField } from './CountField.tsx';
import { useRepairs } from './useRepairs.tsx';

/**
 * nameAfterRun and addRunDistance return a repair, to which the spread adds a label. That way the
 * same functions serve a single row here and a whole batch below. Naming is offered only where the
 * reference is empty.
 */
const columns: ColDef<Assembly>[] = [
  { headerName: 'id', field: '_id', width: 210 },
  { headerName: 'name', field: 'name', flex: 1 },
  { headerName: 'reference', field: 'reference', flex: 1 },
  actionColumn(
    '',
    (assembly: Assembly) => [
      ...(assembly.reference ? [] : [{ label: 'Auto Name Reference', ...nameAfterRun(assembly) }]),
      { label: 'Add RunDistance Record & Recalc Mileage', ...addRunDistance(assembly) },
    ],
    430,
  ),
];

export function AssemblyTrackingSourceCheck() {
  const [page, setPage] = useState(1);
  const [perPage, setPerPage] = useState(20);
  // While another page is being read, the data of the last one stays. The table does not go blank,
  // but until the answer comes the batches still hold the assemblies of the page before.
  const { data, isError } = useChassisAssembliesWithTrackingSourceQuery(
    { page, perPage },
    { select: assembliesOf, placeholderData: (last) => last },
  );
  const { repair, isPending, report } = useRepairs();
  // Before the first answer data is undefined; the three batches are then empty and show a count
  // of 0.
  const withSetup = (data ?? []).filter(({ carSetupID }) => carSetupID);
  const nameless = withSetup.filter(({ reference }) => !reference);
  // The batches overlap. Of 20 assemblies on a page, 15 may have a setup, and 4 of those no
  // reference and 6 no run distance: the buttons then show 4, 15 and 6, and the table lists the 6.
  const untracked = withSetup.filter((assembly) => !hasRunDistance(assembly));
  // The constant type keeps each entry a tuple of label, list and function; without it the three
  // would blend into one union type.
  const batches = [
    ['Auto Name All References for Assemblies with no reference', nameless, nameAfterRun],
    ['Auto Name All References for Assemblies with setup', withSetup, nameAfterRun],
    ["Add Run Distance Tracking Source Record for all Assemblies where it's missing", untracked, addRunDistance],
  ] as const;
  return (
    <>
      <div className="flex gap-4">
        <CountField label="Page:" value={page} onChange={setPage} />
        <CountField label="Per Page:" value={perPage} onChange={setPerPage} />
      </div>
      <div className="flex flex-wrap gap-2">
        {batches.map(([label, assemblies, repairOf]) => (
          <Button key={label} disabled={isPending} onClick={() => void repair(assemblies.map(repairOf))}>
            {label} ({assemblies.length})
          </Button>
        ))}
      </div>
      {report}
      <p>Assemblies with setup but no tracking source records:</p>
      <CheckTable
        rows={data && untracked}
        isError={isError}
        columns={columns}
        empty="Every assembly of this page counts its runs"
        repair={repair}
      />
    </>
  );
}
