import type { ReactNode } from 'react';
import type { FieldValues } from 'react-hook-form';
import { useNavigate, useParams } from 'react-router';
import { FullPageForm } from '../../ui/FullPageForm.tsx';
import { forgetUnsavedChanges } from '../../ui/unsaved.ts';
import { RecordState } from './RecordState.tsx';
import { useWrite, type Write } from './write.ts';

interface EditPage<Row, Values, Variables> extends Write<Variables> {
  title: string | ((row: Row) => string);
  /** The path's parameter that names the record; "id" without it. */
  parameter?: string;
  /** Reads the record that the path names. */
  useRecord: (id: string) => { data: Row | null | undefined; isError: boolean };
  /** "Team not found." */
  missing: string;
  /** Fields that are bound to the form around them, such as `InputFormField`. */
  fields: ReactNode;
  /** The form's values; without it the record itself. */
  values?: (row: Row) => Values;
  variables: (values: Values, id: string) => Variables;
  className?: string;
}

/** The page of one record, by its id in the path. It goes back one step when the record is stored. */
export function editPage<Row extends object, Variables, Values extends FieldValues = Row>({
  title,
  parameter = 'id',
  useRecord,
  missing,
  fields,
  values: valuesOf,
  variables,
  className,
  ...write
}: EditPage<Row, Values, Variables>) {
  return function EditPage() {
    const id = useParams()[parameter] ?? '';
    const { data: row, isError } = useRecord(id);
    const save = useWrite(write);
    const navigate = useNavigate();
    if (!row) return <RecordState isError={isError} isMissing={row === null} missing={missing} />;

    const leave = () => {
      forgetUnsavedChanges();
      void navigate(-1);
    };
    return (
      <FullPageForm
        title={typeof title === 'string' ? title : title(row)}
        className={className}
        validateOnBlur={false}
        validateOnChange={false}
        denyNavigationWhenUnsavedChanges
        initialValues={valuesOf ? valuesOf(row) : (row as unknown as Values)}
        onSubmit={async (values) => {
          await save(variables(values, id));
          leave();
        }}
        onClose={leave}
      >
        {fields}
      </FullPageForm>
    );
  };
}
