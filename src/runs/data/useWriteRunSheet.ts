import type { Typing } from '../../api/edits/edit-queue.ts';
import { editQueue } from '../../api/edits/edits.ts';
import type { UpdateByIdRunSheetInput } from '../../api/generated/types.ts';
import { useLatestRunSheet } from './RunSheetContext.tsx';

interface Answers extends Pick<Typing, 'label' | 'text' | 'format'> {
  /** The values say something only together: they are stored, refused and tried again as one. */
  together?: boolean;
  /** Of the run sheet, for what is set later than the button was pressed: another one may be shown by then. */
  id?: string;
  onSuccess?: () => void;
  onError?: (error: Error) => void;
}

/**
 * For buttons that set values of the run sheet around them. Like what is typed into a `RunSheetField` the values show at
 * once, and outlive a lost connection.
 */
export function useWriteRunSheet() {
  const latest = useLatestRunSheet();
  return (
    record: UpdateByIdRunSheetInput,
    { id = latest().runSheet?._id, onSuccess, onError = () => {}, ...typing }: Answers = {},
  ) => {
    if (id) editQueue.save('UpdateRunsheetMutation', { id, record }, typing).then(onSuccess, onError);
  };
}
