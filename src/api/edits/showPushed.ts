import { queryClient } from '../queryClient.ts';
import { kindOfQuery, receiveRecord } from './edits.ts';

type Pushed = Readonly<Record<string, unknown>> & { _id: string };

/** Puts the record's values where the answer shows them. What doesn't change stays the same object. */
function withRecord(answer: unknown, record: Pushed): unknown {
  if (typeof answer !== 'object' || answer === null) return answer;
  const isIt = !Array.isArray(answer) && (answer as Pushed)._id === record._id;
  // Lists hold thousands of records, of which one changes: nothing is made for the others.
  let now: Record<string, unknown> | undefined;
  for (const name of Object.keys(answer)) {
    const value = (answer as Pushed)[name];
    const next = isIt && name in record ? record[name] : withRecord(value, record);
    if (next === value) continue;
    now ??= (Array.isArray(answer) ? [...answer] : { ...answer }) as Record<string, unknown>;
    now[name] = next;
  }
  return now ?? answer;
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
