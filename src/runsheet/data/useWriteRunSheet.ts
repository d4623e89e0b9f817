import { useUpdateRunsheetMutation } from '../../api/generated/operations/UpdateRunsheet.ts';
import type { UpdateByIdRunSheetInput } from '../../api/generated/types.ts';
import { useLatestRunSheet } from './RunSheetContext.tsx';

interface Answers {
  onSuccess?: () => void;
  onError?: (error: Error) => void;
}

/**
 * For buttons that set values of the run sheet around them. The new values show when the server has pushed them. Fields
 * save themselves, see `RunSheetField`.
 */
export function useWriteRunSheet() {
  const { mutate } = useUpdateRunsheetMutation();
  const latest = useLatestRunSheet();
  return (record: UpdateByIdRunSheetInput, answers?: Answers) => {
    const id = latest().runSheet?._id;
    if (id) mutate({ id, record }, answers);
  };
}
