/*
 * Follows one answer with gaps through the whole chain: cleaned up, made into a tree, named by its
 * selection and searched for a session.
 */
import { expect, test } from 'vitest';
import { findAllSelectedNodes } from '../../ui/form/treeViewSelection.ts';
import { placeOf, seriesIn, sessionTree } from './downloadable.ts';

const named = (_id: string) => ({ _id, name: `Name of ${_id}`, contestants: null });
const event = (id: string, ...sessions: string[]) => ({ ...named(id), sessions: sessions.map(named) });

test('only what leads to a session can be chosen, and a whole event stands for its sessions', () => {
  // Holds the gaps on purpose: an event without sessions, a null event and a season whose sole
  // event is empty.
  const seasons = [
    {
      ...named('2026'),
      events: [event('spa', 'fp1', 'race'), event('empty'), null, event('monza', 'quali', 'sprint')],
    },
    { ...named('2027'), events: [event('later')] },
  ];
  const items = [{ ...named('gt'), seasons }, { ...named('new'), seasons: null }, null];
  const series = seriesIn({ raceSeriesAll: { items } });
  const tree = sessionTree(series);
  // Reduces the tree to its values: a leaf is a bare value, a branch a pair of value and children.
  const valuesIn = (list: typeof tree): unknown[] =>
    list.map(({ value, children }) => (children ? [value, valuesIn([...children])] : value));
  expect(valuesIn(tree)).toEqual([
    [
      'gt',
      [
        [
          '2026',
          [
            ['spa', ['fp1', 'race']],
            ['monza', ['quali', 'sprint']],
          ],
        ],
      ],
    ],
  ]);
  // Ticked out of order. Both sessions of "spa" are there, so its name replaces theirs; "monza"
  // lacks "quali", so "sprint" is named itself. The result follows the tree.
  const selection = ['sprint', 'race', 'fp1'].map((value) => ({ value, label: `Name of ${value}` }));
  expect(findAllSelectedNodes(tree, selection).map(({ label }) => label)).toEqual(['Name of spa', 'Name of sprint']);
  expect(placeOf(series, 'quali')).toMatchObject({
    series: { _id: 'gt' },
    season: { _id: '2026' },
    event: { _id: 'monza' },
  });
});
