/*
 * Lists the runs of one used part in a dialog, each with a way to its assembly. The runs arrive
 * with the part, so nothing is loaded here. The columns that need no component state are made once
 * at the top, and the component adds the action column, which needs the router. Whether the dialog
 * exists is up to the caller, who is told through onClose.
 */
import type { ColDef } from 'ag-grid-community';
import { useMemo } from 'react';
import { useNavigate } from 'react-router';
import { present } from '../../domain/guards.ts';
import { assembliesPaths } from '../../frame/base/paths.ts';
import { DialogShell } from '../../ui/dialog/DialogShell.tsx';
import { actionsColumn } from '../../ui/grid/actionsColumn.ts';
import { Table } from '../../ui/grid/Table.tsx';
import { distanceText, durationText, type UsedPart, type UseInRun } from './used-parts.ts';

/**
 * Typing the field as a key of UseInRun makes a misspelt column a compile error instead of an
 * empty one.
 */
const named = (headerName: string, field: keyof UseInRun): ColDef<UseInRun> => ({
  headerName,
  field,
  flex: 1,
  // Replaces an empty text with the dash as well as null.
  valueFormatter: ({ value }) => value || '-',
});
/**
 * Filtering is off because a filter would compare the raw number and not the formatted text in the
 * cell.
 */
const figure = (headerName: string, field: keyof UseInRun, text: (value: number | null) => string) =>
  ({
    headerName,
    field,
    width: 120,
    type: 'figures',
    filter: false,
    valueFormatter: ({ value }) => text(value),
  }) satisfies ColDef<UseInRun>;

const columns = [
  named('Run', 'runName'),
  named('Car Setup', 'carSetupTitle'),
  named('Assembly', 'assemblyName'),
  figure('Run time', 'runTime', durationText),
  figure('Mileage', 'mileage', distanceText),
];

/** The runs of an event that a part was on the car for. */
export function RunsOfPartDialog({ used, onClose }: { used: UsedPart; onClose: () => void }) {
  const navigate = useNavigate();
  // The part may be missing; both names are then undefined and the title ends in 'Part'.
  const { displayName, reference } = used.part ?? {};
  const columnDefs = useMemo<ColDef<UseInRun>[]>(
    () => [
      ...columns,
      {
        ...actionsColumn,
        width: 44,
        // The value of this cell is an object of handlers. A run without an assembly gets none, so
        // there is nothing to open from it.
        valueGetter: ({ data }) =>
          data?.assemblyID && {
            // TypeScript doesn't carry the check of assemblyID into the callback, hence the
            // fallback; the callback is only made where the id is set.
            onEditClick: () => navigate(assembliesPaths.getIdPath({ id: data.assemblyID ?? '' })),
          },
      } as ColDef<UseInRun>,
    ],
    [navigate],
  );
  // Keeps the same row array between renders until another record is passed.
  const runs = useMemo(() => present(used.runs), [used]);
  return (
    <DialogShell
      open
      title={`Run sheets, Car setups and Assemblies — ${displayName ?? reference ?? 'Part'}`}
      onCloseRequest={onClose}
      closeButton={{ onClick: onClose, testId: 'runs-of-part-close' }}
      className="w-[min(1900px,95vw)]"
    >
      <div className="h-[min(800px,75vh)]">
        <Table<UseInRun>
          hideMenuButton
          preventResize
          columnDefs={columnDefs}
          rowData={runs}
          overlayNoRowsTemplate="No runs yet"
        />
      </div>
    </DialogShell>
  );
}
