import { sumBy } from 'es-toolkit';
import type { ReactNode } from 'react';
import { CarSystemConfig2 } from '../fields/CarSystemConfig2.tsx';
import { CellRow } from './CellRow.tsx';
import type { Car, TableEntry } from './car.ts';

/** The values of a setup that change at the track, as the run sheet shows them. */
export function CarSetupTable({ car }: { car: Car }) {
  const { table, systems } = car;
  if (!table) return null;
  const view = 'columns' in table ? <AxleTable car={car} {...table} /> : <LabelTable car={car} {...table} />;
  if (!systems) return view;
  return (
    <div className="grid grid-cols-2 items-start gap-2">
      {view}
      <CarSystemConfig2 systemOptions={systems} />
    </div>
  );
}

/** By how much stands side by side. An element that is chosen brings its positions along. */
const widthOf = ({ front, rear = [] }: TableEntry) =>
  Math.max(...[front, rear].map((cells) => sumBy(cells, (cell) => (typeof cell === 'string' ? 1 : 1.5))));

const AxleTable = ({ car, columns }: { car: Car; columns: readonly TableEntry[] }) => (
  <table className="w-full table-fixed text-xs">
    <colgroup>
      <col className="w-12" />
      {columns.map((entry) => (
        <col key={entry.title} style={{ width: `${(100 * widthOf(entry)) / sumBy(columns, widthOf)}%` }} />
      ))}
    </colgroup>
    <thead>
      <tr className="border-b border-line-soft text-muted">
        <td />
        {columns.map(({ title }) => (
          <th key={title} scope="col" className="px-1 py-0.5 text-center font-normal">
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
            <EntryCell key={entry.title} {...{ car, entry, axle }} rowSpan={entry.rear ? undefined : 2} />
          ))}
        </tr>
      ))}
    </tbody>
  </table>
);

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
          <EntryCell {...{ car, entry }} axle="front" colSpan={entry.rear ? undefined : 2} />
          <EntryCell {...{ car, entry }} axle="rear" />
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
    <td {...span} className="p-0.5">
      <CellRow
        {...{ car, cells }}
        label={title.replace(/ ?\[.*\]$/, '')}
        place={rear && axle}
        hideUnits={title.endsWith(']')}
      />
    </td>
  );
}
