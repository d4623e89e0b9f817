/*
 * Checks the sums for a single plan, then how they carry over through three sessions. The plans
 * are built from bare lap types, so each expected figure can be worked out from the two lap
 * lengths below.
 */
import { expect, test } from 'vitest';
import { getMileageFromRunPlan, withPlannedMileages } from './planned-mileages.ts';

/**
 * The out lap is longer than the others, so mixing up the two lengths would change the sum.
 */
const layout = { lapLengthOfficial: 5000, lapLengthOutLapOfficial: 5200 };
const laps = (...types: string[]) => types.map((lapType) => ({ lapType })) as [];
const plan = (_id: string, runs: object[], trackLayouts: object[] = [layout]) => ({
  _id,
  runs,
  session: { event: { trackLayouts } },
});

test('the runs of a tyre set add up, on the first layout of the event', () => {
  const runs = [
    { tyreSetID: 'soft', lapSequence: laps('OUT', 'PUSH', 'IN') },
    { tyreSetID: null, lapSequence: laps('PUSH') },
    { tyreSetID: 'soft', lapSequence: laps('PUSH') },
    { tyreSetID: 'hard', lapSequence: null },
  ];
  // Soft: 5200 for the out lap and twice 5000 make 15200, and its second run adds 5000. The run
  // without a set is left out, while a missing lap sequence still gives its set an entry of 0.
  expect(Object.fromEntries(getMileageFromRunPlan(plan('a', runs)))).toEqual({ soft: 20_200, hard: 0 });
  expect(getMileageFromRunPlan(plan('a', runs, [])).get('soft')).toBe(0);
  expect(getMileageFromRunPlan(undefined).size).toBe(0);
});

// The six numbers are start and end of the three sessions in kilometres. Plan "a" is worth 6 × 5 =
// 30 and "b" 4 × 5 = 20, so a session without a plan repeats the total before it.
test.each([
  ['the first and the last', { one: 'a', three: 'b' }, [0, 30, 30, 30, 30, 50]],
  ['none', {}, [0, 0, 0, 0, 0, 0]],
  ['a plan that is gone, and none', { one: 'gone', two: null, three: 'b' }, [0, 0, 0, 0, 0, 20]],
])('with %s chosen, planned mileages go on from session to session', (_, chosen, expected) => {
  // Only "soft" is in the plans, which is why "other" has to stay at 0 throughout.
  const runs = (count: number) => [{ tyreSetID: 'soft', lapSequence: laps(...Array(count).fill('PUSH')) }];
  const runPlans = [plan('a', runs(6)), plan('b', runs(4))];
  const sessions = ['one', 'two', 'three'].map((sessionID) => ({ sessionID, startMileage: 7, endMileage: 9 }));
  const sets = ['soft', 'other'].map((name) => ({ tyreSetID: name, name, sessions }));
  const [soft, other] = withPlannedMileages(sets, { runPlans, chosen });
  const planned = soft.sessions.flatMap((one) => [one.plannedStartMileage, one.plannedEndMileage]);
  expect(planned.map((metres) => metres / 1000)).toEqual(expected);
  expect(soft.sessions[0]).toMatchObject({ startMileage: 7, endMileage: 9 });
  expect(other.sessions[2].plannedEndMileage).toBe(0);
});
