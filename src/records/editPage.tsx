import type { ReactNode } from 'react';
import type { FieldValues } from 'react-hook-form';
import { useNavigate, useParams } from 'react-router';
import { useWrite, type Write } from '../api/useWrite.ts';
import { FullPageForm } from '../ui/older-form/FullPageForm.tsx';
import type { LegacyFormProps } from '../ui/older-form/LegacyForm.tsx';
import { useGoBack } from '../ui/useGoBack.ts';
import { RecordState } from './RecordState.tsx';
import { type RowText, rowText } from './rowText.ts';
import { useOpenRecord } from './useOpenRecord.ts';
import { type Changes, changesOf, emptyAsNull } from './write.ts';

interface EditPage<Row, Values, Variables> extends Write<Variables> {
  title: RowText<Row>;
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
  validate?: LegacyFormProps<Values & FieldValues>['validate'];
  /** Only what was changed here is sent, so that others may change the rest meanwhile. */
  variables: (changes: Changes<Values>, id: string) => Variables;
  /** Where it leads when it closes; without it one step back. */
  closesTo?: string;
  /** The path below which the form stays on the screen, where its fields stand on tabs. */
  staysWithin?: (id: string) => string;
  className?: string;
}

/** The page of one record, by its id in the path. It closes when the record is stored. */
export function editPage<Row extends object, Variables, Values extends FieldValues = Row>({
  title,
  parameter = 'id',
  useRecord,
  missing,
  fields,
  values: valuesOf,
  validate,
  variables,
  closesTo,
  staysWithin,
  className,
  ...write
}: EditPage<Row, Values, Variables>) {
  return function EditPage() {
    const id = useParams()[parameter] ?? '';
    const { data, isError } = useRecord(id);
    const row = useOpenRecord(id, data);
    const save = useWrite(write);
    const navigate = useNavigate();
    const goBack = useGoBack();
    if (!row) return <RecordState data={row} isError={isError} missing={missing} />;

    const initialValues = valuesOf ? valuesOf(row) : (row as unknown as Values);
    const leave = () => {
      if (closesTo) void navigate(closesTo);
      else goBack();
    };
    return (
      <FullPageForm
        title={rowText(title, row)}
        className={className}
        validateOnBlur={false}
        validateOnChange={false}
        denyNavigationWhenUnsavedChanges
        staysWithin={staysWithin?.(id)}
        validate={validate}
        initialValues={initialValues}
        onSubmit={async (values) => {
          const changes = changesOf(initialValues, values);
          // Saving what nobody has changed only leaves.
          if (Object.keys(changes).length) await save(variables(emptyAsNull(changes), id));
          leave();
        }}
        onClose={leave}
      >
        {fields}
      </FullPageForm>
    );
  };
}
