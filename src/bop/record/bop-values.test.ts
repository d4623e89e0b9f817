/*
 * Checks the rules around a BoP record on plain objects, without rendering or requests. The cases
 * cover the way into form values and back, the merge of two people's edits, the import schema and
 * the question in which session a highlight colour may be changed.
 */
import { expect, test } from 'vitest';
import type { FullBop } from '../../api/generated/types.ts';
import { createIsHighlightEditable } from '../../domain/createIsHighlightEditable.ts';
import { mergeRecord } from '../../domain/mergeRecord.ts';
import { bopImportSchema } from './bop-file.ts';
import { bopRecord, bopToFormValues, newCarBop } from './bop-values.ts';

const bopWith = (...carBop: object[]) => ({ name: 'Bulletin 1', sessionBop: null, bopFile: null, carBop }) as FullBop;

test('boost is shown by speed, and stored without rows that name none', () => {
  const values = bopToFormValues(bopWith({ carSpec: 'X', pEngineBoost: { 9000: 20, 3000: null } }));
  expect(values.carBop[0].boost).toMatchObject([
    { speed: 3000, pressure: null },
    { speed: 9000, pressure: 20 },
  ]);
  // The row without a speed is dropped, and the second row for 9000 replaces the first, so 21 is
  // stored instead of 20.
  values.carBop[0].boost.push({ speed: null, pressure: 5 }, { speed: 9000, pressure: 21 });
  // Neither the new car nor the one named by a single space holds a filled value, so both are left
  // out.
  const { carBop } = bopRecord({ ...values, carBop: [...values.carBop, newCarBop(), { carSpec: ' ', boost: [] }] });
  expect(carBop).toEqual([{ carSpec: 'X', pEngineBoost: { 3000: null, 9000: 21 } }]);
});

test('a car that one person renames keeps what another one has entered for it', () => {
  const opened = bopToFormValues(bopWith({ carSpec: 'X', PEngineMax: 390 }, { carSpec: 'Y' }));
  const stored = bopToFormValues(bopWith({ carSpec: 'X', PEngineMax: 400 }, { carSpec: 'Y' }, { carSpec: 'Z' }));
  const [first, second] = opened.carBop;
  const edited = {
    ...opened,
    carBop: [
      { ...first, carSpec: 'X Evo' },
      { ...second, vCarMax: 290 },
    ],
  };
  // The rename leaves `_id` at `X`. The edit didn't touch `PEngineMax`, so the stored 400 wins
  // over the opened 390, and car Z, which was added meanwhile, stays.
  const { conflicts, record } = mergeRecord({ opened, stored, edited });
  expect(conflicts).toEqual([]);
  expect(bopRecord(record).carBop).toMatchObject([
    { carSpec: 'X Evo', PEngineMax: 400 },
    { carSpec: 'Y', vCarMax: 290 },
    { carSpec: 'Z' },
  ]);
});

test('an imported file needs all limits of a car, and a name', () => {
  // The names are read from the schema, so a limit added there is covered here too. The `unwrap`
  // calls peel off the nullish and nullable layers.
  const car = Object.fromEntries(
    Object.keys(bopImportSchema.shape.carBop.unwrap().unwrap().element.unwrap().shape).map((name) => [name, null]),
  );
  const { zWingMin, ...incomplete } = car;
  const isRead = (file: object) => bopImportSchema.safeParse(file).success;
  expect(isRead({ name: null, carBop: [car, null], sessionBop: null })).toBe(true);
  // `sessionBop` may be left out, so the missing `zWingMin` alone causes the refusal.
  expect(isRead({ name: 'A', carBop: [incomplete] })).toBe(false);
  expect(isRead({ carBop: [car] })).toBe(false);
});

test('a colour is changed in the last session that lists the car, or later', () => {
  const session = (clock: string, ...cars: string[]) => ({
    tSessionStart: clock && `2026-06-06T${clock}:00.000Z`,
    bop: { carBop: cars.map((carSpec) => ({ carSpec })) },
  });
  const sessions = [session('10:00'), session('12:00', 'X'), session('14:00', 'X'), session('', 'X')];
  const mayChange = (clock: string, car: string) => createIsHighlightEditable(sessions, session(clock))(car);
  // The last dated session with X starts at 14:00: earlier ones are refused, 14:00 and 15:00 pass,
  // and one without a start time is refused.
  expect(['10:00', '12:00', '14:00', '15:00', ''].map((clock) => mayChange(clock, 'X'))).toEqual([
    ...[false, false, true, true, false],
  ]);
  expect([mayChange('10:00', 'Y'), mayChange('', '')]).toEqual([true, true]);
});
