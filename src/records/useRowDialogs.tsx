import { type ReactNode, useMemo, useState } from 'react';
import { useNavigate } from 'react-router';
import { Opening } from '../ui/dialog/Opening.tsx';
import { useOpening } from '../ui/dialog/useOpening.ts';
import type { RowDialog } from './dialogs.ts';

export interface RowDialogs<Row> {
  AddModal?: RowDialog;
  /** Where a record is added on a page of its own. */
  addPath?: string;
  /** Where a copy of a record begins. */
  copyPath?: (row: Row) => string;
  /** A record is edited on a page of its own or in a dialog. */
  editPath?: (row: Row) => string;
  EditModal?: RowDialog<Row>;
  DeleteConfirmation?: RowDialog<Row>;
}

/** Of records that are added, edited and copied on one page, with its path by id. */
export const designerPaths = (getIdPath: (parameters: { id: string }) => string) => ({
  addPath: getIdPath({ id: 'new' }),
  editPath: ({ _id }: { _id: string }) => getIdPath({ id: _id }),
  copyPath: ({ _id }: { _id: string }) => `${getIdPath({ id: _id })}?clone=true`,
});

type Draw = (open: boolean, setOpen: (open: boolean) => void) => ReactNode;

/**
 * The dialogs of a list, one at a time: the handlers that open them, which stay the same, and `dialogs`, to draw beside
 * the list. The given components are constants of their modules.
 */
export function useRowDialogs<Row>({
  AddModal,
  addPath,
  copyPath,
  editPath,
  EditModal,
  DeleteConfirmation,
}: RowDialogs<Row>) {
  const navigate = useNavigate();
  const [shown, setShown] = useState<{ draw: Draw }>();
  const { count, isOpen, open, setOpen } = useOpening();

  const handlers = useMemo(() => {
    // It is a new dialog: nothing of the last one, and nothing asked for it, is left.
    const show = (draw: Draw) => {
      setShown({ draw });
      open();
    };
    const forRow = (Dialog: RowDialog<Row> | undefined) =>
      Dialog && ((row: Row) => show((open, setOpen) => <Dialog open={open} setOpen={setOpen} row={row} />));
    const openAddModal =
      AddModal && (() => show((open, setOpen) => <AddModal open={open} setOpen={setOpen} row={undefined} />));
    return {
      onAdd: addPath ? () => void navigate(addPath) : openAddModal,
      onCopy: copyPath && ((row: Row) => void navigate(copyPath(row))),
      onEdit: editPath ? (row: Row) => void navigate(editPath(row)) : forRow(EditModal),
      onDelete: forRow(DeleteConfirmation),
    };
  }, [AddModal, addPath, copyPath, editPath, EditModal, DeleteConfirmation, navigate, open]);

  const dialogs = shown && (
    <Opening count={count} isOpen={isOpen}>
      {shown.draw(isOpen, setOpen)}
    </Opening>
  );
  return { ...handlers, dialogs };
}

/** Any one dialog about a record: what opens it, and the dialog, to draw beside the page. */
export function useRowDialog<Row = undefined>(Dialog: RowDialog<Row>) {
  const { onEdit, dialogs } = useRowDialogs<Row>({ EditModal: Dialog });
  return [onEdit as (row: Row) => void, dialogs] as const;
}
