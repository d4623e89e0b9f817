/*
 * Checks the shape of the trees built from query answers: the nesting and order of contestants,
 * and the labels and sorting of specifications.
 */
import { expect, test } from 'vitest';
import { contestantTree, specificationList } from './visibility-trees.ts';

test('contestants stand below their season and race series, in the order in which these come', () => {
  // The id joins series and name, so the 2027 of GT and the 2027 of Formula are two different
  // seasons.
  const season = (raceSeries: string, name: string) => ({
    _id: `${raceSeries}-${name}`,
    name,
    raceSeries: { _id: raceSeries, name: raceSeries },
  });
  // Contestants 1 and 4 share a season but don't stand next to each other, which shows that a
  // branch is found again. The others cover a missing start number and a missing season.
  const items = [
    { _id: '1', startNumber: '7', season: season('GT', '2027') },
    { _id: '2', startNumber: '21', season: season('Formula', '2027') },
    { _id: '3', startNumber: null, season: season('GT', '2026') },
    { _id: '4', startNumber: '8', season: season('GT', '2027') },
    { _id: '5', startNumber: '9', season: null },
  ];
  // GT comes before Formula because it was met first, not by name. The contestant without a season
  // lands below two branches with empty labels instead of getting lost.
  expect(contestantTree({ contestants: { items } })).toEqual([
    {
      label: 'GT',
      value: 'GT',
      children: [
        {
          label: '2027',
          value: 'GT-2027',
          children: [
            { label: '7', value: '1' },
            { label: '8', value: '4' },
          ],
        },
        { label: '2026', value: 'GT-2026', children: [{ label: '', value: '3' }] },
      ],
    },
    {
      label: 'Formula',
      value: 'Formula',
      children: [{ label: '2027', value: 'Formula-2027', children: [{ label: '21', value: '2' }] }],
    },
    { label: '', value: '', children: [{ label: '', value: '', children: [{ label: '9', value: '5' }] }] },
  ]);
});

test('specifications are named with their version', () => {
  // They come in the wrong order, and one has neither a version nor a draft state, so sorting and
  // naming are both put to the test.
  const items = [
    { _id: 'b', name: 'H24', version: '2' },
    { _id: 'a', name: 'F3', version: null, released: true },
  ];
  expect(specificationList({ specifications: { items } })).toEqual([
    { label: 'F3', value: 'a' },
    { label: 'H24 (2) (draft)', value: 'b' },
  ]);
});
