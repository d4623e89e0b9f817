import { useWrite, type Write } from '../api/useWrite.ts';
import { mergeRecord, type Versions } from '../domain/mergeRecord.ts';
import { tellReplacedText } from './tellReplacedText.ts';
import { type Merge, useMerge } from './useMerge.tsx';
import { type Question, useQuestion } from './useQuestion.tsx';
import { type Changes, emptyAsNull } from './write.ts';

export interface MergedWrite<Values, Variables, Input = Values> extends Write<Variables>, Merge<Values> {
  /** The values as the server takes them; without it as they are. */
  toRecord?: (values: Values) => Input;
  /** Puts right what of the merged values depends on each other, given what they were made of. */
  complete?: (merged: Values, versions: Versions<Values>) => Values;
  /** What a save sends besides what was edited. */
  besides?: (record: Values) => Partial<Input>;
  /** What else the save changes, to be agreed to first. Without anything it just saves. */
  warn?: (stored: Values, edited: Values) => Promise<Question | undefined>;
  /** Gets the fields that were changed; what was emptied is null. `whole` is for a server that takes no less. */
  variables: (changes: Changes<Input>, whole: Input) => Variables;
}

/**
 * Saves a record that others may have changed since it was opened: what they did stays, and what can't be merged asks
 * first. Draw `question` beside the form. `save` resolves to false when the person would rather go on editing.
 */
export function useMergedWrite<Values extends object, Variables, Input extends object = Values>({
  read,
  together,
  idFields,
  toRecord = (values) => values as unknown as Input,
  complete = (merged) => merged,
  besides,
  warn,
  variables,
  ...write
}: MergedWrite<Values, Variables, Input>) {
  const store = useWrite(write);
  const { merge, question } = useMerge({ read, together, idFields });
  const warning = useQuestion();

  async function save(opened: Values, edited: Values, done?: string) {
    const merged = await merge(opened, edited);
    if (!merged) return false;
    const values = complete(merged.record, { opened, stored: merged.stored, edited });
    const consequence = await warn?.(merged.stored, values);
    if (consequence && !(await warning.ask(consequence))) return false;
    await storeChanges(merged.stored, values, done);
    return true;
  }

  async function storeChanges(stored: Values, values: Values, done?: string) {
    const whole = toRecord(values);
    const { changes } = mergeRecord({ opened: toRecord(stored), edited: whole });
    const record = { ...besides?.(values), ...changes };
    if (!Object.keys(record).length) return;
    await store(variables(emptyAsNull(record), whole), done);
    const save = (now: Values, record: Values) => storeChanges(now, record, done);
    void tellReplacedText({ before: stored, saved: values, read, save });
  }
  return { save, question: question ?? warning.question, error: store.error, isPending: store.isPending };
}
