import { sum, sumBy } from 'es-toolkit';
import type { ReactNode } from 'react';
import { suffixForTypedUnit } from '../../domain/display-units.ts';
import { cn } from '../../ui/cn.ts';
import { WideTable } from '../../ui/grid/WideTable.tsx';
import { CarSystemConfig2 } from '../fields/CarSystemConfig2.tsx';
import { CellRow } from './CellRow.tsx';
import type { Car, Cell, TableEntry } from './car.ts';
import { describeValue } from './describeValue.ts';

/** The values of a setup that change at the track, as the run sheet shows them. */
export function CarSetupTable({ car }: { car: Car }) {
  const { table, systems } = car;
  const view = 'columns' in table ? <AxleTable car={car} {...table} /> : <LabelTable car={car} {...table} />;
  if (!systems) return view;
  return (
    <div className="grid grid-cols-2 items-start gap-2">
      {view}
      <CarSystemConfig2 systemOptions={systems} />
    </div>
  );
}

/** px that a value needs at least. In a narrower window the table scrolls. */
const NARROW = 43;
/** Letters of a title that fit above one value. */
const LETTERS = 5.6;

/** Whose title tells the unit of its values. */
const tellsUnit = ({ title }: TableEntry) => title.endsWith(']');

/** An element that is chosen brings its positions along, and a value its unit. Clicks and laps are short. */
function widthOfCell(car: Car, cell: Cell, hideUnits: boolean): number {
  if (typeof cell !== 'string') {
    if ('specification' in cell) return cell.specification.includes('antiRollBar') ? 2.4 : 1.8;
    if ('View' in cell) return 1.7;
    return 'text' in cell && typeof cell.text === 'function' ? 1.8 : 1.5;
  }
  const { typedUnit, options, type } = describeValue(car, cell);
  if (typedUnit && options) return 1.4;
  if (typedUnit) return hideUnits ? 1 : 1 + 0.3 * suffixForTypedUnit(typedUnit).length;
  return type === 'number' ? 0.7 : 1;
}

/** By how much stands side by side, and by the longest word of the title. */
const widthOf = (car: Car, entry: TableEntry) =>
  Math.max(
    ...[entry.front, entry.rear ?? []].map((cells) => sumBy(cells, (cell) => widthOfCell(car, cell, tellsUnit(entry)))),
    ...entry.title.split(' ').map((word) => word.length / LETTERS),
  );

function AxleTable({ car, columns }: { car: Car; columns: readonly TableEntry[] }) {
  const widths = columns.map((entry) => widthOf(car, entry));
  return (
    <WideTable className="data-wide:bg-surface">
      <table className="w-full table-fixed text-xs" style={{ minWidth: 48 + NARROW * sum(widths) }}>
        <colgroup>
          <col className="w-12" />
          {columns.map(({ title }, place) => (
            <col key={title} style={{ width: `${(100 * widths[place]) / sum(widths)}%` }} />
          ))}
        </colgroup>
        <thead>
          <tr className="border-b border-line-soft text-muted">
            <td />
            {columns.map(({ title }) => (
              <th key={title} scope="col" className="py-0.5 text-center font-normal">
                {title}
              </th>
            ))}
          </tr>
        </thead>
        <tbody>
          {(['front', 'rear'] as const).map((axle) => (
            <tr key={axle} className="border-b border-line-soft last:border-b-0">
              <RowHead>{axle.toUpperCase()}</RowHead>
              {columns.map((entry) => (
                // What is for the whole car stands in both rows.
                <EntryCell key={entry.title} car={car} entry={entry} axle={axle} rowSpan={entry.rear ? undefined : 2} />
              ))}
            </tr>
          ))}
        </tbody>
      </table>
    </WideTable>
  );
}

const LabelTable = ({ car, rows }: { car: Car; rows: readonly TableEntry[] }) => (
  <table className="w-full table-fixed text-xs">
    <colgroup>
      <col className="w-28" />
      <col span={2} />
    </colgroup>
    <tbody>
      {rows.map((entry) => (
        <tr key={entry.title} className="border-b border-line-soft last:border-b-0">
          <RowHead>{entry.title}</RowHead>
          <EntryCell car={car} entry={entry} axle="front" colSpan={entry.rear ? undefined : 2} />
          <EntryCell car={car} entry={entry} axle="rear" />
        </tr>
      ))}
    </tbody>
  </table>
);

const RowHead = ({ children }: { children: ReactNode }) => (
  <th scope="row" className="pr-2 text-left font-normal text-muted">
    {children}
  </th>
);

interface EntryCellProps {
  car: Car;
  entry: TableEntry;
  axle: 'front' | 'rear';
  rowSpan?: number;
  colSpan?: number;
}

function EntryCell({ car, entry, axle, ...span }: EntryCellProps) {
  const { title, rear } = entry;
  const cells = entry[axle];
  if (!cells) return null;
  return (
    // Figures without a unit beside them stand close together.
    <td {...span} className={cn('p-0.5', tellsUnit(entry) && '[--field-padding:2px]')}>
      <CellRow
        car={car}
        cells={cells}
        label={title.replace(/ ?\[.*\]$/, '')}
        place={rear && axle}
        hideUnits={tellsUnit(entry)}
      />
    </td>
  );
}
