// The usual columns of a `RowsField`: each shows one field of its records.
import type { ComponentProps } from 'react';
import { BoxCell, NumberCell, TextCell } from './cells.tsx';
import type { RowColumn } from './RowsField.tsx';

/**
 * Each builder below sets `name` and `label` itself, so a caller can pass only the other props of
 * the cell.
 */
type Rest<Cell extends typeof BoxCell | typeof NumberCell | typeof TextCell> = Omit<
  ComponentProps<Cell>,
  'name' | 'label'
>;

/**
 * `rest` is spread first, so the name and label made here win over it. `required` also goes to the
 * column itself, beside the cell.
 */
export const textColumn = (field: string, label: string, rest?: Rest<typeof TextCell>): RowColumn => ({
  label,
  required: rest?.required,
  cell: (path) => <TextCell {...rest} name={`${path}.${field}`} label={label} />,
});

export const numberColumn = (field: string, label: string, rest?: Rest<typeof NumberCell>): RowColumn => ({
  label,
  required: rest?.required,
  isFigure: true,
  cell: (path) => <NumberCell {...rest} name={`${path}.${field}`} label={label} />,
});

/**
 * Unlike the two builders above, this one hands no `required` on to the column.
 */
export const boxColumn = (field: string, label: string, rest?: Rest<typeof BoxCell>): RowColumn => ({
  label,
  cell: (path) => <BoxCell {...rest} name={`${path}.${field}`} label={label} />,
});

/**
 * `place` counts from zero, so the first row shows 1.
 */
export const placeColumn: RowColumn = { label: '#', className: 'w-8', cell: (_, place) => place + 1 };
