import { type FieldValues, useForm } from 'react-hook-form';
import { useWrite, type Write } from '../api/useWrite.ts';
import { useCloseSaved } from '../ui/form/useCloseSaved.ts';
import { type RowText, rowText } from './rowText.ts';
import { onTopOf } from './write.ts';

interface RecordForm<Values, Variables> extends Omit<Write<Variables>, 'done'> {
  /** The record as the form shows it; the same object until the record changes. */
  values: Values;
  /**
   * Reads the record again before it is saved, so that others may change the rest of its tables meanwhile. Without it
   * `variables` gets the values as they stand in the form.
   */
  read?: () => Promise<Values | null | undefined>;
  variables: (values: Values) => Variables;
  done: RowText<Values>;
}

/**
 * The form of a record on a page of its own, in the newer generation: what the user has edited stays when the record is
 * read again, and the page goes back one step when it is stored. `page` is for `FullPageFormRHC`.
 */
export function useRecordForm<Values extends FieldValues, Variables>({
  values,
  read,
  variables,
  done,
  ...write
}: RecordForm<Values, Variables>) {
  const save = useWrite(write);
  const form = useForm<Values>({ values, resetOptions: { keepDirtyValues: true } });
  const close = useCloseSaved(form);
  const { isDirty, isSubmitting, defaultValues } = form.formState;

  const onSubmit = form.handleSubmit(async (edited) => {
    const stored = await read?.().catch(() => undefined);
    const record = stored ? onTopOf(stored, defaultValues, edited) : edited;
    await save(variables(record), rowText(done, edited)).then(close, () => {});
  });
  return { form, page: { backButton: true, isDirty, isSubmitting, onSubmit } };
}
