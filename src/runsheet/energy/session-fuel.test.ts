import { expect, test } from 'vitest';
import { sessionFuelSummary, startFormula } from './session-fuel.ts';

const runs = [
  { _id: 'a', mFuelAdded: 45, mFuelDrainedMainTank: 10.04, mFuelDrainedCatchTank: 1, fuelDrainedBeforeRun: true },
  { _id: 'b', mFuelAdded: 20 },
  { _id: 'c', mFuelAdded: 62, fuelDrainedBeforeRun: true },
];

test('the session counts up to the run, with what has just been typed there, and tells about all runs', () => {
  const { lines, ...sums } = sessionFuelSummary({ _id: 'b', mFuelAdded: 25.5 }, runs);
  expect(sums).toEqual({ added: 70.5, drained: 11.04, used: 59.46 });
  expect(lines).toEqual(['Run 1: In 45 Drain 11', 'Run 2: In 25.5 Drain 0', 'Run 3: ! Car was fully drained !']);
});

test('a run that is not among the session’s runs counts nothing', () => {
  expect(sessionFuelSummary({ _id: 'x', mFuelAdded: 9 }, runs)).toMatchObject({ added: 0, drained: 0, used: 0 });
});

test.each([
  [{ mFuelRunStart: 60, mFuelRunEnd: 20 }, 'fuel start = previous fuel in - dash cons + fuel added'],
  [{ mFuelRunStart: 0, mFuelRunEnd: 20 }, 'fuel start = previous dash end + fuel added'],
  [{ mFuelRunStart: 60, mFuelRunEnd: null }, 'fuel start = previous fuel in - calculated cons + fuel added'],
  [null, 'fuel start = previous fuel in - calculated cons + fuel added'],
])('with %j on the dashboard of the run before: %s', (dashboard, formula) => {
  expect(startFormula({ dashboard })).toBe(formula);
});
