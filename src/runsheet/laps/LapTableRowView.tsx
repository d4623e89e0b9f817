import { memo } from 'react';
import { pathOf } from '../../api/edits/record-path.ts';
import { getContrastYIQ } from '../../domain/colours.ts';
import { draftAt } from '../../records/draftAt.ts';
import { useRunSheetContext } from '../../runs/data/RunSheetContext.tsx';
import { CustomTooltipWrapper } from '../../ui/CustomTooltipWrapper.tsx';
import { cn } from '../../ui/cn.ts';
import { keptCell } from '../../ui/grid/WideTable.tsx';
import { Icon } from '../../ui/Icon.tsx';
import { TriangleAlert } from '../../ui/icons.ts';
import { useVisibleOnce } from '../../ui/useVisibleOnce.ts';
import { LapCellField, type LapCellFieldProps, lapValuePath } from './LapCellField.tsx';
import { type LapTable, useLapTable } from './LapTableContext.ts';
import type { LapCellProps } from './lap-columns.tsx';
import { lapMarks } from './lap-marks.ts';
import type { LapTableRow } from './lap-rows.ts';
import { RowActions } from './RowActions.tsx';
import type { ShownColumn } from './shown-columns.ts';
import type { PlacedRow } from './useLapRows.ts';

/** Rows lay themselves out: in a table that lays out all its cells together, each letter takes ten times as long. */
export const rowClass = 'grid h-6 grid-cols-(--lap-columns) border-b border-line-soft bg-inherit print:table-row';
export const cellClass =
  'min-w-0 px-1.5 text-right leading-[23px] whitespace-nowrap print:border-b print:border-line-soft print:px-0.5';
export const alignment = { left: 'text-left', center: 'text-center' } as const;

interface LapTableRowViewProps extends Omit<PlacedRow, 'key'> {
  rowKey: string;
  columns: readonly ShownColumn[];
  /** The first of the rows that are no laps yet. */
  isFirstEmpty: boolean;
  /** It needn't come near the screen first. */
  isFromStart: boolean;
}

/** px above and below the screen in which rows are drawn: Tab and the arrow keys always find the next one. */
const NEAR = 400;

/** A lap, empty until it comes near the screen. */
export const LapTableRowView = memo(({ isFromStart, ...props }: LapTableRowViewProps) => {
  const { row, rowKey, index, isFirstEmpty } = props;
  const [isVisible, ref] = useVisibleOnce(NEAR, NEAR, { fromStart: isFromStart });
  return (
    <tr
      ref={ref}
      data-row={rowKey}
      aria-label={row._id ? `Lap ${row.NLapRun ?? index + 1}` : 'New lap'}
      className={cn(
        rowClass,
        // The ring of a field may reach over the edge.
        'bg-surface [contain-intrinsic-height:24px] [content-visibility:auto] [overflow-clip-margin:2px] hover:bg-hover',
        !row._id && 'print:hidden',
        isFirstEmpty && 'h-[25px] border-t border-t-muted border-dashed',
      )}
    >
      {isVisible && <Cells {...props} />}
    </tr>
  );
});

/** They redraw when something in the lap changes, or when one of its times becomes or ceases to be the best. */
function Cells({ row, rowKey, index, isGhost, columns }: Omit<LapTableRowViewProps, 'isFromStart'>) {
  const table = useLapTable();
  const marks = useRunSheetContext((view) => lapMarks(row, view));
  const lap = row.NLapRun ?? index + 1;
  return (
    <>
      {columns.map((column) => {
        if (column.isPresent?.(row, column.place) === false) return <td key={column.key} className={cellClass} />;
        const at = { table, place: column.place, marks };
        const ground = column.ground?.(row, at);
        const best = column.best?.(marks, column.place);
        const isEdited = !isGhost && isEditing(column, row, table);
        return (
          <td
            key={column.key}
            data-column={column.key}
            className={cn(
              cellClass,
              column.align && alignment[column.align],
              column.clips && 'truncate',
              column.kept && keptCell,
              !isEdited && column.look?.(row, at),
              (isEdited || column.field === 'LAPTYPE' || column.field === 'TRACK_LAYOUT') && 'px-0',
            )}
            style={ground ? { backgroundColor: ground, color: getContrastYIQ(ground), ...column.kept } : column.kept}
          >
            <Content
              column={column}
              row={row}
              rowKey={rowKey}
              index={index}
              marks={marks}
              isEdited={isEdited}
              name={`${column.name}, lap ${lap}`}
            />
            {best && <span className="sr-only">{best}</span>}
          </td>
        );
      })}
      {table.isManual && (
        <td data-column="actions" className={cn(cellClass, 'px-0 print:hidden')}>
          {row._id && table.isEditable && <RowActions lap={row} actions={table.actions} />}
        </td>
      )}
    </>
  );
}

