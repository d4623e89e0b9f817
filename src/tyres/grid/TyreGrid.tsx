import { type ReactNode, useMemo, useState } from 'react';
import { corners } from '../../domain/corners.ts';
import { useHasSelectionFailed } from '../../runs/selection/useHasSelectionFailed.ts';
import { dataStateText } from '../../ui/DataState.tsx';
import { LabelledToggle } from '../../ui/form/LabelledToggle.tsx';
import { ToolbarSeparator } from '../../ui/form/ToolbarSeparator.tsx';
import type { ColumnChoice } from '../../ui/grid/columns/useColumnChoice.ts';
import { EditableGrid } from '../../ui/grid/editing/EditableGrid.tsx';
import type { TableProps } from '../../ui/grid/Table.tsx';
import type { TyreViewConfig } from '../colours/view-config.ts';
import type { TyreStatusEntry } from '../fields/tyre-status.ts';
import type { TyreGridRow } from './tyre-grid-row.ts';
import type { StatusContext } from './tyreStatusEditColumn.tsx';

/** Two lines of values. A tyre's row has one. */
const SET_ROW_HEIGHT = 44;

interface TyreGridProps extends Omit<TableProps<TyreGridRow>, 'ref' | 'rowData' | 'columnDefs' | 'context'> {
  rows: readonly TyreGridRow[];
  choice: ColumnChoice<TyreGridRow>;
  viewConfig: TyreViewConfig;
  statuses: { statuses: readonly TyreStatusEntry[]; isError: boolean };
  contestantID: string | null | undefined;
  /** Stand before the switches that every tyre grid has. */
  controls?: ReactNode;
  /** Enter goes to the next field, as at the end of a scanned code. */
  entersNext?: boolean;
  /** Further values for the cells; the same object while nothing changed. */
  context?: object;
}

const isScrapped = (row: TyreGridRow) =>
  row.isTyreSet ? corners.every((corner) => row[`tyre${corner}`]?.BTyreScrapped) : !!row.BTyreScrapped;

const rowHeight: TableProps<TyreGridRow>['getRowHeight'] = ({ data }) => (data?.isTyreSet ? SET_ROW_HEIGHT : undefined);
// Two lines of fields fill such a row; a single value stands between them.
const rowClass: TableProps<TyreGridRow>['getRowClass'] = ({ data }) => (data?.isTyreSet ? 'tyre-set' : undefined);

/** `hasFailed` when nobody could read what there is to select. */
function chooseFirst(hasFailed: boolean) {
  const choices = { data: hasFailed ? undefined : [], isError: hasFailed };
  return {
    overlayNoRowsTemplate: dataStateText(choices, 'No contestant selected'),
    notice: dataStateText(choices, 'Please select a contestant above to show tyres.'),
  };
}

const emptyWords = (hasScrapped: boolean) =>
  hasScrapped
    ? { overlayNoRowsTemplate: 'All tyres here are scrapped', emptyHint: 'They are hidden.' }
    : { overlayNoRowsTemplate: 'No tyres yet' };

/** A grid of tyres and sets. */
export function TyreGrid({
  rows,
  viewConfig,
  statuses: { statuses, isError },
  contestantID,
  controls,
  context: given,
  ...grid
}: TyreGridProps) {
  const hasFailed = useHasSelectionFailed();
  const [showsScrapped, setShowsScrapped] = useState(true);
  const shown = useMemo(() => (showsScrapped ? rows : rows.filter((row) => !isScrapped(row))), [rows, showsScrapped]);
  const context = useMemo(
    (): Omit<StatusContext, 'isEditable'> => ({
      ...given,
      viewConfig,
      statuses,
      statusProblem: isError ? 'The server does not offer tyre statuses yet.' : undefined,
    }),
    [given, viewConfig, statuses, isError],
  );
  return (
    <EditableGrid
      {...grid}
      rows={shown}
      context={context}
      // They may come after the columns have got their widths.
      fitsFor={statuses.length > 0 && statuses}
      {...(contestantID ? emptyWords(rows.length > 0) : chooseFirst(hasFailed))}
      controls={
        <>
          {controls}
          <LabelledToggle enabled={showsScrapped} setEnabled={setShowsScrapped} label="Show scrapped" />
          <ToolbarSeparator />
        </>
      }
      className="[&_.tyre-set_.ag-cell]:leading-[42px]! [&_.tyre-set_.ag-selection-checkbox]:h-[42px]!"
      getRowHeight={rowHeight}
      getRowClass={rowClass}
    />
  );
}
