/*
 * A real query cache and a hand-made queue show how `coverLists` lays typed values over cached
 * answers. `turn` sets or removes an edit's state and then calls the listener that `coverLists`
 * has subscribed; the outcome is read from the cache or from `received`. The clock is fake and has
 * to be advanced for each delayed effect: covering new edits waits for a timeout, and reading
 * again after a save for a pause of 3 seconds.
 */
import { QueryClient, QueryObserver } from '@tanstack/react-query';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { Edit } from './edit.ts';
import { kinds } from './kinds.ts';
import { coverLists } from './listed-edits.ts';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

const typed = (value: string): Edit => ({
  server: '',
  person: '',
  kind: 'UpdateTyreMutation',
  id: 'a',
  path: ['name'],
  value,
});

/** A cache whose lists are covered by the edits that the test turns from one state to the next. */
function open() {
  const client = new QueryClient();
  // Keyed by the object itself, so later turns must pass the same edit, not an equal one.
  const states = new Map<Edit, 'saving' | 'saved' | 'refused'>();
  const received: unknown[] = [];
  let tell = () => {};
  const owner = { isHere: true };
  const queue = {
    get edits() {
      return [...states.keys()];
    },
    isOwn: () => owner.isHere,
    stateOf: (edit: Edit) => states.get(edit) ?? 'saved',
    subscribe(listener: () => void) {
      tell = listener;
      return () => true;
    },
    receive: (...record: unknown[]) => void received.push(record),
  };
  coverLists({ client, kinds, queue });
  const turn = (edit: Edit, state?: 'saving' | 'saved' | 'refused') => {
    if (state) states.set(edit, state);
    else states.delete(edit);
    tell();
  };
  return { client, owner, received, turn };
}

test('lists show what is typed, also when they were read before it was saved, and are read once more after it', async () => {
  const { client, owner, turn } = open();
  const stored = { _id: 'a', name: 'old' };
  let reads = 0;
  const queryFn = async () => {
    reads++;
    // Copied before the wait: what changes in `stored` during the 500 ms is missing from this
    // answer.
    const answer = { tyres: [{ ...stored }, { _id: 'b', name: 'other' }] };
    await new Promise((resolve) => setTimeout(resolve, 500));
    return answer;
  };
  const queryKey = ['GetTyreInfosByIds', { ids: ['a', 'b'] }];
  const stop = new QueryObserver(client, { queryKey, queryFn }).subscribe(() => {});
  const names = () => client.getQueryData<{ tyres: (typeof stored)[] }>(queryKey)?.tyres.map(({ name }) => name);
  await vi.advanceTimersByTimeAsync(600);

  const first = typed('new');
  turn(first, 'saving');
  await vi.advanceTimersByTimeAsync(10);
  expect(names()).toEqual(['new', 'other']);

  // This reading starts before the save and is answered 400 ms after it, with the old name. The
  // save is later than the request, so the edit is laid over that answer too.
  void client.invalidateQueries({ queryKey });
  await vi.advanceTimersByTimeAsync(100);
  stored.name = 'new';
  turn(first);
  await vi.advanceTimersByTimeAsync(1000);
  expect(names()).toEqual(['new', 'other']);
  expect(reads).toBe(2);
  await vi.advanceTimersByTimeAsync(5000);
  expect(reads).toBe(3);

  const second = typed('wrong');
  turn(second, 'saving');
  await vi.advanceTimersByTimeAsync(10);
  expect(names()).toEqual(['wrong', 'other']);
  // Set before the turn, because `coverLists` looks at `refusal` when the edit ends. It then drops
  // the value and reads again without the pause.
  Object.assign(second, { refusal: 'No' });
  turn(second, 'refused');
  await vi.advanceTimersByTimeAsync(1000);
  expect(names()).toEqual(['new', 'other']);

  const third = { ...typed('mine'), id: 'b' };
  turn(third, 'saving');
  await vi.advanceTimersByTimeAsync(10);
  expect(names()).toEqual(['new', 'mine']);
  // Somebody else signs in, and this machine has kept the list.
  owner.isHere = false;
  // Edits that aren't the person's own are dropped at this turn, so nothing is laid over the data
  // set below.
  turn(third);
  client
    .getQueryCache()
    .find({ queryKey })
    ?.setState({ data: { tyres: [stored, { _id: 'b', name: 'other' }] } });
  expect(names()).toEqual(['new', 'other']);
  stop();
});

test('a value of a run shows in its tab and in its setup, and nothing is read for it', async () => {
  const { client, received, turn } = open();
  const runs = ['GetRunsForSessionByDriver', {}];
  const setup = ['GetCarSetup', { id: 's' }];
  const run = { _id: 'r', info: 'old', weather: { TAir: 290 } };
  const shown = () => client.getQueryData<{ runSheets: { items: object[] } }>(runs)?.runSheets.items;
  client.setQueryData(runs, { runSheets: { items: [{ _id: 'r', info: 'old' }] } });
  client.setQueryData(setup, { carSetup: { _id: 's', updatedAt: '1', title: 'Wet', runSheet: run } });

  const edits = [
    { ...typed('new'), kind: 'UpdateRunsheetMutation', id: 'r', path: ['info'] },
    { ...typed('12'), kind: 'UpdateRunsheetMutation', id: 'r', path: ['weather', 'TAir'] },
  ];
  for (const edit of edits) turn(edit, 'saving');
  await vi.advanceTimersByTimeAsync(10);
  // The row has no `weather`, so the second edit adds nothing to it.
  expect(shown()).toEqual([{ _id: 'r', info: 'new' }]);
  const changed = { _id: 'r', info: 'new', weather: { TAir: '12' } };
  // Only changed fields go along with `_id` and `updatedAt`: `title` stays out.
  expect(received).toEqual([
    ['UpdateCarSetupMutation', { _id: 's', updatedAt: '1', runSheet: changed }, 'GetCarSetup'],
  ]);

  for (const edit of edits) turn(edit);
  await vi.advanceTimersByTimeAsync(10_000);
  // Nobody observes these queries, so an invalidation would stay visible here instead of being
  // cleared by a new reading.
  expect([runs, setup].map((queryKey) => client.getQueryState(queryKey)?.isInvalidated)).toEqual([false, false]);
});
