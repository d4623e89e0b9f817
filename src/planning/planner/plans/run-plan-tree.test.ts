/*
 * Feeds four plans and a null entry through the tree builder and compares the result in one go.
 * Plan 3 comes after plan 2 but belongs to the session of plan 1, so the test also covers a group
 * that is found again later. Plan 4 has no session and must still end up four groups deep.
 */
import { expect, test } from 'vitest';
import { runPlanTree } from './run-plan-tree.ts';

test('plans lie below their sessions, in the order in which they come', () => {
  const season = { _id: 's26', name: '2026', raceSeries: { _id: 'gt', name: 'GT' } };
  const session = (_id: string, name: string | null) => {
    return { _id, name, shortName: null, event: { _id: 'e1', name: 'Ring', season } };
  };
  const plan = (_id: string, title: string | null, of: ReturnType<typeof session> | null, startNumber?: string) => ({
    _id,
    title,
    session: of,
    contestant: startNumber ? { _id: startNumber, startNumber } : null,
  });
  const items = [
    ...[plan('1', 'A', session('q', 'Q'), '7'), plan('2', null, session('fp', null)), null],
    ...[plan('3', 'A', session('q', 'Q'), '8'), plan('4', 'C', null)],
  ];
  const leaf = (label: string, value: string) => ({ label, value });
  // Matching by object lets the expected groups leave out their values where only label and
  // nesting matter, while the arrays must still agree in length, so the null entry may not leave a
  // leaf.
  expect(runPlanTree({ items })).toMatchObject([
    {
      label: 'GT',
      children: [
        {
          label: '2026',
          children: [
            {
              label: 'Ring',
              children: [
                { label: 'Q', value: 'q', children: [leaf('A - #7', '1'), leaf('A - #8', '3')] },
                { label: '', value: 'fp', children: [leaf('', '2')] },
              ],
            },
          ],
        },
      ],
    },
    { label: '', children: [{ children: [{ children: [{ children: [leaf('C', '4')] }] }] }] },
  ]);
});
