import { Fragment, type ReactNode, useMemo, useState } from 'react';
import { useNavigate } from 'react-router';
import type { RowDialog } from './dialogs.ts';

export interface RowDialogs<Row> {
  AddModal?: RowDialog;
  /** A record is edited on a page of its own or in a dialog. */
  editPath?: (row: Row) => string;
  EditModal?: RowDialog<Row>;
  DeleteConfirmation?: RowDialog<Row>;
}

interface Shown {
  count: number;
  draw: (open: boolean, setOpen: (open: boolean) => void) => ReactNode;
}

/**
 * The dialogs of a list, one at a time: the handlers that open them, which stay the same, and `dialogs`, to draw beside
 * the list. The given components are constants of their modules.
 */
export function useRowDialogs<Row>({ AddModal, editPath, EditModal, DeleteConfirmation }: RowDialogs<Row>) {
  const navigate = useNavigate();
  const [shown, setShown] = useState<Shown>();
  const [open, setOpen] = useState(false);

  const handlers = useMemo(() => {
    // A new count makes a new dialog: nothing of the last one, and nothing asked for it, is left.
    const show = (draw: Shown['draw']) => {
      setShown((last) => ({ count: (last?.count ?? 0) + 1, draw }));
      setOpen(true);
    };
    const forRow = (Dialog: RowDialog<Row> | undefined) =>
      Dialog && ((row: Row) => show((open, setOpen) => <Dialog open={open} setOpen={setOpen} row={row} />));
    return {
      onAdd: AddModal && (() => show((open, setOpen) => <AddModal open={open} setOpen={setOpen} row={undefined} />)),
      onEdit: editPath ? (row: Row) => void navigate(editPath(row)) : forRow(EditModal),
      onDelete: forRow(DeleteConfirmation),
    };
  }, [AddModal, editPath, EditModal, DeleteConfirmation, navigate]);

  const dialogs = shown && <Fragment key={shown.count}>{shown.draw(open, setOpen)}</Fragment>;
  return { ...handlers, dialogs };
}
