import { useQueryClient } from '@tanstack/react-query';
import { type FieldValues, useForm } from 'react-hook-form';
import { saveWithNotifications } from '../frame/base/notifications.tsx';
import { useGoBack } from '../ui/useGoBack.ts';

interface RecordForm<Values> {
  /** The record as the form shows it; the same object until the record changes. */
  values: Values;
  store: (values: Values) => Promise<unknown>;
  /** What is said about it. */
  messages: (values: Values) => Omit<Parameters<typeof saveWithNotifications>[0], 'save'>;
  /** The queries that show the record, by the name of their operation. */
  refresh: readonly string[];
}

/**
 * The form of a record on a page of its own, in the newer generation: what the user has edited stays when the record is
 * read again, and the page goes back one step when it is stored. `page` is for `FullPageFormRHC`.
 */
export function useRecordForm<Values extends FieldValues>({ values, store, messages, refresh }: RecordForm<Values>) {
  const goBack = useGoBack();
  const cache = useQueryClient();
  const form = useForm<Values>({ values, resetOptions: { keepDirtyValues: true } });
  const { isDirty, isSubmitting } = form.formState;

  const onSubmit = form.handleSubmit(async (edited) => {
    const isSaved = await saveWithNotifications({ save: () => store(edited), ...messages(edited) });
    if (!isSaved) return;
    for (const name of refresh) void cache.invalidateQueries({ queryKey: [name] });
    goBack();
  });
  return { form, page: { backButton: true, isDirty, isSubmitting, onSubmit } };
}
