import { queryClient } from '../queryClient.ts';
import { kindOfQuery, receiveRecord } from './edits.ts';

type Pushed = Readonly<Record<string, unknown>> & { _id: string };

/** Puts the record's values where the answer shows them. What doesn't change stays the same object. */
function withRecord(answer: unknown, record: Pushed): unknown {
  if (typeof answer !== 'object' || answer === null) return answer;
  if (Array.isArray(answer)) {
    const list = answer.map((one) => withRecord(one, record));
    return list.some((one, i) => one !== answer[i]) ? list : answer;
  }
  const isIt = (answer as Pushed)._id === record._id;
  const entries = Object.entries(answer);
  const now = entries.map(([name, value]) => [name, isIt && name in record ? record[name] : withRecord(value, record)]);
  return now.some(([, value], i) => value !== entries[i][1]) ? Object.fromEntries(now) : answer;
}

/**
 * Writes a record that the server has pushed into every cached answer of these queries that shows it, by its `_id`.
 * What this person has typed and not yet saved stays, and so do all parts that are equal, so only what shows a changed
 * value redraws.
 */
export function showPushed(record: Pushed, queries: readonly string[]) {
  for (const name of queries) {
    const kind = kindOfQuery(name);
    if (kind) receiveRecord(kind, record);
    else
      for (const [key, answer] of queryClient.getQueriesData({ queryKey: [name] })) {
        const now = withRecord(answer, record);
        if (now !== answer) queryClient.setQueryData(key, now);
      }
  }
}
