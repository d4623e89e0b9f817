import { sumBy } from 'es-toolkit';
import { type CSSProperties, memo, useMemo } from 'react';
import { cn } from '../../ui/cn.ts';
import { keptCell, keptHead } from '../../ui/grid/WideTable.tsx';
import { Battery, Fuel, Zap } from '../../ui/icons.ts';
import { BestRows } from './BestRows.tsx';
import { goOn } from './goOn.ts';
import { type EventInfo, useLapTable } from './LapTableContext.ts';
import { alignment, cellClass, LapTableRowView, rowClass } from './LapTableRowView.tsx';
import { RunClosedContext } from './RunClosedContext.ts';
import { type ShownColumn, shownColumns } from './shown-columns.ts';
import { useIsRunClosed } from './useIsRunClosed.ts';
import { useLapRows } from './useLapRows.ts';

const icons = { FUEL: Fuel, SOC: Battery, ENERGY: Zap };

/** px, of the three buttons of a row. */
const ACTIONS = 76;
/** px more for comments, on paper and where the table is too wide for its place anyway. */
const COMMENT = 60;
const widthOnPaper = ({ width, isWide }: ShownColumn) => (isWide ? width + COMMENT : width);
/** As many rows are drawn with the table, and the others when they come near the screen. */
const AT_FIRST = 30;

interface LapTableProps {
  event: EventInfo | undefined;
}

/** The runs beside this one change with every lap of the session, and the table only when one of them ends this run. */
export const LapTable = (props: LapTableProps) => (
  <RunClosedContext value={useIsRunClosed()}>
    <Table {...props} />
  </RunClosedContext>
);

const Table = memo(({ event }: LapTableProps) => {
  const table = useLapTable();
  const rows = useLapRows(event);
  const { block, options, sectorCount, isManual } = table;
  const columns = useMemo(() => shownColumns({ block, options, sectorCount }), [block, options, sectorCount]);
  const hasWide = columns.some(({ isWide }) => isWide);
  const isReversed = !!options.reverseLapRows;
  const shown = isReversed ? rows.toReversed() : rows;
  const firstEmpty = rows.find(({ row }) => !row._id);
  const least = sumBy(columns, ({ width }) => width) + (isManual ? ACTIONS : 0);
  const tracks = [
    ...columns.map(({ width, isWide }) => (isWide ? `minmax(${width}px, 1fr)` : `${width}px`)),
    isManual && `${ACTIONS}px`,
    !hasWide && '1fr',
  ];
  return (
    <table
      className="block w-full tabular-nums print:table print:min-w-0! print:table-fixed print:text-2xs"
      style={
        {
          minWidth: hasWide ? `max(${least}px, min(${least + COMMENT}px, 99 * (${least}px - 100%)))` : least,
          '--lap-columns': tracks.filter(Boolean).join(' '),
        } as CSSProperties
      }
      onKeyDown={(event) => goOn(event, isReversed)}
    >
      {/* Paper can't be scrolled: there all columns share its width, and the head comes again on each page. */}
      <colgroup className="hidden print:table-column-group">
        {columns.map((column) => (
          <col key={column.key} style={{ width: `${(widthOnPaper(column) / sumBy(columns, widthOnPaper)) * 100}%` }} />
        ))}
      </colgroup>
      <thead className={cn('block bg-surface print:table-header-group', keptHead)}>
        <tr className={rowClass}>
          {columns.map(({ key, isWide, label, name, icon, align, kept }) => {
            const Glyph = icon && icons[icon];
            return (
              <th
                key={key}
                title={name}
                style={isWide ? undefined : kept}
                className={cn(
                  cellClass,
                  'truncate text-2xs leading-[23px] font-medium text-muted',
                  align && alignment[align],
                  kept && keptCell,
                )}
              >
                {Glyph && <Glyph size={12} className="inline" aria-hidden />} {label}
              </th>
            );
          })}
          {isManual && <th className={cn(cellClass, 'print:hidden')} aria-label="Actions" />}
        </tr>
        {options.showStats && <BestRows columns={columns} showTheoretical={options.showSessionTheo} />}
      </thead>
      <tbody className="block print:table-row-group">
        {shown.map(({ key, ...placed }, place) => (
          <LapTableRowView
            key={key}
            rowKey={key}
            {...placed}
            columns={columns}
            isFirstEmpty={placed.row === firstEmpty?.row}
            // Who types in a lap goes on in the next row at once.
            isFromStart={place < AT_FIRST || !placed.row._id}
          />
        ))}
      </tbody>
    </table>
  );
});
