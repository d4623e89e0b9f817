import { pick } from 'es-toolkit';
import { queryClient } from '../queryClient.ts';
import { kindOfQuery, receiveRecord } from './edits.ts';
import type { Fields } from './record-path.ts';
import { withItem } from './withItem.ts';

type Pushed = Readonly<Record<string, unknown>> & { _id: string };

/**
 * Writes a record that the server has pushed into every cached answer of these queries that shows it, by its `_id`.
 * What this person has typed and not yet saved stays, and so do all parts that are equal, so only what shows a changed
 * value redraws.
 */
export function showPushed(record: Pushed, queries: readonly string[]) {
  // A query may ask for less than the server pushes.
  const change = (shown: Fields) => ({ ...shown, ...pick(record, Object.keys(shown)) });
  for (const name of queries) {
    const kind = kindOfQuery(name);
    if (kind) receiveRecord(kind, record, name);
    else
      for (const [key, answer] of queryClient.getQueriesData({ queryKey: [name] })) {
        const now = withItem(answer, record._id, change);
        if (now !== answer) queryClient.setQueryData(key, now);
      }
  }
}
