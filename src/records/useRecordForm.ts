import { type DefaultValues, type FieldValues, useForm } from 'react-hook-form';
import { useCloseSaved } from '../ui/form/useCloseSaved.ts';
import { useFollowedRecord } from '../ui/form/useFollowedRecord.ts';
import { type RowText, rowText } from './rowText.ts';
import { type MergedWrite, useMergedWrite } from './useMergedWrite.ts';

interface RecordForm<Values, Variables, Input> extends Omit<MergedWrite<Values, Variables, Input>, 'done'> {
  /** The record as the form shows it; the same object until the record changes. */
  values: Values;
  done: RowText<Values>;
}

/**
 * The form of a record on a page of its own, in the newer generation: what the user has edited stays when the record is
 * read again, and the page goes back one step when it is stored. `page` is for `FullPageFormRHC`.
 */
export function useRecordForm<Values extends FieldValues, Variables, Input extends object = Values>({
  values,
  done,
  ...write
}: RecordForm<Values, Variables, Input>) {
  const { save, question } = useMergedWrite<Values, Variables, Input>(write);
  const form = useForm<Values>({ defaultValues: values as DefaultValues<Values> });
  const { known } = useFollowedRecord(form, values, write);
  const close = useCloseSaved(form);
  const { isDirty, isSubmitting } = form.formState;

  const onSubmit = form.handleSubmit((edited) =>
    save(known.current, edited, rowText(done, edited)).then(
      (isSaved) => isSaved && close(),
      () => {},
    ),
  );
  return { form, page: { backButton: true, isDirty, isSubmitting, onSubmit, question } };
}
