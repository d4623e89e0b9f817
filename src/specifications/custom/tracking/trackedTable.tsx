/*
 * Makes a table component from a description of its columns, its list and its dialogs. The
 * component takes the specification, draws one row per item, and opens the dialogs for adding,
 * editing and removing. Adding is opened with the specification, the other two with the item of
 * the row. The items come from the `spec` prop at each render and are not copied into state, so a
 * change shows once a new `spec` is passed in.
 */
import type { ReactNode } from 'react';
import type { CustomSpecificationItem } from '../../../api/generated/types.ts';
import { notNullish } from '../../../domain/guards.ts';
import type { RowDialog } from '../../../records/dialogs.ts';
import { Section } from '../../../records/Section.tsx';
import { useRowDialog, useRowDialogs } from '../../../records/useRowDialogs.tsx';
import { Button } from '../../../ui/Button.tsx';
import {
  Table_default,
  TableBody,
  TableDataCell,
  TableHeader,
  TableHeaderItem,
  TableItemActionEdit,
  TableItemActionRemove,
  TableRow,
} from '../../../ui/grid/PlainTable.tsx';
import { Plus } from '../../../ui/icons.ts';
import { useChassisSpecContext } from '../../version/ChassisSpecContext.ts';

interface Tracked<Item> {
  /** "Tracking Item" */
  word: string;
  /**
   * Both the list and its entries may be null; the component drops such entries, and columns get
   * real items only.
   */
  listOf: (spec: CustomSpecificationItem) => readonly (Item | null)[] | null;
  /** By their labels. */
  columns: Record<string, (item: Item) => ReactNode>;
  /**
   * Its row is the specification, since the new item doesn't exist yet.
   */
  CreateModal: RowDialog<CustomSpecificationItem>;
  EditModal: RowDialog<Item>;
  RemoveModal: RowDialog<Item>;
  /** Without it all are. */
  isRemovable?: (item: Item) => boolean;
  /** They can change on a released version, too. */
  isAlwaysOpen?: boolean;
}

/** The list of what is followed on the parts of a specification. It is stored at once, not with the form around it. */
export function trackedTable<Item extends { _id: string }>({
  word,
  listOf,
  columns,
  CreateModal,
  EditModal,
  RemoveModal,
  isRemovable = () => true,
  isAlwaysOpen,
}: Tracked<Item>) {
  // The order of the keys is the order of the columns. Header and cells both go by this one list,
  // so they can't drift apart. A label is also a React key, and "Actions" is taken by the last
  // column.
  const cells = Object.entries(columns);
  // Made once for each table, outside the component, so that the hook gets the same object at
  // every render.
  const existing = { EditModal, DeleteConfirmation: RemoveModal };

  // `trackedTable` has to be called once, at module level. Called during a render, it would give a
  // new component type each time, and React would mount the table afresh and lose the state of its
  // dialogs.
  return function TrackedTable({ spec }: { spec: CustomSpecificationItem }) {
    // On a read-only version the add button is hidden, and the row actions too unless
    // `isAlwaysOpen` is set. The "Actions" column itself stays, with empty cells.
    const { isReadOnly } = useChassisSpecContext();
    // The second value is the dialog itself; it has to be rendered below, or a click on the add
    // button would show nothing.
    const [add, newDialog] = useRowDialog(CreateModal);
    const { onEdit, onDelete, dialogs } = useRowDialogs(existing);
    // A missing list counts as empty: no table is drawn, and a read-only version shows "None".
    const items = listOf(spec)?.filter(notNullish) ?? [];
    return (
      <Section title={`${word}s`}>
        {items.length > 0 && (
          <Table_default hideShadow>
            <TableHeader>
              {[...cells.map(([label]) => label), 'Actions'].map((label) => (
                <TableHeaderItem key={label} className="normal-case">
                  {label}
                </TableHeaderItem>
              ))}
            </TableHeader>
            <TableBody>
              {items.map((item) => (
                <TableRow key={item._id}>
                  {cells.map(([label, cell]) => (
                    <TableDataCell key={label}>{cell(item)}</TableDataCell>
                  ))}
                  <TableDataCell className="whitespace-nowrap">
                    {(!isReadOnly || isAlwaysOpen) && (
                      <>
                        <TableItemActionEdit tooltip={`Edit ${word}`} onClick={() => onEdit?.(item)} />
                        {isRemovable(item) && (
                          <TableItemActionRemove tooltip={`Delete ${word}`} onClick={() => onDelete?.(item)} />
                        )}
                      </>
                    )}
                  </TableDataCell>
                </TableRow>
              ))}
            </TableBody>
          </Table_default>
        )}
        {!isReadOnly && (
          <Button condensed icon={Plus} className="self-start" onClick={() => add(spec)}>
            Add {word}
          </Button>
        )}
        {isReadOnly && !items.length && <span className="text-muted">None</span>}
        {newDialog}
        {dialogs}
      </Section>
    );
  };
}
