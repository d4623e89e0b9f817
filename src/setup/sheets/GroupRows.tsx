/*
 * Makes a labelled line of each row: the row's name labels the line and its fields, the block's
 * title goes before the fields' names, and `at` begins their paths.
 */
import { CellRow } from './CellRow.tsx';
import type { Car, Group } from './car.ts';
import { SheetGroup, SheetLine } from './parts/SheetGroup.tsx';

interface GroupRowsProps {
  car: Car;
  at: string;
  group: Group;
  title?: string;
}

/** The rows of a block, or of a part of it. */
export const GroupRows = ({ car, at, group: { label, rows }, title }: GroupRowsProps) => (
  <SheetGroup label={label}>
    {rows.map(([name, ...cells], index) => (
      <SheetLine key={index} label={name}>
        <CellRow car={car} cells={cells} at={at} label={name} place={title} />
      </SheetLine>
    ))}
  </SheetGroup>
);
