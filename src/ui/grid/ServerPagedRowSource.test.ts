/*
 * Runs the row source against a stubbed `fetch` that plays a server with `total` rows and notes in
 * `asked` which pages were requested. The tests change `edition`, `total` and `delay` to steer its
 * answers, and so can tell a cached row from one fetched anew. All sources share one query cache,
 * which is why it is emptied before each test along with these variables.
 */
import { isCancelledError } from '@tanstack/react-query';
import { beforeEach, expect, test, vi } from 'vitest';
import type { AnyOperation } from '../../api/operation.ts';
import { queryClient } from '../../api/queryClient.ts';
import { config_default } from '../../frame/base/settings.ts';
import { ServerPagedRowSource } from './ServerPagedRowSource.ts';

interface Asked {
  page: number;
  perPage: number;
  filter: { name?: string };
}

let asked: string[] = [];
let total = 100_000;
let edition = 'old';
let delay = 0;

beforeEach(() => {
  queryClient.clear();
  asked = [];
  total = 100_000;
  edition = 'old';
  delay = 0;
  vi.stubGlobal('fetch', async (_: string, { body }: { body: string }) => {
    const { page, perPage, filter }: Asked = JSON.parse(body).variables;
    // Filter name and page number in one string: page 1 for "ann" becomes "ann1", and without a
    // name just "1".
    asked.push(`${filter.name ?? ''}${page}`);
    // The last page is short and later ones are empty: with a total of 30 and 20 per page, page 2
    // has 10 rows and page 3 has none.
    const length = Math.max(0, Math.min(perPage, total - (page - 1) * perPage));
    const items = Array.from({ length }, (_, index) => `${edition} ${(page - 1) * perPage + index}`);
    // Built before the delay, so a slow answer still carries the edition of the moment it was
    // asked for.
    const answer = { data: { people: { count: total, items } } };
    if (delay) await new Promise((resolve) => setTimeout(resolve, delay));
    return new Response(JSON.stringify(answer));
  });
});

const makeSource = (name?: string) =>
  new ServerPagedRowSource<string>({
    queryKey: 'People',
    queryDoc: 'query' as AnyOperation,
    gqlVars: { filter: { name } },
  });

// Pages hold 20 rows, so rows 0 to 23 need pages 1 and 2, and rows 24 to 47 need pages 2 and 3.
// Page 2 comes from the cache the second time.
test('a block asks for its pages, the next one only for those that are missing', async () => {
  const source = makeSource();
  const { rows, count } = await source.getRows(0, 24);
  expect([rows.length, rows[0], rows[23], count]).toEqual([24, 'old 0', 'old 23', 100_000]);
  expect((await source.getRows(24, 48)).rows[0]).toBe('old 24');
  expect(asked).toEqual(['1', '2', '3']);
});

// The second block spans the pages that start at rows 20 and 40. With 30 rows the loop ends before
// 40, which leaves rows 24 to 29.
test('nothing is asked for behind the end', async () => {
  total = 30;
  const source = makeSource();
  await source.getRows(0, 24);
  expect((await source.getRows(24, 48)).rows).toHaveLength(6);
  expect(asked).toEqual(['1', '2']);
});

// Both sources have the same cache keys. The second one distrusts the cache for its first block,
// then reuses page 2, which is recent enough.
test('a list that is opened again asks for its first block again', async () => {
  await makeSource().getRows(0, 48);
  const second = makeSource();
  await second.getRows(0, 20);
  await second.getRows(20, 40);
  expect(asked).toEqual(['1', '2', '3', '1']);
});

test('an edit elsewhere outdates every row of the query, whatever its filter', async () => {
  const ann = makeSource('ann');
  await ann.getRows(0, 40);
  const all = makeSource();
  await all.getRows(0, 40);
  const reload = vi.fn();
  const stop = all.watch(reload);

  edition = 'new';
  await queryClient.invalidateQueries({ queryKey: ['People'] });
  // Four cached pages are invalidated, two for each filter, yet the grid is told once.
  await expect.poll(() => reload).toHaveBeenCalledTimes(1);
  expect((await all.getRows(20, 40)).rows[0]).toBe('new 20');
  expect((await ann.getRows(20, 40)).rows[0]).toBe('new 20');
  stop();
});

test('an answer from before the edit is not shown', async () => {
  const source = makeSource();
  const reload = vi.fn();
  const stop = source.watch(reload);
  delay = 1000;
  // The `catch` is attached at once, so that the rejection is handled before the test gets round
  // to awaiting it.
  const before = source.getRows(0, 20).catch((error) => error);
  await expect.poll(() => asked).toHaveLength(1);
  [edition, delay] = ['new', 0];
  await queryClient.invalidateQueries({ queryKey: ['People'] });
  expect(isCancelledError(await before)).toBe(true);
  await expect.poll(() => reload).toHaveBeenCalled();
  expect((await source.getRows(0, 20)).rows[0]).toBe('new 0');
  stop();
});

test('another person or server gets rows of its own', async () => {
  const source = makeSource();
  await source.getRows(0, 40);
  // The address is part of each cache key, so page 2, though fetched a moment ago, is not found
  // under the new one.
  config_default.set('api.address', 'http://elsewhere:1');
  edition = 'other';
  expect((await source.getRows(20, 40)).rows[0]).toBe('other 20');
  localStorage.clear();
});

// 100,000 rows make 5,000 pages of 20, of which the 500 used last stay in the cache.
test('paging through everything keeps 10,000 rows', async () => {
  const source = makeSource();
  for (let start = 0; start < total; start += 100) await source.getRows(start, start + 100);
  expect(asked).toHaveLength(5_000);
  expect(queryClient.getQueryCache().getAll()).toHaveLength(500);
});
