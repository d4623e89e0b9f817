/*
 * Lays out a titled section with a table whose rows the caller passes as children, and an add
 * button below it. The table shows only if there are rows, and the button only if the
 * specification can be changed. A read-only specification without rows shows "None" instead.
 */
import type { ReactNode } from 'react';
import { Section } from '../../../records/Section.tsx';
import { Button } from '../../../ui/Button.tsx';
import { Table_default, TableBody, TableHeader, TableHeaderItem } from '../../../ui/grid/PlainTable.tsx';
import { Plus } from '../../../ui/icons.ts';
import { useChassisSpecContext } from '../../version/ChassisSpecContext.ts';

interface TrackedTableProps {
  title: string;
  addText: string;
  onAdd?: () => void;
  /**
   * Labels serve as React keys too, so each may occur only once; the cells of the rows have to
   * follow their order.
   */
  columns: readonly string[];
  /**
   * Told by the caller, as the children are rendered without being looked into.
   */
  isEmpty: boolean;
  /** The rows */
  children: ReactNode;
}

/** What is followed on the parts of a specification. It is stored at once, not with the form around it. */
export function TrackedTable({ title, addText, onAdd, columns, isEmpty, children }: TrackedTableProps) {
  const { isReadOnly } = useChassisSpecContext();
  return (
    <Section title={title}>
      {!isEmpty && (
        <Table_default hideShadow>
          <TableHeader>
            {columns.map((column) => (
              <TableHeaderItem key={column} className="normal-case">
                {column}
              </TableHeaderItem>
            ))}
          </TableHeader>
          <TableBody>{children}</TableBody>
        </Table_default>
      )}
      {!isReadOnly && (
        <Button condensed icon={Plus} className="self-start" onClick={onAdd}>
          {addText}
        </Button>
      )}
      {isReadOnly && isEmpty && <span className="text-muted">None</span>}
    </Section>
  );
}
