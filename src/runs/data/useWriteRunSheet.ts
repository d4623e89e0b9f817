import type { Typing } from '../../api/edits/edit-queue.ts';
import { editQueue } from '../../api/edits/edits.ts';
import { isSameAt, recordWith, valueAt, valuesOf } from '../../api/edits/record-path.ts';
import type { UpdateByIdRunSheetInput } from '../../api/generated/types.ts';
import { useLatestRunSheet } from './RunSheetContext.tsx';
import type { RunSheet } from './run-sheet.ts';

interface Answers extends Pick<Typing, 'label' | 'text' | 'format'> {
  /** The values say something only together: they are stored, refused and tried again as one. */
  together?: boolean;
  /**
   * The run sheet when the button was pressed, where the values had to be read first. They are for that one, whichever is
   * shown by then, and what somebody has typed there meanwhile is newer: it stays.
   */
  since?: RunSheet | null;
  onSuccess?: () => void;
  onError?: (error: Error) => void;
}

/**
 * For buttons that set values of the run sheet around them. Like what is typed into a `RunSheetField` the values show at
 * once, and outlive a lost connection. Gives whether there was anything left to set.
 */
export function useWriteRunSheet() {
  const latest = useLatestRunSheet();
  return (
    record: UpdateByIdRunSheetInput,
    { since, onSuccess, onError = () => {}, ...typing }: Answers = {},
  ): boolean => {
    const now = latest().runSheet;
    const id = (since ?? now)?._id;
    const values = since ? withoutNewer(record, since, now, typing.together) : record;
    if (!id || !Object.keys(values).length) return false;
    editQueue.save('UpdateRunsheetMutation', { id, record: values }, typing).then(onSuccess, onError);
    return true;
  };
}

function withoutNewer(record: UpdateByIdRunSheetInput, since: RunSheet, now?: RunSheet | null, together = false) {
  if (now?._id !== since._id) return record;
  const values = valuesOf(record);
  const kept = values.filter(([path]) => isSameAt(path, valueAt(since, path), valueAt(now, path)));
  return together && kept.length < values.length ? {} : recordWith(kept);
}
