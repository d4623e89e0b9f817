import { isEqual } from 'es-toolkit';
import { useEffect, useRef } from 'react';
import type { DefaultValues, FieldValues, UseFormReturn } from 'react-hook-form';
import { type MergeRules, mergeRecord } from '../../domain/mergeRecord.ts';
import { useWaitingChanges } from './waitingForms.ts';

/**
 * Keeps the form of a record up to date: when the record changes under it, the form takes the new values, and what was
 * edited stays. `known` is the record as the person knows it, where the merge of a save begins.
 */
export function useFollowedRecord<Values extends FieldValues>(
  form: UseFormReturn<Values>,
  record: Values,
  rules?: MergeRules,
  isFollowed = true,
) {
  const given = useRef(record);
  const known = useRef(record);
  const { isSubmitting } = form.formState;
  useWaitingChanges(form, record, known, { rules });

  useEffect(() => {
    // What is on its way to the server must not change, and it ends by being news itself.
    if (!isFollowed || isSubmitting || given.current === record) return;
    const isNews = !isEqual(given.current, record);
    given.current = record;
    if (!isNews) return;
    const shown = form.getValues();
    const merged = mergeRecord({ opened: known.current, stored: record, edited: shown }, rules);
    known.current = merged.known;
    if (!isEqual(merged.record, shown)) form.reset(merged.record);
    form.resetDefaultValues(record as DefaultValues<Values>);
  });

  /** The form stays open with what was just stored. */
  function keepSaved(values: Values) {
    known.current = values;
    form.resetDefaultValues(values as DefaultValues<Values>);
  }
  return { known, keepSaved };
}
