/*
 * Adapts a column chooser to a report that stores nothing but its visible columns, in order. The
 * places of hidden columns cannot be stored that way, so the last full order is remembered in
 * state and used for as long as it agrees with `visible`.
 */
import { isEqual } from 'es-toolkit';
import { useState } from 'react';
import { type ChooserColumn, ColumnChooser } from '../../ui/grid/columns/ColumnChooser.tsx';

interface ReportColumnPickerProps<Field extends string> {
  fields: readonly Field[];
  labels: Readonly<Record<Field, string>>;
  /** Those that the report shows, in their order. */
  visible: readonly Field[];
  onChange: (visible: Field[]) => void;
  defaults?: readonly Field[];
  label?: string;
}

/**
 * Puts `first` in front and the other fields behind, dropping unknown ones: `c, x` with the fields
 * `a, b, c` gives `c, a, b`.
 */
const orderOf = <Field extends string>(first: readonly Field[], fields: readonly Field[]) => [
  ...first.filter((field) => fields.includes(field)),
  ...fields.filter((field) => !first.includes(field)),
];

/** Which columns a table of the report has. A hidden one keeps its place as long as the picker is there. */
export function ReportColumnPicker<Field extends string>({
  fields,
  labels,
  visible,
  onChange,
  defaults = fields,
  label,
}: ReportColumnPickerProps<Field>) {
  const [lastOrder, setLastOrder] = useState<readonly Field[]>([]);
  const remembered = orderOf(lastOrder, fields);
  // False once `visible` was changed from elsewhere, for instance by a reset; the remembered order
  // is then ignored.
  const isKept = isEqual(
    remembered.filter((field) => visible.includes(field)),
    visible,
  );
  // If `b` of `a, b, c` is hidden, the remembered order still fits `a, c` and `b` stays in the
  // middle. Without it, the order would become `a, c, b`.
  const order = lastOrder.length && isKept ? remembered : orderOf(visible, fields);
  const columnsOf = (order: readonly Field[], shown: readonly Field[]): ChooserColumn[] =>
    order.map((field) => ({ colId: field, label: labels[field], hide: !shown.includes(field), pinned: null }));
  return (
    <ColumnChooser
      columns={columnsOf(order, visible)}
      defaultLayout={columnsOf(orderOf(defaults, fields), defaults)}
      pinnable={false}
      label={label}
      onChange={(columns) => {
        // The full order goes into state before the hidden columns are filtered out for the
        // parent.
        setLastOrder(columns.map(({ colId }) => colId as Field));
        onChange(columns.filter(({ hide }) => !hide).map(({ colId }) => colId as Field));
      }}
    />
  );
}
