import type { ReactNode } from 'react';

export interface RowDialogProps<Row = undefined> {
  open: boolean;
  setOpen: (open: boolean) => void;
  /** The record that the dialog is about. */
  row: Row;
}

export type RowDialog<Row = undefined> = (props: RowDialogProps<Row>) => ReactNode;
