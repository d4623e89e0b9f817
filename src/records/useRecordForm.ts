import { type DefaultValues, type FieldValues, useForm } from 'react-hook-form';
import { useCloseSaved } from '../ui/form/useCloseSaved.ts';
import { useFollowedRecord } from '../ui/form/useFollowedRecord.ts';
import { type RowText, rowText } from './rowText.ts';
import { type MergedWrite, useMergedWrite } from './useMergedWrite.ts';

interface RecordForm<Values, Variables, Input> extends Omit<MergedWrite<Values, Variables, Input>, 'done'> {
  /** The record as the form shows it; the same object until the record changes. */
  values: Values;
  /** Left out where the screen itself shows it. */
  done?: RowText<Values>;
  /** What follows a save, in place of one step back. The form counts as saved then. */
  onSaved?: () => void;
}

/**
 * The form of a record on a page of its own: what the user has edited stays when the record is
 * read again, and the page goes back one step when it is stored. `page` is for `FullPageFormRHC`.
 */
export function useRecordForm<Values extends FieldValues, Variables, Input extends object = Values>({
  values,
  done,
  onSaved,
  ...write
}: RecordForm<Values, Variables, Input>) {
  const { save, question } = useMergedWrite<Values, Variables, Input>(write);
  const form = useForm<Values>({ defaultValues: values as DefaultValues<Values> });
  const { known, keepSaved } = useFollowedRecord(form, values, write);
  const close = useCloseSaved(form);
  const { isDirty, isSubmitting } = form.formState;

  const onSubmit = form.handleSubmit((edited) =>
    save(known.current, edited, done && rowText(done, edited)).then(
      (isSaved) => {
        if (!isSaved) return;
        if (!onSaved) return close();
        keepSaved(edited);
        onSaved();
      },
      () => {},
    ),
  );
  return { form, page: { backButton: true, isDirty, isSubmitting, onSubmit, question } };
}
