/*
 * Checks the order of the season tree and the way a session's contestants are gathered. The first
 * test calls a pure function; the second replaces fetch with prepared answers and records what was
 * asked.
 */
import { afterEach, expect, test, vi } from 'vitest';
import type { GetRaceSeriesListWithSeasonsAndEventsQuery } from '../../api/generated/types.ts';
import { allContestantsFetcher } from './allContestantsFetcher.ts';
import { seasonTree } from './season-tree.ts';

// Restores the real fetch, so that a stub does not reach the next test.
afterEach(() => vi.unstubAllGlobals());

test('the race series that began last comes first, after those that have not begun', () => {
  // Each start makes one event in a single season; without starts the season is there but has no
  // events.
  const series = (name: string, ...starts: (string | null)[]) => ({
    _id: name,
    name,
    shortName: null,
    seasons: [
      { _id: `${name} 1`, name: '1', events: starts.map((tEventStart) => ({ _id: '', name: '', tEventStart })) },
    ],
  });
  // The earliest start counts: 'old' began in May 2025 although it also has an event in 2027, and
  // 'recent' in March 2026 although its August event is listed first.
  const items = [
    series('old', '2025-05-01T10:00:00Z', '2027-05-01T10:00:00Z'),
    series('recent', '2026-08-01T10:00:00Z', '2026-03-01T10:00:00Z'),
    series('new'),
    { ...series('empty'), seasons: [] },
    series('undated', null),
  ];
  const tree = seasonTree({ raceSeriesAll: { items } } as unknown as GetRaceSeriesListWithSeasonsAndEventsQuery);
  // 'new' and 'undated' have no start, tie, and keep their given order. 'empty' is left out,
  // having no seasons.
  expect(tree.map(({ label }) => label)).toEqual(['new', 'undated', 'recent', 'old']);
  expect(tree[0].children).toEqual([{ label: '1', value: 'new 1' }]);
});

test('the contestants of a session are each there once, with their drivers, by start number', async () => {
  const asked: unknown[] = [];
  // Answers are given in the order of the requests, the session first. Contestant 'b' belongs to
  // both the season and the session.
  const answers = [
    {
      session: {
        event: { season: { contestants: [{ _id: 'a' }, { _id: 'b' }] }, contestants: null },
        contestants: [{ _id: 'b' }, { _id: 'c' }],
      },
    },
    {
      contestants: {
        items: [
          { _id: 'a', startNumber: '10', class: 'PRO', drivers: [], hidden: true },
          { _id: 'x', startNumber: 'T', class: 'AM', drivers: null, hidden: false },
          {
            _id: 'b',
            startNumber: '7',
            class: null,
            drivers: [{ acronym: 'ABC' }, { acronym: '', name: 'Dee' }],
            hidden: null,
          },
          { _id: 'c', startNumber: '2', class: 'PRO', drivers: null, hidden: false },
        ],
      },
    },
  ];
  vi.stubGlobal('fetch', async (_: string, { body }: { body: string }) => {
    asked.push(JSON.parse(body).variables);
    // The push above comes first, so the first request finds index 0.
    return Response.json({ data: answers[asked.length - 1] });
  });
  // Without a session nothing may be requested; a request here would use up the first answer.
  expect(await allContestantsFetcher({ sessionID: null })()).toEqual([]);
  // The label '7 (ABC.Dee)' still sorts as 7, and 'T', having no number, goes last.
  expect(await allContestantsFetcher({ sessionID: 's' })()).toEqual([
    { _id: 'c', class: 'PRO', driverAcronyms: undefined, hidden: false, startNumber: '2' },
    { _id: 'b', class: 'no class', driverAcronyms: 'ABC.Dee', hidden: false, startNumber: '7 (ABC.Dee)' },
    { _id: 'a', class: 'PRO', driverAcronyms: '', hidden: true, startNumber: '10' },
    { _id: 'x', class: 'AM', driverAcronyms: undefined, hidden: false, startNumber: 'T' },
  ]);
  expect(asked).toEqual([{ sessionID: 's' }, { contestantID: ['a', 'b', 'c'] }]);
});
