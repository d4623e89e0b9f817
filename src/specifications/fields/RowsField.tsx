/*
 * Renders a list held in the surrounding form as a table, with a row per record and columns
 * supplied by the caller. The field array gives the rows and adds or removes them, while each
 * column's `cell` draws the content from the path of its row. A read-only version loses the
 * buttons for adding and removing, but the cells have to close themselves. Without rows no table
 * is drawn, only the title and, if editable, the add button.
 */
import type { ReactNode } from 'react';
import { useFieldArray } from 'react-hook-form';
import { Button, IconButton } from '../../ui/Button.tsx';
import { cn } from '../../ui/cn.ts';
import {
  Table_default,
  TableBody,
  TableDataCell,
  TableHeader,
  TableHeaderItem,
  TableRow,
} from '../../ui/grid/PlainTable.tsx';
import { Icon } from '../../ui/Icon.tsx';
import { Info, Plus, Trash2 } from '../../ui/icons.ts';
import { useChassisSpecContext } from '../version/ChassisSpecContext.ts';

export interface RowColumn {
  /**
   * Also the React key of the column, in the head and in each row, so two columns of one table
   * must not share a label.
   */
  label: string;
  /** Its cells are figures, which stand at the right. */
  isFigure?: boolean;
  /**
   * Only marks the head; whether a cell must be filled is up to what `cell` renders.
   */
  required?: boolean;
  /**
   * Like `isFigure`, this styles the head alone, not the cells beneath.
   */
  className?: string;
  /** `path` is that of the row in the form, `place` counts from 0. */
  cell: (path: string, place: number) => ReactNode;
}

interface RowsFieldProps {
  /** The list in the form around. */
  name: string;
  title: string;
  /** Beside the title. */
  hint?: string;
  columns: readonly RowColumn[];
  /**
   * Appended for each added row. Its property names must match what the cells put after their
   * path, such as `name` for `${path}.name`, or its values don't reach them.
   */
  newRow: object;
  addText: string;
  removeText: string;
}

/** A list of records within a record, each a row of fields. */
export function RowsField({ name, title, hint, columns, newRow, addText, removeText }: RowsFieldProps) {
  const { isReadOnly } = useChassisSpecContext();
  // Rows are keyed by the ids from here, not by place. With three rows in `list`, removing place 1
  // moves the last row to the path `list.1`, but it keeps its id and so its elements.
  const { fields, append, remove } = useFieldArray({ name });
  return (
    <section className="flex min-w-0 flex-col items-start gap-1">
      <h3 className="flex items-center gap-1 font-semibold text-strong">
        {title}
        {hint && <Icon icon={Info} content={hint} size={12} className="text-muted" />}
      </h3>
      {fields.length > 0 && (
        // A wide table scrolls within the page.
        <div className="max-w-full">
          <Table_default hideShadow>
            <TableHeader>
              {columns.map(({ label, isFigure, required, className }) => (
                <TableHeaderItem key={label} className={cn('normal-case', isFigure && 'pr-4 text-right', className)}>
                  <span className={cn(required && 'required-mark')}>{label}</span>
                </TableHeaderItem>
              ))}
              {!isReadOnly && (
                <TableHeaderItem className="w-8">
                  <span className="sr-only">Actions</span>
                </TableHeaderItem>
              )}
            </TableHeader>
            <TableBody>
              {fields.map(({ id }, place) => (
                <TableRow key={id}>
                  {columns.map(({ label, cell }) => (
                    <TableDataCell key={label}>{cell(`${name}.${place}`, place)}</TableDataCell>
                  ))}
                  {!isReadOnly && (
                    <TableDataCell>
                      <IconButton icon={Trash2} label={removeText} isBesideField onClick={() => remove(place)} />
                    </TableDataCell>
                  )}
                </TableRow>
              ))}
            </TableBody>
          </Table_default>
        </div>
      )}
      {!isReadOnly && (
        <Button condensed icon={Plus} onClick={() => append(newRow)}>
          {addText}
        </Button>
      )}
    </section>
  );
}
