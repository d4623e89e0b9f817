import { isEqual, isPlainObject } from 'es-toolkit';
import type { Typing } from '../../api/edits/edit-queue.ts';
import { editQueue } from '../../api/edits/edits.ts';
import type { UpdateByIdRunSheetInput } from '../../api/generated/types.ts';
import { useLatestRunSheet } from './RunSheetContext.tsx';
import type { RunSheet } from './run-sheet.ts';

interface Answers extends Pick<Typing, 'label' | 'text' | 'format'> {
  /** The values say something only together: they are stored, refused and tried again as one. */
  together?: boolean;
  /**
   * For what is set later than the button was pressed: the run sheet as it was then. Another one may be shown by now, and
   * what somebody has typed there since stays.
   */
  since?: RunSheet | null;
  onSuccess?: () => void;
  onError?: (error: Error) => void;
}

/**
 * For buttons that set values of the run sheet around them. Like what is typed into a `RunSheetField` the values show at
 * once, and outlive a lost connection.
 */
export function useWriteRunSheet() {
  const latest = useLatestRunSheet();
  return (record: UpdateByIdRunSheetInput, { since, onSuccess, onError = () => {}, ...typing }: Answers = {}) => {
    const { runSheet: now } = latest();
    const id = (since ?? now)?._id;
    const left = since && now?._id === id ? whereUnchanged(record, since, now) : record;
    if (!id || !Object.keys(left).length || (typing.together && !isEqual(left, record))) return;
    editQueue.save('UpdateRunsheetMutation', { id, record: left }, typing).then(onSuccess, onError);
  };
}

type Values = Record<string, unknown>;

/** Those of the values in whose place there is the same now as before. */
const whereUnchanged = (values: object, before: unknown, now: unknown): object =>
  Object.fromEntries(
    Object.entries(values).flatMap(([name, value]) => {
      const [old, present] = [before, now].map((record) => (record as Values | null | undefined)?.[name]);
      if (!isPlainObject(value)) return isEqual(old, present) ? [[name, value]] : [];
      const left = whereUnchanged(value, old, present);
      return Object.keys(left).length ? [[name, left]] : [];
    }),
  );
