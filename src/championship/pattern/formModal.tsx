import type { ReactNode } from 'react';
import type { FieldValues } from 'react-hook-form';
import { ModalForm } from '../../ui/ModalForm.tsx';
import type { RowDialog, RowDialogProps } from './dialogs.ts';
import { useWrite, type Write } from './write.ts';

interface FormModal<Row, Values, Variables> extends Write<Variables> {
  title: string;
  /** Fields that are bound to the form around them, such as `InputFormField`. */
  fields: ReactNode;
  initialValues: Values | ((row: Row) => Values);
  variables: (values: Values, row: Row) => Variables;
}

/** A dialog that creates or edits one record. It closes when the record is stored. */
export function formModal<Values extends FieldValues, Variables, Row = undefined>({
  title,
  fields,
  initialValues,
  variables,
  ...write
}: FormModal<Row, Values, Variables>): RowDialog<Row> {
  return function FormModal({ open, setOpen, row }: RowDialogProps<Row>) {
    const save = useWrite(write);
    return (
      <ModalForm
        title={title}
        open={open}
        setOpen={setOpen}
        initialValues={initialValues instanceof Function ? initialValues(row) : initialValues}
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
