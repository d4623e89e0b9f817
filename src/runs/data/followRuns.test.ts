/*
 * Checks when followRuns patches single runs into the cached list and when it marks the whole list
 * as stale. A fake server answers with the runs in changed and leaves out the others.
 */
import { expect, test, vi } from 'vitest';
import { queryClient } from '../../api/queryClient.ts';
import { followRuns } from './followRuns.ts';

const of = { sessionID: 'Q', contestantID: 'car7' };
const queryKey = ['GetRunsForSessionByDriver', of];
const runs = ['one', 'two', 'three'].map((_id, place) => ({ _id, NRunTiming: place + 1, info: '' }));
const [one, two] = runs;

// A run missing from the answer, one with another run number, or an event without an ID makes the
// list stale. Other changes are put in place.
test.each([
  ['changed runs are read together', { one: { ...one, info: 'new' }, two }, ['one', 'two', 'one'], false],
  ['a run that has gone to another session', { two }, ['one', 'two'], true],
  ['a run that has moved within it', { two: { ...two, NRunTiming: 9 } }, ['two'], true],
  ['a new run', {}, ['one', undefined], true],
])('%s', async (_, changed: Record<string, object>, events, isReadWhole) => {
  const asked: string[][] = [];
  vi.stubGlobal('fetch', async (_: string, { body }: { body: string }) => {
    const { ids } = JSON.parse(body).variables;
    asked.push(ids);
    return Response.json({ data: { runSheets: { items: ids.flatMap((id: string) => changed[id] ?? []) } } });
  });
  queryClient.setQueryData(queryKey, { runSheets: { items: runs } });
  const follow = followRuns(of);
  for (const id of events) follow(id);

  const shown = () => queryClient.getQueryState<{ runSheets: { items: object[] } }>(queryKey);
  // The changed run takes the first place in a copy of the list; the other two stay as they were.
  if (isReadWhole) await expect.poll(() => shown()?.isInvalidated).toBe(true);
  else await expect.poll(() => shown()?.data?.runSheets.items).toEqual(Object.assign([...runs], [changed.one]));
  expect(shown()?.isInvalidated).toBe(isReadWhole);
  // The events one, two, one make a single request for [one, two]. An event without an ID among
  // them means no request at all.
  expect(asked).toEqual(events.every(Boolean) ? [[...new Set(events)]] : []);
});
