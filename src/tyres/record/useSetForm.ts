import { useLayoutEffect, useRef, useState } from 'react';
import { useForm, useWatch } from 'react-hook-form';
import { type Corner, corners } from '../../domain/corners.ts';
import { mergeRecord } from '../../domain/mergeRecord.ts';
import type { DirtyFlags, TyreSetEditValues } from '../fields/tyre-form-values.ts';
import type { SetValues } from './useTyresOfSet.ts';

/** The fields whose value isn't the stored one. A field that was never filled in and one that was emptied are the same. */
const changedFields = (before: TyreSetEditValues, after: TyreSetEditValues): DirtyFlags =>
  Object.fromEntries(
    Object.keys(before).flatMap((key) => {
      const name = key as keyof TyreSetEditValues;
      return (before[name] ?? null) === (after[name] ?? null) ? [] : [[name, true]];
    }),
  );

/**
 * The form of a set's tyres. When they are read again it takes the new values and keeps what the user has changed; what
 * is stored by then is no change any more.
 */
export function useSetForm(loaded: SetValues | undefined) {
  const form = useForm<SetValues>({ defaultValues: {} });
  const [initial, setInitial] = useState<SetValues>();
  /** As the person knows them, where the merge of a save begins. */
  const known = useRef<SetValues>({});
  useLayoutEffect(() => {
    if (!loaded || loaded === initial) return;
    const opened = initial ? known.current : loaded;
    const merged = mergeRecord({ opened, stored: loaded, edited: initial ? form.getValues() : loaded });
    known.current = merged.known;
    form.reset(merged.record);
    setInitial(loaded);
  }, [loaded, initial, form]);
  const current = useWatch({ control: form.control }) as SetValues;

  const flags: Partial<Record<Corner, DirtyFlags>> = {};
  for (const corner of corners) {
    const [before, after] = [initial?.[corner], current[corner]];
    const changed = before && after ? changedFields(before, after) : {};
    if (Object.keys(changed).length) flags[corner] = changed;
  }
  return { form, initial, known, current, flags };
}
