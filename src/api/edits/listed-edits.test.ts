import { QueryClient, QueryObserver } from '@tanstack/react-query';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { Edit } from './edit.ts';
import { kinds } from './kinds.ts';
import { coverLists } from './listed-edits.ts';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

const typed = (value: string): Edit => ({
  ...{ server: '', person: '', kind: 'UpdateTyreMutation', id: 'a', path: ['name'], value },
});

test('lists show what is typed, also when they were read before it was saved, and are read once more after it', async () => {
  const client = new QueryClient();
  const states = new Map<Edit, 'saving' | 'saved' | 'refused'>();
  let tell = () => {};
  let isOwn = true;
  const queue = {
    get edits() {
      return [...states.keys()];
    },
    isOwn: () => isOwn,
    stateOf: (edit: Edit) => states.get(edit) ?? 'saved',
    subscribe(listener: () => void) {
      tell = listener;
      return () => true;
    },
  };
  coverLists({ client, kinds, queue });
  const turn = (edit: Edit, state?: 'saving' | 'saved' | 'refused') => {
    if (state) states.set(edit, state);
    else states.delete(edit);
    tell();
  };

  const stored = { _id: 'a', name: 'old' };
  let reads = 0;
  const queryFn = async () => {
    reads++;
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
  Object.assign(second, { refusal: 'No' });
  turn(second, 'refused');
  await vi.advanceTimersByTimeAsync(1000);
  expect(names()).toEqual(['new', 'other']);

  const third = { ...typed('mine'), id: 'b' };
  turn(third, 'saving');
  await vi.advanceTimersByTimeAsync(10);
  expect(names()).toEqual(['new', 'mine']);
  // Somebody else signs in, and this machine has kept the list.
  isOwn = false;
  turn(third);
  client
    .getQueryCache()
    .find({ queryKey })
    ?.setState({ data: { tyres: [stored, { _id: 'b', name: 'other' }] } });
  expect(names()).toEqual(['new', 'other']);
  stop();
});
