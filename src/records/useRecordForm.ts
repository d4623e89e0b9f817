import { cloneDeep, isEqual } from 'es-toolkit';
import { type DefaultValues, type FieldValues, useForm } from 'react-hook-form';
import { useFollowedRecord } from '../ui/form/useFollowedRecord.ts';
import { useGoBack } from '../ui/useGoBack.ts';
import { type RowText, rowText } from './rowText.ts';
import { type MergedWrite, useMergedWrite } from './useMergedWrite.ts';

interface RecordForm<Values, Variables, Input> extends Omit<MergedWrite<Values, Variables, Input>, 'done'> {
  /** The record as the form shows it; the same object until the record changes. */
  values: Values;
  /** Left out where the screen itself shows it. */
  done?: RowText<Values>;
  /** What follows a save, in place of one step back. */
  onSaved?: () => void;
}

/**
 * The form of a record on a page of its own: what the user has edited stays when the record is
 * read again, and the page goes back one step when it is stored. `page` is for `FullPageFormRHC`.
 */
export function useRecordForm<Values extends FieldValues, Variables, Input extends object = Values>({
  values,
  done,
  onSaved: givenOnSaved,
  ...write
}: RecordForm<Values, Variables, Input>) {
  const { save, question } = useMergedWrite<Values, Variables, Input>(write);
  const form = useForm<Values>({ defaultValues: values as DefaultValues<Values> });
  const { known, keepSaved } = useFollowedRecord(form, values, write);
  const goBack = useGoBack();
  const onSaved = givenOnSaved ?? goBack;
  const { isDirty, isSubmitting } = form.formState;

  const onSubmit = form.handleSubmit((edited) => {
    const sent = cloneDeep(form.getValues());
    return save(known.current, edited, done && rowText(done, edited)).then(
      (isSaved) => {
        if (!isSaved) return;
        keepSaved(sent);
        // Whoever has gone on typing stays.
        if (isEqual(form.getValues(), sent)) onSaved();
      },
      () => {},
    );
  });
  return { form, page: { backButton: true, isDirty, isSubmitting, onSubmit, question } };
}
