/*
 * Checks the sentence that runSheetsLeft builds from run sheets, the ids in a plan and a fixed
 * time: sheets that have begun are named first, then the others whose id the plan lacks.
 */
import { expect, test } from 'vitest';
import { runSheetsLeft } from './draft-outcome.ts';

const now = Date.parse('2027-03-06T10:00:00Z');
const laps = [{ lapType: 'PUSH', NLapRunManual: 0 }];
const planned = (NRunTiming: number) => ({ _id: `r${NRunTiming}`, NRunTiming, laps });
/**
 * Ten minutes before now, so the start alone makes it begun, though its lap is only planned.
 */
const begun = (NRunTiming: number) => ({ ...planned(NRunTiming), startTime: '2027-03-06T09:50:00Z' });
const startsLater = { ...planned(3), startTime: '2027-03-06T10:05:00Z' };
/**
 * Run 4 is missing here, yet once begun it is named only as begun.
 */
const plan = ['r1', 'r2', 'r3'].map((runSheetID) => ({ runSheetID }));

test.each([
  ['none', [planned(1), planned(2), startsLater], undefined],
  ['one that has begun', [begun(1), planned(2)], 'Left as they are: run 1, which has begun'],
  ['those that the plan does not have', [planned(3), planned(4)], 'Left as they are: run 4, which is not in the plan'],
  [
    'both, each run once',
    [begun(1), begun(2), planned(3), begun(4), planned(5), planned(6)],
    'Left as they are: runs 1, 2 and 4, which have begun, and runs 5 and 6, which are not in the plan',
  ],
])('a draft leaves %s', (_, runSheets, text) => expect(runSheetsLeft(runSheets, plan, now)).toBe(text));
