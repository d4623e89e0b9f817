import { cn } from '../../ui/cn.ts';
import { CarCell } from './CarCell.tsx';
import type { Car, Cell } from './car.ts';

interface CellRowProps {
  car: Car;
  cells: readonly Cell[];
  /** What stands before them; their names for assistive technology are made of it. */
  label: string;
  /** Where the paths of their values begin. */
  at?: string;
  /** Comes before their names: "Front Left". */
  place?: string;
  hideUnits?: boolean;
}

const captionOf = (cell?: Cell) =>
  typeof cell === 'object' && 'text' in cell && typeof cell.text === 'string' ? cell.text : undefined;

/** Fields can be narrow, since people can look into them. */
const isReadOnly = (cell: Cell) =>
  typeof cell === 'object' && ('calculate' in cell || ('value' in cell && cell.isRead));

/** How narrow a cell may become. */
function leastWidthOf(cell: Cell) {
  if (isReadOnly(cell)) return 'min-w-fit';
  return typeof cell === 'object' && 'suffix' in cell && typeof cell.suffix === 'function' ? 'min-w-min' : 'min-w-0';
}

/** Cells that share the width. A text before a value names it, and takes no more than it needs. */
export function CellRow({ car, cells, label, at, place = '', hideUnits }: CellRowProps) {
  const values = cells.filter((cell) => captionOf(cell) === undefined);
  // "Camber / shim / real" names three.
  const parts = label.split(/ ?\/ ?/);
  return (
    <div
      className={cn(
        'flex min-w-0 flex-1 flex-wrap items-center gap-1',
        // Three values with two names among them.
        cells.length === 5 && '[--field-padding:2px]',
      )}
    >
      {cells.map((cell, index) => {
        const part = parts.length === values.length ? parts[values.indexOf(cell)] : label;
        const isCaption = values.length > 0 && captionOf(cell) !== undefined;
        return (
          <div key={index} className={isCaption ? 'shrink-0' : cn('flex-1', leastWidthOf(cell))}>
            <CarCell
              car={car}
              cell={cell}
              at={at}
              hideUnits={hideUnits}
              aria-label={`${place} ${captionOf(cells[index - 1]) ?? part}`.trim()}
            />
          </div>
        );
      })}
    </div>
  );
}
