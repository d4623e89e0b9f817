import { type MergeRules, mergeRecord } from '../domain/mergeRecord.ts';
import { useQuestion } from './useQuestion.tsx';

export interface Merge<Values> extends MergeRules {
  /** Reads what the server has now, in the form's own terms. It is asked only when there are changes. */
  read: (changes: Partial<Values>) => Promise<Values | null | undefined>;
}

const OTHERS =
  'Somebody else has changed the same values since you opened this. Saving yours takes those changes back.';

/**
 * Lays what was edited over what others have stored since. What can't be merged asks first: draw `question`. `merge` gives
 * nothing when the person would rather go on editing.
 */
export function useMerge<Values extends object>({ read, together, idFields }: Merge<Values>) {
  const { ask, question } = useQuestion();

  async function merge(opened: Values, edited: Values) {
    const rules = { together, idFields };
    const { changes } = mergeRecord({ opened, edited }, rules);
    const isChanged = Object.keys(changes).length > 0;
    // Without an answer the write itself tells what is wrong.
    const newest = isChanged && (await read(changes).catch(() => undefined));
    const stored = newest || opened;
    const { record, conflicts } = mergeRecord({ opened, stored, edited }, rules);
    const isAgreed = !conflicts.length || (await ask({ text: OTHERS, yes: 'Save mine' }));
    return isAgreed ? { stored, record } : undefined;
  }

  return { merge, question };
}
