import type { ReactNode } from 'react';
import type { FieldValues } from 'react-hook-form';
import { ModalForm } from '../ui/stateful-form/ModalForm.tsx';
import type { RowDialog, RowDialogProps } from './dialogs.ts';
import { type RowText, rowText } from './rowText.ts';
import { type MergedWrite, useMergedWrite } from './useMergedWrite.ts';
import type { Changes } from './write.ts';

interface EditModal<Row, Values, Variables, Input>
  extends Omit<MergedWrite<Values, Variables, Input>, 'read' | 'variables' | 'done'> {
  title: RowText<Row>;
  done?: RowText<Row>;
  /** "Submit"; without it "Save". */
  button?: string;
  /** Fields that are bound to the form around them, such as `InputFormField`. */
  fields: ReactNode;
  /** Reads the record for the open dialog, where the list's may be old. */
  useRecord?: (row: Row) => Row;
  /** Reads what the server has now. */
  read: (row: Row) => Promise<Row | null | undefined>;
  /** The form's values; without it the record itself. */
  values?: (row: Row) => Values;
  variables: (changes: Changes<Input>, row: Row) => Variables;
}

/** A dialog that edits one record. It closes when that is stored. */
export function editModal<
  Row extends object,
  Variables,
  Values extends FieldValues = Row,
  Input extends object = Values,
>({
  title,
  fields,
  useRecord = (row) => row,
  read,
  values: valuesOf = (row) => row as unknown as Values,
  variables,
  done,
  button,
  ...write
}: EditModal<Row, Values, Variables, Input>): RowDialog<Row> {
  return function EditModal({ open, setOpen, row }: RowDialogProps<Row>) {
    const { save, question } = useMergedWrite<Values, Variables, Input>({
      ...write,
      read: async () => {
        const stored = await read(row);
        return stored && valuesOf(stored);
      },
      variables: (changes) => variables(changes, row),
      done: done && rowText(done, row),
    });
    return (
      <>
        <ModalForm
          title={rowText(title, row)}
          open={open}
          setOpen={setOpen}
          confirmButtonLabel={button}
          initialValues={valuesOf(useRecord(row))}
          mergeRules={write}
          onSubmit={(values, _form, opened) => save(opened, values)}
          onSaved={() => setOpen(false)}
        >
          {fields}
        </ModalForm>
        {question}
      </>
    );
  };
}
