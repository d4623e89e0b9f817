/*
 * Joins the tyres of an event with their sets and statuses into grid rows, and gives the same
 * tyres out as a CSV file. The event data comes first; the ids taken from it ask for the statuses,
 * and both together make the rows. The export goes its own way: it puts the tyres in order with
 * `dmsbTyreOrder` when its button is clicked, and doesn't read the rows of the grid.
 */
import { useMemo } from 'react';
import { useSelection } from '../../frame/SelectionContext.tsx';
import { DataState } from '../../ui/DataState.tsx';
import { useMileageUnit } from '../../ui/form/useMileageUnit.ts';
import { useColumnChoice } from '../../ui/grid/columns/useColumnChoice.ts';
import { dmsbFileName, dmsbRows, dmsbTyreOrder, downloadDmsbCsv, tyresBySet } from '../event/dmsb-list.ts';
import { useEventTyreTableData } from '../event/useEventTyreTableData.ts';
import { useTyreStatuses } from '../fields/tyre-status.ts';
import { TyreGrid } from '../grid/TyreGrid.tsx';
import { tyreRow } from '../grid/tyre-rows.ts';
import { tyreColumnLabels } from '../grid/tyreTableColumns.tsx';
import { usePressureUnitOfTyres } from '../grid/usePressureUnitOfTyres.ts';
import { useTyreSaving } from '../grid/useTyreSaving.ts';
import { scanningColumns } from './scanning-columns.ts';

/** A row for each tyre of the event in each of its sets, and Enter goes on: whole sets are scanned without a look at the screen. */
export function BarcodeScanningPage() {
  const { selection } = useSelection();
  const { eventID, contestantID } = selection;
  const { data, isLoading, isError } = useEventTyreTableData({ selection });
  const { event, contestant, sortedEventTyres, tyreSetEvent, tyresWithoutSet, viewConfig } = data;
  const mileageUnit = useMileageUnit() ?? 'KILOMETRES';
  const [pressureUnit] = usePressureUnitOfTyres();
  const { saveTyre, saveSet } = useTyreSaving(true);

  const tyres = useMemo(
    () => tyresBySet(tyreSetEvent, sortedEventTyres, tyresWithoutSet),
    [tyreSetEvent, sortedEventTyres, tyresWithoutSet],
  );
  // A tyre in two sets is in `tyres` twice, so entries for A, B and A ask for the statuses of A
  // and B only.
  const ids = useMemo(() => [...new Set(tyres.map(({ tyre }) => tyre._id))], [tyres]);
  const statuses = useTyreStatuses(ids, ids.length > 0);
  const { statusByTyre } = statuses;
  // Tyre t1 in the sets s1 and s2 gives the row ids `t1 s1` and `t1 s2`, which keeps its two rows
  // apart. A tyre without a set gets no rowID here.
  const rows = useMemo(
    () =>
      tyres.map(({ tyre, set }) => ({
        ...tyreRow(tyre, statusByTyre, set && [set]),
        ...(set && { rowID: `${tyre._id} ${set._id}` }),
      })),
    [tyres, statusByTyre],
  );

  const columns = useMemo(
    () => scanningColumns({ saveTyre, saveSet }, { mileageUnit, pressureUnit }),
    [saveTyre, saveSet, mileageUnit, pressureUnit],
  );
  const choice = useColumnChoice('barcodeScanning', columns, { labels: tyreColumnLabels });

  // Without an event or a contestant there is nothing to wait for, and the grid is drawn at once.
  // This return has to stay below the hooks, as React needs them in the same order at each render.
  if (eventID && contestantID && (isError || isLoading)) return <DataState data={undefined} isError={isError} />;
  const exportList = () =>
    downloadDmsbCsv(
      dmsbRows(dmsbTyreOrder(tyreSetEvent, sortedEventTyres, tyresWithoutSet), contestant?.startNumber),
      dmsbFileName(event?.name, contestant?.startNumber),
    );
  return (
    <TyreGrid
      tableTestID="barcode-scanning"
      rows={rows}
      choice={choice}
      viewConfig={viewConfig}
      statuses={statuses}
      contestantID={contestantID}
      entersNext
      actions={[{ title: 'Export DMSB', onClick: exportList }]}
    />
  );
}
