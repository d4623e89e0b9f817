/*
 * Checks the rules behind the tabs without rendering them: which distance counts, how points are
 * grouped, when a car counts as weighed, and how its diagonal and least mass are judged. The cases
 * lean on the edges, above all on the difference between 0 and null.
 */
import { expect, test } from 'vitest';
import { crossMass, isTooLight, isWeighed, weightOf } from './masses.ts';
import { groupsOfPoints } from './measurement-groups.ts';
import { distanceLines } from './run-distance.ts';

test('the most trusted source that has a value is in force', () => {
  const source = {
    _id: 's',
    sources: [
      { _id: 'timing', aliasString: 'timing', priority: 2 },
      { _id: 'hand', aliasString: 'hand', priority: 1 },
    ],
  };
  // Gives the names in the order of the lines, with the one in force in capitals. The priority
  // decides that order, the lowest number first, and not the order in the source.
  const linesFor = (hand: number | null) => {
    const sources = [
      { trackingSourceAliasID: 'timing', value: 4000 },
      { trackingSourceAliasID: 'hand', value: hand },
    ];
    const lines = distanceLines(
      source as never,
      { trackingSourceRecords: [{ trackingSourceID: 's', sources }] } as never,
    );
    return lines.map(({ name, isInForce }) => (isInForce ? name.toUpperCase() : name));
  };
  // A distance of 0 is a value and beats the 4000 of a less trusted source; only null passes the
  // turn on.
  expect(linesFor(0)).toEqual(['HAND', 'timing']);
  expect(linesFor(null)).toEqual(['hand', 'TIMING']);
});

test('measurement points are grouped by the beginning of their names', () => {
  // The index becomes the id, so 0 and 2 share "Front". The point without a name, id 3, appears in
  // no group.
  const points = ['Front.Upper', 'Datum', 'Front.Lower', null].map((name, index) => ({ _id: String(index), name }));
  const groups = groupsOfPoints(points).map(([group, points]) => [group, ...points.map(({ _id }) => _id)]);
  expect(groups).toEqual([
    ['Front', '0', '2'],
    ['ungrouped', '1'],
  ]);
});

test('the diagonal of a car is a mass, however its server keeps it', () => {
  expect(isWeighed({ mCarFL: 300, mCarFR: 0, mCarRL: 320, mCarRR: null })).toBe(false);
  expect(isWeighed({ mCarFL: 300, mCarFR: 0, mCarRL: 320, mCarRR: 330 })).toBe(true);
  expect(crossMass({ mCarTotal: 1260, rCarCross: 0.5 })).toBe(630);
  expect(crossMass({ mCarTotal: 1260, rCarCross: 630 })).toBe(630);
});

test.each([
  ['just heavy enough', [313.2, 343.6, 382.4, 260.8], false],
  ['a gram too light', [313.2, 343.6, 382.4, 260.799], true],
  ['hanging in the air', [0, 0, 0, 0], false],
] as const)('a car of 1300 kg at least is %s', (_, wheels, isRed) => {
  // The wheels add up to 1300 and 1299.999: the second is short by 0.001, far more than the
  // tolerance of 0.000001. A total of 0 counts as not weighed.
  expect(isTooLight(weightOf(wheels).total, 1300)).toBe(isRed);
});
