import type { ReactNode } from 'react';
import type { FieldValues } from 'react-hook-form';
import { useParams } from 'react-router';
import { FullPageForm } from '../ui/stateful-form/FullPageForm.tsx';
import type { StatefulFormProps } from '../ui/stateful-form/StatefulForm.tsx';
import { useGoBack } from '../ui/useGoBack.ts';
import { useLeavePage } from '../ui/useLeavePage.ts';
import { RecordState } from './RecordState.tsx';
import { type RowText, rowText } from './rowText.ts';
import { type MergedWrite, useMergedWrite } from './useMergedWrite.ts';
import { useOpenRecord } from './useOpenRecord.ts';
import type { Changes } from './write.ts';

interface EditPage<Row, Values, Variables, Input>
  extends Omit<MergedWrite<Values, Variables, Input>, 'read' | 'variables'> {
  title: RowText<Row>;
  /** The path's parameter that names the record; "id" without it. */
  parameter?: string;
  /** Reads the record that the path names. */
  useRecord: (id: string) => { data: Row | null | undefined; isError: boolean };
  /** Reads what the server has now, before a save. */
  read: (id: string) => Promise<Row | null | undefined>;
  /** "Team not found." */
  missing: string;
  /** Fields that are bound to the form around them, such as `InputFormField`. */
  fields: ReactNode;
  /** The form's values; without it the record itself. */
  values?: (row: Row) => Values;
  validate?: StatefulFormProps<Values & FieldValues>['validate'];
  variables: (changes: Changes<Input>, id: string) => Variables;
  /** Where it leads when it closes; without it one step back. */
  closesTo?: string;
  /** The path below which the form stays on the screen, where its fields stand on tabs. */
  staysWithin?: (id: string) => string;
  className?: string;
}

/** The page of one record, by its id in the path. It closes when the record is stored. */
export function editPage<
  Row extends object,
  Variables,
  Values extends FieldValues = Row,
  Input extends object = Values,
>({
  title,
  parameter = 'id',
  useRecord,
  read,
  missing,
  fields,
  values: valuesOf = (row) => row as unknown as Values,
  validate,
  variables,
  closesTo,
  staysWithin,
  className,
  ...write
}: EditPage<Row, Values, Variables, Input>) {
  return function EditPage() {
    const id = useParams()[parameter] ?? '';
    const { data, isError } = useRecord(id);
    const row = useOpenRecord(id, data);
    const { save, question } = useMergedWrite<Values, Variables, Input>({
      ...write,
      read: async () => {
        const stored = await read(id);
        return stored && valuesOf(stored);
      },
      variables: (changes) => variables(changes, id),
    });
    const leavePage = useLeavePage();
    const goBack = useGoBack();
    if (!row) return <RecordState data={row} isError={isError} missing={missing} />;

    const leave = () => (closesTo ? leavePage(closesTo) : goBack());
    return (
      <>
        <FullPageForm
          title={rowText(title, row)}
          className={className}
          validateOnBlur={false}
          validateOnChange={false}
          denyNavigationWhenUnsavedChanges
          staysWithin={staysWithin?.(id)}
          validate={validate}
          initialValues={valuesOf(row)}
          mergeRules={write}
          onSubmit={(values, _form, opened) => save(opened, values)}
          onSaved={leave}
          onClose={leave}
        >
          {fields}
        </FullPageForm>
        {question}
      </>
    );
  };
}
