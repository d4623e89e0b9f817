/*
 * Runs the edit store with a fake of the Web Locks API and without one. Each call of
 * `browserEditStore` plays a window or a reload, and `taken` collects what its `takeOver` hands
 * out. Storage and held locks are shared, so both are emptied before each test.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { logger } from '../../frame/base/log.ts';
import type { StoredEdit } from './edit.ts';
import { browserEditStore } from './edit-store.ts';

const edit = (info: string, typedAt = Date.now()) =>
  ({
    mutationKey: ['UpdateRunsheetMutation'],
    variables: { id: 'r1', record: { info } },
    typedAt,
  }) as unknown as StoredEdit;

/** The locks that a browser shares among its windows. */
const held = new Set<string>();
/**
 * A request with only a callback holds its name until the test deletes it; one with options, as in
 * `takeOver`, just looks and gets null if the name is held.
 */
async function request(name: string, ...rest: unknown[]) {
  const run = rest.at(-1) as (lock: object | null) => unknown;
  const isFree = !held.has(name);
  if (rest.length === 1) held.add(name);
  await run(isFree ? {} : null);
}

async function taken(store: ReturnType<typeof browserEditStore>) {
  const edits: StoredEdit[] = [];
  await store.takeOver((left) => edits.push(...left));
  return edits.map(({ variables }) => variables.record.info);
}

vi.spyOn(logger, 'error').mockReturnValue();

beforeEach(() => {
  localStorage.clear();
  sessionStorage.clear();
  held.clear();
});

test('a window takes over what closed windows have left, once, and nothing of those that live', async () => {
  vi.stubGlobal('navigator', { locks: { request } });
  browserEditStore().save([edit('left')]);
  const closed = [...held];
  browserEditStore().save([edit('live')]);
  const window = browserEditStore();
  expect(await taken(window)).toEqual([]);
  // Without its lock the first window counts as closed.
  held.delete(closed[0]);
  expect(await taken(window)).toEqual(['left']);
  expect(await taken(window)).toEqual([]);
});

test('without locks a reload finds its own edits at once, and those of others when they are old', async () => {
  vi.stubGlobal('navigator', {});
  browserEditStore().save([edit('own')]);
  const own = Object.keys(localStorage)[0];
  localStorage.setItem('mutations.1', JSON.stringify([edit('old', 1)]));
  localStorage.setItem('mutations.2', JSON.stringify([edit('new')]));
  // This list and the next yield no edits, and an empty list counts as abandoned, so both are
  // removed.
  localStorage.setItem('mutations.3', '{');
  localStorage.setItem('mutations.4', '[null, {}]');
  expect((await taken(browserEditStore())).sort()).toEqual(['old', 'own']);
  // The own key stays until the next save.
  expect(Object.keys(localStorage).sort()).toEqual([own, 'mutations.2'].sort());
});