const isEditing = ({ edit }: ShownColumn, row: LapTableRow, { isManual }: LapTable) =>
  !!edit && (isManual || !!edit.isAlways) && (!!row._id || (isManual && !edit.needsLap));

type ContentProps = Omit<LapCellProps, 'place'> & { column: ShownColumn; isEdited: boolean };

function Content({ column, isEdited, ...cell }: ContentProps) {
  const table = useLapTable();
  const { Cell, text, place } = column;
  const at = { table, place };
  const warning = column.warning?.(table);
  if (warning) return <Icon icon={TriangleAlert} className="text-warning" content={warning} />;
  if (isEdited) return <EditedValue column={column} {...cell} />;
  if (Cell) return <Cell place={place} {...cell} />;
  return (
    <CustomTooltipWrapper content={column.toolTip?.(cell.row, at) || undefined} className="cursor-default">
      {text?.(cell.row, at)}
    </CustomTooltipWrapper>
  );
}

function EditedValue({ column, row, rowKey, name, marks }: Omit<ContentProps, 'isEdited'>) {
  const table = useLapTable();
  const { edit, place, align } = column;
  const at = { table, place };
  if (!edit) return null;
  const value = edit.value(row, at) ?? '';
  // Where a typed value shows, the calculated one that the look is about does not.
  const look = (!(edit.toData && value !== '') && column.look?.(row, { ...at, marks })) || undefined;
  const path = row._id && lapValuePath(row._id, edit.path(at));
  // Without a value it is forgotten.
  const draft: LapCellFieldProps['keepDraft'] = (typed, typing) =>
    path && table.runSheetID
      ? draftAt('UpdateRunsheetMutation', table.runSheetID, pathOf(path))(typed, typing)
      : table.writer.keepDraft(rowKey, typed === undefined ? undefined : edit.toLap?.(typed, row, at));
  return (
    <LapCellField
      aria-label={name}
      runSheetID={table.runSheetID}
      type={edit.type}
      unit={edit.unit}
      isSigned={edit.isSigned}
      limitDecimals={edit.decimals}
      fixedDecimals={edit.fixedDecimals?.(at)}
      currentServerValue={value}
      placeholder={edit.placeholder?.(row, at)}
      isProposed={edit.isProposed?.(row)}
      disabled={!table.isEditable}
      hideUnits
      textAlign={align ?? 'right'}
      // Where a lap can be typed in, it shows.
      quiet={!!row._id}
      isNewLap={!row._id}
      keepDraft={edit.type === 'text' ? draft : undefined}
      {...(path
        ? {
            path,
            fromStored: edit.fromStored && ((stored) => edit.fromStored?.(stored, at)),
          }
        : { isWaiting: value !== '' && table.writer.hasLap(rowKey) })}
      className={cn('h-[23px] print:h-auto', look)}
      standInClass={look?.includes('text-') ? undefined : 'text-muted'}
      save={async (typed, typing) => {
        // Nothing typed into the row below the laps is no lap.
        if (typed === null && !row._id && !table.writer.hasLap(rowKey)) return;
        if (edit.toData) await table.writer.saveData(rowKey, edit.toData(typed, at), typing);
        else if (edit.toLap) await table.writer.save(rowKey, (lap) => edit.toLap?.(typed, lap, at) ?? {}, typing);
      }}
    />
  );
}
