/*
 * Loads the usage of one part and shows it as a plot above a grid whose groups fold. The grid gets
 * a flat list: usageRows walks the tree and adds what is below a group if its id is among the
 * expanded ones. Folding therefore changes just that list of ids, from which the rows are computed
 * anew. The hooks stand before the early returns, since React needs them in the same order on each
 * render.
 */
import type { ColDef, ICellRendererParams } from 'ag-grid-community';
import { useMemo, useState } from 'react';
import { useNavigate } from 'react-router';
import { suffixForTypedUnit } from '../../domain/display-units.ts';
import { convertServerValueToDisplayString } from '../../domain/values.ts';
import { assembliesPaths } from '../../frame/base/paths.ts';
import { CustomTooltipWrapper } from '../../ui/CustomTooltipWrapper.tsx';
import { DataState } from '../../ui/DataState.tsx';
import { actionsColumn } from '../../ui/grid/actionsColumn.ts';
import { Expand } from '../../ui/grid/Expand.tsx';
import { Table } from '../../ui/grid/Table.tsx';
import { TriangleAlert } from '../../ui/icons.ts';
import { WarningMessage } from '../../ui/WarningMessage.tsx';
import { neverUsed, PartMileagePlot } from './PartMileagePlot.tsx';
import type { PartUsageProps } from './PartUsageHistoryPanel.tsx';
import { type UsageRow, usageRows } from './usage-rows.ts';
import { usePartUsage } from './usePartUsage.ts';

type Cell = ICellRendererParams<UsageRow>;

/**
 * Field, header, level and width of each folding column. The level has to match that of the row
 * for the cell to get its fold button.
 */
const groups = [
  ['raceSeriesName', 'Race Series', 'raceSeries', { flex: 3, minWidth: 110 }],
  ['seasonName', 'Season', 'season', { flex: 1, minWidth: 76 }],
  ['eventName', 'Event', 'event', { flex: 3, minWidth: 120 }],
  ['sessionName', 'Session', 'session', { flex: 1, minWidth: 64 }],
] as const;

/** The mileage of a part as a plot, and run by run. */
export function PartUsageTree({ part, mileageUnit, mileageDecimals }: PartUsageProps) {
  const navigate = useNavigate();
  const { tree, corrections, now, isLoading, isError, isUsed } = usePartUsage(part._id);
  // Ids are paths such as /GT/2027/Monza, so an id tells which groups it lies below.
  const [expandedIDs, setExpandedIDs] = useState<readonly string[]>([]);
  const rows = useMemo(() => usageRows(tree, expandedIDs), [tree, expandedIDs]);
  // Brings the open ids to the cell renderers through the grid's context. The columns needn't
  // depend on them and keep their identity when a group folds.
  const context = useMemo(() => ({ expandedIDs }), [expandedIDs]);

  const columns = useMemo<ColDef<UsageRow>[]>(() => {
    // Both use the updater form of the setter, so they work on the current ids although the memo
    // doesn't list them. The added slash keeps siblings apart: closing /GT/1 also closes /GT/1/Spa
    // but leaves /GT/12 open.
    const fold = {
      addToExpandedList: (id: string) => setExpandedIDs((ids) => [...ids, id]),
      // What is below it closes, too.
      removeFromExpandedList: (id: string) =>
        setExpandedIDs((ids) => ids.filter((one) => !`${one}/`.startsWith(`${id}/`))),
    };
    const plain = { sortable: false, filter: false } as const;
    return [
      ...groups.map(
        ([field, headerName, level, width]): ColDef<UsageRow> => ({
          ...plain,
          ...width,
          field,
          headerName,
          // A group folds in the column of its own level, and the names repeated from above it are
          // muted. A run has no level, so it gets no fold button.
          cellRenderer: (cell: Cell) =>
            cell.data?.level === level ? (
              <Expand {...cell} {...fold} />
            ) : (
              <span className="text-muted">{cell.value}</span>
            ),
        }),
      ),
      { ...plain, field: 'runName', headerName: 'Run', flex: 2, minWidth: 84 },
      {
        ...plain,
        field: 'mileage',
        headerName: 'Mileage',
        width: 80,
        cellClass: 'text-right tabular-nums',
        cellRenderer: ({ data }: Cell) => {
          // usageRows gives a race series no mileage, so its cell stays empty instead of showing
          // the warning.
          if (!data || data.level === 'raceSeries') return null;
          const text = `${data.run ? 'Run' : 'Event'} has no mileage`;
          // Catches a mileage of 0 as well as a missing one.
          if (!data.mileage)
            return (
              <CustomTooltipWrapper content={text}>
                <TriangleAlert size={14} className="text-warning" aria-label={text} />
              </CustomTooltipWrapper>
            );
          const value = convertServerValueToDisplayString({
            value: data.mileage,
            typedUnit: mileageUnit,
            limitDecimals: mileageDecimals,
          });
          return value + suffixForTypedUnit(mileageUnit);
        },
      },
      {
        ...actionsColumn,
        width: 44,
        // Groups have no run and so get no edit action. A run leads to the assembly of the car
        // that was driven.
        valueGetter: ({ data }) =>
          data?.run && { onEditClick: () => navigate(assembliesPaths.getIdPath({ id: data.run?.assemblyID ?? '' })) },
      } as ColDef<UsageRow>,
    ];
  }, [navigate, mileageUnit, mileageDecimals]);

  // Loading and errors come first, so that the warning about an unused part appears just when an
  // answer has come without an error.
  if (isLoading || isError) return <DataState data={undefined} isError={isError} />;
  if (!isUsed) return <WarningMessage text={neverUsed} />;
  return (
    <>
      <PartMileagePlot tree={tree} corrections={corrections} now={now} part={part} mileageUnit={mileageUnit} />
      <div className="h-100">
        <Table<UsageRow>
          preventResize
          hideMenuButton
          getRowId={({ data }) => data._id}
          columnDefs={columns}
          rowData={rows}
          context={context}
        />
      </div>
    </>
  );
}
