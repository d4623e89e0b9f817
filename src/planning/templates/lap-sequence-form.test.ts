/*
 * Checks how two people's changes to the laps of one template are merged. Laps are written as a
 * line of types, and comparable strips their ids and numbers, as the edit dialog does before it
 * saves.
 */
import { expect, test } from 'vitest';
import type { EnumLapType } from '../../api/generated/enumerations/EnumLapType.ts';
import { mergeRecord } from '../../domain/mergeRecord.ts';
import { newLap } from '../lap-sequence/lap-sequence.ts';
import { comparable, emptyValues } from './lap-sequence-form.ts';

/** As a form holds it: its laps have ids and numbers of their own. */
const template = (laps: string) =>
  comparable({ ...emptyValues, laps: laps.split(' ').map((type, i) => newLap(type as EnumLapType, i + 1)) });

// The columns are a title, then the laps as opened, as stored since by someone else, as edited
// here, and as expected after the merge.
test.each([
  [
    'one deletes a lap, the other one adds one at the end',
    'OUT COOL PUSH IN',
    'OUT PUSH IN',
    'OUT COOL PUSH IN QUALI',
    'OUT PUSH IN QUALI',
  ],
  ['both add a lap', 'OUT IN', 'OUT PUSH IN', 'PREP OUT IN', 'PREP OUT PUSH IN'],
  ['one deletes two laps, the other one changes nothing', 'OUT PUSH PUSH IN', 'OUT PUSH PUSH IN', 'OUT IN', 'OUT IN'],
])('%s', (_, opened, stored, edited, merged) => {
  const versions = { opened: template(opened), stored: template(stored), edited: template(edited) };
  expect(mergeRecord(versions).record).toEqual(template(merged));
});
