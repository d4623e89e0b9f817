import { type KeyboardEvent, useMemo } from 'react';
import { cn } from '../../ui/cn.ts';
import { Battery, Fuel, Zap } from '../../ui/icons.ts';
import { BestRows } from './BestRows.tsx';
import { type EventInfo, useLapTable } from './LapTableContext.ts';
import { alignment, cellClass, LapTableRowView } from './LapTableRowView.tsx';
import { shownColumns } from './shown-columns.ts';
import { useLapRows } from './useLapRows.ts';

const icons = { FUEL: Fuel, SOC: Battery, ENERGY: Zap };

/** px, of the three buttons of a row. */
const ACTIONS = 76;

/** The field in the same column of a neighbouring row. */
function focusBeside(cell: Element, isAfter: boolean) {
  const row = cell.closest('tr');
  const beside = isAfter ? row?.nextElementSibling : row?.previousElementSibling;
  const same = [...(beside?.children ?? [])].find(
    (one) => one.getAttribute('data-column') === cell.getAttribute('data-column'),
  );
  same?.querySelector<HTMLElement>('input, select, [tabindex="0"]')?.focus();
}

/** Enter ends an entry and goes on in the next lap, with Shift in the one before. */
function goOn({ key, shiftKey, target, nativeEvent }: KeyboardEvent, isReversed: boolean) {
  const cell = (target as Element).closest('td[data-column]');
  if (key !== 'Enter' || nativeEvent.isComposing || !cell || !(target instanceof HTMLInputElement)) return;
  // By then the row below a new lap is there. A timer would come after the next keys of a fast hand.
  queueMicrotask(() => focusBeside(cell, shiftKey === isReversed));
}

export function LapTable({ event }: { event: EventInfo | undefined }) {
  const table = useLapTable();
  const rows = useLapRows(event);
  const { block, options, sectorCount, isManual } = table;
  const columns = useMemo(() => shownColumns({ block, options, sectorCount }), [block, options, sectorCount]);
  const hasWide = columns.some(({ isWide }) => isWide);
  const isReversed = !!options.reverseLapRows;
  const shown = isReversed ? rows.toReversed() : rows;
  const firstEmpty = rows.find(({ row }) => !row._id);
  const width = columns.reduce((sum, column) => sum + column.width, isManual ? ACTIONS : 0);
  return (
    <table
      className="w-full table-fixed border-separate border-spacing-0 tabular-nums"
      style={{ minWidth: width }}
      onKeyDown={(event) => goOn(event, isReversed)}
    >
      <thead>
        <tr className="h-6">
          {columns.map(({ key, width, isWide, label, name, icon, align }) => {
            const Glyph = icon && icons[icon];
            return (
              <th
                key={key}
                title={name}
                style={isWide ? undefined : { width }}
                className={cn(cellClass, 'truncate text-2xs font-medium text-muted', align && alignment[align])}
              >
                {Glyph && <Glyph size={12} className="inline" aria-hidden />} {label}
              </th>
            );
          })}
          {isManual && <th className={cellClass} style={{ width: ACTIONS }} aria-label="Actions" />}
          {!hasWide && <th className={cellClass} aria-label="Nothing" />}
        </tr>
        {options.showStats && (
          <BestRows
            columns={columns}
            showTheoretical={options.showSessionTheo}
            spare={Number(isManual) + Number(!hasWide)}
          />
        )}
      </thead>
      <tbody>
        {shown.map(({ key, ...placed }) => (
          <LapTableRowView
            key={key}
            rowKey={key}
            {...placed}
            columns={columns}
            isFirstEmpty={placed.row === firstEmpty?.row}
          />
        ))}
      </tbody>
    </table>
  );
}
