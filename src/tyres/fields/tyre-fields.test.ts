/*
 * Checks the path of a tyre's values from form to server record, and from stored value to the
 * text, colour or filter number that is shown. The tables of cases sit on the boundaries, where
 * rounding, strict comparison or a missing value decides the result.
 */
import { expect, test } from 'vitest';
import { formatEditValue } from './formatEditValue.ts';
import { tyreField, tyreFieldsWithStatus } from './tyre-fields.ts';
import {
  changedTyreRecord,
  emptyTyreFormValues,
  tyreFormValuesToCreateRecord,
  tyreFormValuesToRecord,
} from './tyre-form-values.ts';
import { formatMileageNumberInTable, mileageColor, mileageFilterValueGetter } from './tyre-mileage.ts';
import { getTyreSetName, SCRAP_MARKER } from './tyre-names.ts';
import { tyreSetChanges } from './tyreSetChanges.ts';

test('a form sends what it holds, and only empty texts are none', () => {
  // The conversion turns the other empty fields into null or leaves them out, and creating drops
  // the nulls, so the name alone remains.
  expect(tyreFormValuesToCreateRecord({ ...emptyTyreFormValues, name: 'T1' })).toEqual({ name: 'T1' });
  // A single blank survives because only the empty string becomes null. The mileage is rounded to
  // millimetres, and an axle that was not chosen is left out rather than sent as null.
  const record = tyreFormValuesToRecord({ ...emptyTyreFormValues, name: 'T1', compound: ' ', sRunInitial: 12.34567 });
  expect(record).toMatchObject({ compound: ' ', sRunInitial: 12.346, manufacturer: null, mTyre: null });
  expect(record).not.toHaveProperty('axle');
});

test('an edit sends only what was changed', () => {
  // The name is filled in but not flagged as changed, so it must not be sent. A status taken back
  // goes out as an empty list.
  const values = { ...emptyTyreFormValues, name: 'T1', compound: 'Soft', status: null };
  expect(changedTyreRecord(values, { compound: true, status: true })).toEqual({
    compound: 'Soft',
    userEnumTyreStatusIDs: [],
  });
});

test('the status stands among the fields by its name', () => {
  const keys = tyreFieldsWithStatus([]).map(({ key }) => key);
  // The slice begins one place before the status, so it shows both neighbours: the labels run
  // Shift Code, Status, Stiffness.
  expect(keys.slice(keys.indexOf('status') - 1).slice(0, 3)).toEqual(['additionalSortProperty', 'status', 'kTyre']);
});

// The count appears only while some, but not all, of the tyres are scrapped. Without any scrapped
// tyre the blank after the name remains.
test.each([
  [1, 3, ` ${SCRAP_MARKER} 1/3`],
  [3, 3, ` ${SCRAP_MARKER}`],
  [0, 0, ' '],
])('a set with %i of %i tyres scrapped', (scrapped, count, expected) => {
  const tyres = ['FL', 'FR', 'RL']
    .slice(0, count)
    .map((corner, i) => [`tyre${corner}`, { BTyreScrapped: i < scrapped }]);
  expect(getTyreSetName({ name: 'S', ...Object.fromEntries(tyres) })).toBe(`S${expected}`);
});

/**
 * The steps are out of order, so the cases below hold only if mileageColor sorts them itself.
 */
const colours = {
  highlightTyreMileages: true,
  tyreMileageColors: [
    { mileage: 25_000, color: 'red' },
    { mileage: 0, color: 'green' },
    { mileage: 15_000, color: 'amber' },
  ],
};

// A step begins strictly above its mileage: 15,000 m is still green and 15,000.1 m is amber.
test.each([
  [0, 'green'],
  [15_000, 'green'],
  [15_000.1, 'amber'],
  [25_000, 'amber'],
  [25_001, 'red'],
  [null, undefined],
])('a mileage of %s m is %s', (metres, colour) => expect(mileageColor(metres, colours)).toBe(colour));

// Metres are cut to whole ones first, so 999.9 becomes 999, which is 0.999 km and reads 1.0. A
// missing mileage reads 0.0 but gives the filter null.
test.each([
  [999.9, '1.0'],
  [949.99, '0.9'],
  [null, '0.0'],
])('a mileage of %s m reads %s km, and is filtered by that', (value, text) => {
  expect(formatMileageNumberInTable('KILOMETRES')({ value })).toBe(text);
  const filtered = mileageFilterValueGetter('KILOMETRES', (row: { value: unknown }) => row.value)({ data: { value } });
  expect(filtered).toBe(value === null ? null : Number(text));
});

const units = { mileageUnit: 'KILOMETRES', pressureUnit: 'BAR' } as const;

test.each([
  ['pTyreMinTeam', 100_000, '1.00 bar'],
  ['sRunInitial', 750, '0.75 km'],
  ['mTyre', 12.5, '12.5 kg'],
  ['initialCondition', 'SCRUBBED', 'Scrubbed'],
  ['type', 'Inter', 'Inter'],
  ['compound', '', '–'],
] as const)('%s %s reads %s', (key, value, text) => {
  expect(formatEditValue(tyreField[key], value, units)).toBe(text);
});

// RL ends at the same compound but starts from another, so it stays a change of its own.
test('the same change of several corners is one', () => {
  const compounds = (...names: string[]) =>
    Object.fromEntries(['FL', 'FR', 'RL'].map((corner, i) => [corner, { compound: names[i] }]));
  const dirty = { FL: { compound: true }, FR: { compound: true }, RL: { compound: true } };
  const changes = tyreSetChanges(compounds('Soft', 'Soft', 'Medium'), compounds('Hard', 'Hard', 'Hard'), dirty, units);
  expect(changes.map(({ corners, from, to }) => [corners.join(), from, to])).toEqual([
    ['FL,FR', 'Soft', 'Hard'],
    ['RL', 'Medium', 'Hard'],
  ]);
});
