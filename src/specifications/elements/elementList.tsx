/*
 * Turns the description of a kind into a table of its elements, with buttons and dialogs to add,
 * open and delete them. The rows come from the chassis specification in the context, and the
 * dialogs are opened through functions that the row actions, the keyboard and the add button
 * share. A ref remembers the last added element, which links one addition to the next: it supplies
 * kept fields and decides where the focus goes.
 */
import { pick } from 'es-toolkit';
import { useMemo, useRef } from 'react';
import { useRemoveSpecificationMutation } from '../../api/generated/operations/RemoveSpecification.ts';
import { notNullish } from '../../domain/guards.ts';
import { showErrorNotification } from '../../frame/base/notifications.tsx';
import { deleteConfirmation } from '../../records/deleteConfirmation.tsx';
import { RecordTable } from '../../records/RecordTable.tsx';
import { useRowDialog, useRowDialogs } from '../../records/useRowDialogs.tsx';
import { Button } from '../../ui/Button.tsx';
import { rowOpenedByKey } from '../../ui/grid/rowOpenedByKey.ts';
import { Plus } from '../../ui/icons.ts';
import { Menu } from '../../ui/Menu.tsx';
import { useChassisSpecContext } from '../version/ChassisSpecContext.ts';
import { closedText } from '../version/closedText.ts';
import { createElement } from './createElement.tsx';
import { editElement } from './editElement.tsx';
import type { ElementKind, ElementSpec, Preset } from './element-kind.ts';
import { queriesOf, useRemoveElement } from './useElementWrites.ts';
import { useNewRow } from './useNewRow.ts';

/** The list of one kind of element, with the dialogs that add, show and edit one. */
export function elementList<Spec extends ElementSpec>(kind: ElementKind<Spec>) {
  const { question, presets, addText, listOf } = kind;
  // The dialogs are made once per kind, outside the component. Made during a render, they would be
  // new component types each time, and React would remount them and lose what was typed.
  const Create = createElement(kind);
  const Edit = editElement(kind);
  // Without a question the entry is undefined, and removeRow deletes directly.
  const ask = {
    DeleteConfirmation:
      question &&
      deleteConfirmation<Spec>({
        ...question,
        useMutation: useRemoveSpecificationMutation,
        failed: 'Unable to delete specification',
        refresh: queriesOf(kind),
      }),
  };

  return function ElementList() {
    const { data, isReadOnly } = useChassisSpecContext();
    // Gaps in the list are dropped, and a specification that hasn't arrived gives an empty table.
    // The memo keeps the same array until the data changes.
    const rows = useMemo(() => ((data && listOf(data)) ?? []).filter(notNullish), [data]);
    const [openNew, newDialog] = useRowDialog(Create);
    const [open, openDialog] = useRowDialog(Edit);
    const { onDelete: askFirst, dialogs: deleteDialog } = useRowDialogs(ask);
    const { start: remove } = useRemoveElement(kind);
    const { adder, awaitRow, finalFocus, onRowDataUpdated } = useNewRow();
    /** The one that was added last, and what the next takes over from it. */
    const last = useRef<{ id?: string; kept?: Partial<Spec> }>({});

    // Kept fields are spread last, so they win over the preset. If keptFields names a field that
    // was 5 in the last element, the next form starts with 5 even where the preset has another
    // figure.
    const add = ({ values }: Preset<Spec>) =>
      openNew({
        values: { ...values, ...last.current.kept },
        finalFocus: kind.isFilledLater ? finalFocus : undefined,
        // The id is stored before the row is awaited, so that opening the new row already finds it
        // as the last one added.
        onAdded(id, added) {
          last.current = { id, kept: pick(added, [...(kind.keptFields ?? [])]) as Partial<Spec> };
          if (kind.isFilledLater) awaitRow(id);
        },
      });

    // Memoised so that the table gets the same actions until something they depend on changes.
    const { openRow, actions } = useMemo(() => {
      // From the figures of a new one back to the button for the next.
      const openRow = (element: Spec) =>
        open({ element, finalFocus: element._id === last.current.id ? () => adder.current : undefined });
      const removeRow = (element: Spec) => (askFirst ? askFirst(element) : remove({ id: element._id }));
      return {
        openRow,
        actions: (element: Spec) => ({
          onEditClick: () => openRow(element),
          // The server would take it out of the draft, which isn't what this page shows.
          onDeleteClick: () => (isReadOnly ? showErrorNotification(closedText) : removeRow(element)),
        }),
      };
    }, [open, askFirst, remove, adder, isReadOnly]);

    // A released version offers no way to add. Two presets, such as Front and Rear, make a menu; a
    // single one makes a button. The button reads presets[0], so a kind needs at least one preset.
    const adders = isReadOnly ? null : presets.length > 1 ? (
      <Menu
        trigger={<Button icon={Plus}>{addText}</Button>}
        entries={presets.map((preset) => ({ title: preset.label ?? '', onClick: () => add(preset) }))}
      />
    ) : (
      <Button ref={adder} icon={Plus} onClick={() => add(presets[0])}>
        {addText}
      </Button>
    );
    return (
      <>
        <RecordTable<Spec>
          tableTitle={kind.title}
          rows={{ data: rows, isLoading: false, error: undefined }}
          columns={kind.columns}
          emptyText={kind.emptyText}
          actions={actions}
          iconCount={2}
          buttonGroupElement={adders}
          onRowDataUpdated={onRowDataUpdated}
          onCellKeyDown={(event) => {
            // Not every key press opens a row: Enter on the bin must delete without bringing up
            // the dialog as well.
            const row = rowOpenedByKey<Spec>(event);
            if (row) openRow(row);
          }}
        />
        {newDialog}
        {openDialog}
        {deleteDialog}
      </>
    );
  };
}
