import { expect, test } from 'vitest';
import { formerPlaces, lostAdjusters, nameNow } from './adjusters.ts';

/** Of each adjuster of the second damper its place in the first; a dash where nobody can tell. */
test.each([
  ['LS HS', 'LS HS', '0 1'],
  ['LS HS', 'HS LS', '1 0'],
  // Renamed, with a new one at the end.
  ['LS HS Reb', 'Low HS Reb New', '0 1 2 -'],
  ['LS HS Reb', 'LS High Reb', '0 1 2'],
  ['A B', 'C D', '0 1'],
  // One of two is gone, or one was added: which?
  ['A B Reb', 'C Reb', '- 2'],
  ['LS HS', 'LS A B', '0 - -'],
  ['LS HS Reb', 'HS Reb', '1 2'],
  // Renamed and moved past a neighbour.
  ['LS HS Reb', 'Reb HS New', '2 1 -'],
  ['A A', 'A A B', '0 1 -'],
  ['', 'A', '-'],
])('a damper with %s that now has %s', (before, after, places) => {
  const found = formerPlaces(before.split(' ').filter(Boolean), after.split(' '));
  expect(found.map((place) => place ?? '-').join(' ')).toBe(places);
});

test('a position that was only renamed has its new name, and one that is gone its own', () => {
  const now = (name: string | null) => nameNow(name, ['P1', 'P2', 'P3'], ['P1', 'Soft', 'P3', 'P4']);
  expect(['P1', 'P2', 'P3', 'older', null].map(now)).toEqual(['P1', 'Soft', 'P3', 'older', null]);
  expect(nameNow('P2', ['P1', 'P2'], ['P1'])).toBe('P2');
});

test('only adjusters that are set lose something', () => {
  const adjusters = (...names: string[]) => names.map((name) => ({ name }));
  const lost = (...clicks: (number | null)[]) =>
    lostAdjusters(
      clicks.map((value) => ({ value })),
      adjusters('LS', 'HS', 'Reb'),
      adjusters('Reb'),
    );
  expect([lost(0, 3, 1), lost(null, 3), lost(null, null, 1)]).toEqual([['LS', 'HS'], ['HS'], []]);
});
