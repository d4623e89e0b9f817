/*
 * Waits for its turn to draw, then turns the loaded runs into the rows and columns of a grid. Runs
 * are sorted first; rows come from their laps, columns from their heads and the configured fields.
 * Both are kept apart so that a new lap needn't rebuild the columns.
 */
import type { GetRowIdParams } from 'ag-grid-community';
import { memo, use, useDeferredValue, useEffect, useMemo, useState } from 'react';
import { cancelDrawing, drawInTurn } from '../../ui/domain/drawInTurn.ts';
import { Table } from '../../ui/grid/Table.tsx';
import { useUnlessEqual } from '../../ui/useUnlessEqual.ts';
import { TabNodeContext } from '../../workspace/TabNodeContext.ts';
import { useKpiOverviewContext } from '../data/contexts.tsx';
import { useWhileShown } from '../plots/useWhileShown.ts';
import type { KpiTableTabConfig } from './kpi-table-config.ts';
import { columnsOf, headsOf, inOrder, type KpiTableRow, rowsOf } from './kpi-table-data.ts';

/**
 * The lap position identifies a row, so the grid can match new data to the rows it already shows.
 */
const getRowId = ({ data }: GetRowIdParams<KpiTableRow>) => data.lap;

/** The laps of all loaded runs side by side. Building the grid takes long, so the plots that wait are drawn before. */
export const KpiTablePanel = memo(function KpiTablePanel() {
  const [isMyTurn, setIsMyTurn] = useState(false);
  useEffect(() => {
    // An empty object serves as a unique key: the cleanup cancels the drawing by the same
    // reference.
    const place = {};
    drawInTurn(place, () => setIsMyTurn(true));
    return () => void cancelDrawing(place);
  }, []);
  return isMyTurn && <KpiTable />;
});

function KpiTable() {
  const config: KpiTableTabConfig | undefined = use(TabNodeContext).node?.getConfig();
  const loaded = useKpiOverviewContext((data) => data.loadedRunSheets);
  // Clicks and keys go before the table.
  const runs = useDeferredValue(useWhileShown(loaded));
  // Must stay the same array while the runs do, since `useRows` compares it by identity.
  const ordered = useMemo(() => inOrder(runs), [runs]);
  const rowData = useRows(ordered);
  // `headsOf` makes new objects each time; keeping equal ones spares the columns a rebuild.
  const heads = useUnlessEqual(headsOf(ordered));
  const fields = config?.fields;
  const columnDefs = useMemo(() => columnsOf(heads, fields), [heads, fields]);
  return (
    <Table<KpiTableRow>
      columnDefs={columnDefs}
      rowData={rowData}
      getRowId={getRowId}
      headerHeight={25}
      groupHeaderHeight={25}
      preventResize
      hideMenuButton
      overlayNoRowsTemplate="No runs selected"
      emptyHint="Choose some in the run tree."
    />
  );
}

/**
 * Hands the previous rows to `rowsOf`, which reuses those without changes.
 */
function useRows(runs: ReturnType<typeof inOrder>) {
  const [last, setLast] = useState<{ runs?: typeof runs; rows: KpiTableRow[] }>({ rows: [] });
  // Ends the extra render that setting state while rendering causes.
  if (last.runs === runs) return last.rows;
  const rows = rowsOf(runs, last.rows);
  setLast({ runs, rows });
  return rows;
}
