/*
 * Checks that a pushed record reaches the cached answers of the named queries by its _id, wherever
 * it is nested, and leaves the rest alone.
 */
import { expect, test } from 'vitest';
import { queryClient } from '../queryClient.ts';
import { showPushed } from './showPushed.ts';

test('a pushed record changes what shows it, and only that', () => {
  const [one, other] = ['a', 'b'].map((_id) => ({ _id, name: 'old', driver: { _id: 'd', name: 'Ann' } }));
  const list = { runs: { items: [one, null, other], count: 2 } };
  queryClient.setQueryData(['GetRuns', { page: 1 }], list);
  queryClient.setQueryData(['GetTeams'], { teams: [one] });
  showPushed({ _id: 'b', name: 'new', secretOfAnotherScreen: 1 }, ['GetRuns']);

  const now = queryClient.getQueryData<typeof list>(['GetRuns', { page: 1 }]);
  expect(now).toEqual({ runs: { items: [one, null, { ...other, name: 'new' }], count: 2 } });
  // Asks for the same object, not an equal copy, since a new one would redraw an unchanged row.
  expect(now?.runs.items[0]).toBe(one);
  expect(now?.runs.items[2]?.driver).toBe(other.driver);

  // The driver sits inside the runs and is found there by its own _id.
  showPushed({ _id: 'd', name: 'Ben' }, ['GetRuns']);
  expect(queryClient.getQueryData<typeof list>(['GetRuns', { page: 1 }])?.runs.items[0]?.driver.name).toBe('Ben');
  expect(queryClient.getQueryData(['GetTeams'])).toEqual({ teams: [one] });
});
