import type { ReactNode } from 'react';
import type { FieldValues } from 'react-hook-form';
import { useWrite, type Write } from '../api/useWrite.ts';
import { ModalForm } from '../ui/stateful-form/ModalForm.tsx';
import type { RowDialog, RowDialogProps } from './dialogs.ts';
import { type RowText, rowText } from './rowText.ts';

interface FormModal<Row, Values, Variables> extends Omit<Write<Variables>, 'done'> {
  title: RowText<Row>;
  done?: RowText<Row>;
  /** "Submit"; without it "Save". */
  button?: string;
  /** Fields that are bound to the form around them, such as `InputFormField`. */
  fields: ReactNode;
  initialValues: Values;
  variables: (values: Values, row: Row) => Variables;
}

/** A dialog that creates one record. It closes when the record is stored. */
export function formModal<Values extends FieldValues, Variables, Row = undefined>({
  title,
  fields,
  initialValues,
  variables,
  done,
  button,
  ...write
}: FormModal<Row, Values, Variables>): RowDialog<Row> {
  return function FormModal({ open, setOpen, row }: RowDialogProps<Row>) {
    const save = useWrite({ ...write, done: done && rowText(done, row) });
    return (
      <ModalForm
        title={rowText(title, row)}
        open={open}
        setOpen={setOpen}
        confirmButtonLabel={button}
        initialValues={initialValues}
        onSubmit={async (values) => {
          await save(variables(values, row));
          setOpen(false);
        }}
      >
        {fields}
      </ModalForm>
    );
  };
}
