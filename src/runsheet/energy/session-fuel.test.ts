/*
 * Checks the fuel totals of a session, the line written about each run and the wording of the
 * start formula. Most cases work with runs that were skipped, where the amount filled in is
 * derived from the tank's contents instead of the plan.
 */
import { expect, test } from 'vitest';
import { sessionFuelSummary, startFormula } from './session-fuel.ts';

const runs = [
  { _id: 'a', mFuelAdded: 45, mFuelDrainedMainTank: 10.04, mFuelDrainedCatchTank: 1, fuelDrainedBeforeRun: true },
  { _id: 'b', mFuelAdded: 20 },
  { _id: 'c', mFuelAdded: 62, fuelDrainedBeforeRun: true },
];

test('the session counts up to the run, with what has just been typed there, and tells about all runs', () => {
  const { lines, ...sums } = sessionFuelSummary({ _id: 'b', mFuelAdded: 25.5 }, runs);
  // The typed 25.5 replaces the stored 20, so added is 45 + 25.5. Run 3 comes later and is left
  // out of the sums, though it still gets a line.
  expect(sums).toEqual({ added: 70.5, drained: 11.04, used: 59.46 });
  expect(lines).toEqual(['Run 1: In 45 Drain 11', 'Run 2: In 25.5 Drain 0', 'Run 3: ! Car was fully drained !']);
});

// 33 kg, of which 10 are used in the first run. Two runs that were skipped follow, and one that was driven.
const drafted = [
  { _id: 'a', mFuelAdded: 33, mFuelRunStart: 33, mFuelRunEnd: 23 },
  { _id: 'b', mFuelAdded: 11, mFuelRunStart: 23, mFuelRunEnd: 23, isSkipped: true },
  { _id: 'c', mFuelAdded: 6, mFuelRunStart: 29, mFuelRunEnd: 29, isSkipped: true },
  { _id: 'd', mFuelAdded: 4, mFuelRunStart: 33, mFuelRunEnd: 25 },
];
const last = drafted[3];
// Run 3 follows a tank with 23 kg left. Its start of 29 gives 29 - 23 = 6, and 26 with 2 drained
// and 1 used gives 6 again. A start of 6 cannot be reached by filling alone, so the tank was
// emptied and all 6 are new. In total that is 33 + 0 + 6 + 4 = 43, or 37 when run 3 starts with 0.
test.each<[string, object, number, string]>([
  ['what was only planned never came', {}, 43, 'In 6 Drain 0'],
  [
    'drained and used fuel had been there',
    { mFuelRunStart: 26, mFuelDrainedMainTank: 2, mFuelUsedPreRun: 1 },
    43,
    'In 6 Drain 2',
  ],
  ['emptied only in the plan', { fuelDrainedBeforeRun: true }, 43, 'In 6 Drain 0'],
  ['emptied and filled', { fuelDrainedBeforeRun: true, mFuelRunStart: 6 }, 43, '! Car was fully drained !'],
  [
    'emptied, with fuel that was only planned',
    { fuelDrainedBeforeRun: true, mFuelRunStart: 0 },
    37,
    '! Car was fully drained !',
  ],
])('of a run that was skipped its start counts: %s', (_, change, added, line) => {
  const runs = drafted.map((run) => (run._id === 'c' ? { ...run, ...change } : run));
  const summary = sessionFuelSummary(last, runs);
  expect(summary.added).toBe(added);
  expect(summary.lines.slice(1, 3)).toEqual(['Run 2: In 0 Drain 0', `Run 3: ${line}`]);
});

test("the car's own reading counts, and what the session before has left in the tank", () => {
  const read = { ...drafted[0], dashboard: { mFuelRunStart: null, mFuelRunEnd: 21.5 } };
  const second = { ...drafted[1], mFuelRunStart: 21.5 };
  // The dashboard's 21.5 is taken as what was left, not the 23 in mFuelRunEnd, so the skipped
  // second run adds 21.5 - 21.5 = 0.
  expect(sessionFuelSummary(second, [read, second]).added).toBe(33);
  // Without the third argument the tank would count as empty before the run, and 21.5 would appear
  // as added.
  expect(sessionFuelSummary(second, [second], 21.5)).toMatchObject({ added: 0, lines: ['Run 1: In 0 Drain 0'] });
});

test('a run that is not among the session’s runs counts nothing', () => {
  expect(sessionFuelSummary({ _id: 'x', mFuelAdded: 9 }, runs)).toMatchObject({ added: 0, drained: 0, used: 0 });
});

// A reading of 0 is treated like a missing one, which is why a start of 0 leads to the formula
// that uses the dash end alone.
test.each([
  [{ mFuelRunStart: 60, mFuelRunEnd: 20 }, 'fuel start = previous fuel in - dash cons + fuel added'],
  [{ mFuelRunStart: 0, mFuelRunEnd: 20 }, 'fuel start = previous dash end + fuel added'],
  [{ mFuelRunStart: 60, mFuelRunEnd: null }, 'fuel start = previous fuel in - calculated cons + fuel added'],
  [null, 'fuel start = previous fuel in - calculated cons + fuel added'],
])('with %j on the dashboard of the run before: %s', (dashboard, formula) => {
  expect(startFormula({ dashboard })).toBe(formula);
});
