import { type ReactNode, useRef, useState } from 'react';
import { type FieldValues, FormProvider, type UseFormReturn, useFormState } from 'react-hook-form';
import { ModalFormRHC } from '../ui/form/ModalFormRHC.tsx';
import { useCheckedAgain } from '../ui/form/useCheckedAgain.ts';
import { useWaitingChanges } from '../ui/form/waitingForms.ts';
import type { RowDialogProps } from './dialogs.ts';

type NewRecordModalProps<Values extends FieldValues, Checked> = RowDialogProps & {
  title: string;
  confirmButtonLabel?: string;
  form: UseFormReturn<Values, unknown, Checked>;
  /** Gives `false` when the person would rather go on editing. */
  store: (record: Checked) => Promise<unknown>;
  /** It holds more than what was typed. */
  isFilled?: boolean;
  /** Its owner follows the record by `useFollowedRecord`. */
  isFollowed?: boolean;
  /** its width */
  className: string;
  children: ReactNode;
};

/** A dialog that stores a record, whose fields it holds the values of. It closes when the record is stored. */
export function NewRecordModal<Values extends FieldValues, Checked>({
  title,
  confirmButtonLabel,
  open,
  setOpen,
  form,
  store,
  isFilled = false,
  isFollowed = false,
  className,
  children,
}: NewRecordModalProps<Values, Checked>) {
  const { isDirty, isSubmitting } = useFormState({ control: form.control });
  useCheckedAgain(form);
  const [first] = useState(() => form.getValues());
  useWaitingChanges(form, first, useRef(first), { isOn: open && !isFollowed });
  const save = form.handleSubmit((record) =>
    store(record).then(
      (answer) => answer !== false && setOpen(false),
      () => undefined,
    ),
  );
  return (
    <ModalFormRHC
      title={title}
      confirmButtonLabel={confirmButtonLabel}
      open={open}
      onClose={() => setOpen(false)}
      onSubmit={save}
      isDirty={isDirty || isFilled}
      formDefaultProps={{ loading: isSubmitting }}
      className={className}
    >
      <FormProvider {...form}>{children}</FormProvider>
    </ModalFormRHC>
  );
}
