import { expect, test } from 'vitest';
import { groupGoodyearRows } from './groupGoodyearRows.ts';
import { parseGoodyearTyreFile } from './parseGoodyearTyreFile.ts';

const owner = { startNumber: '7', eventName: '6h Alpen' };
/**
 * `production` carries a separator of its own, so it fills two fields: month with year, and shift
 * with day.
 */
const line = (set: string, position: string, production = '0324|215') =>
  `${set}|${position}||Soft|RIM1||AS1|${production}|M9|2050|x|200|210|220|230|240`;
/**
 * The first header line holds a comma and a pipe. The pipe is looked for first, so it becomes the
 * separator.
 */
const read = (lines: string[], end = '\n') => parseGoodyearTyreFile(['a,b|c', '', '', '', ...lines].join(end), owner);

test('a tyre with all that the file tells, also in a last line without an end', () => {
  const { rows, unreadable } = read([line('1', 'LF'), line('01', 'RF')], '\r\n');
  expect(unreadable).toEqual([]);
  expect(rows.map(({ setNumber }) => setNumber)).toEqual([1, 1]);
  expect(rows[1]).toEqual({
    add: true,
    position: 'RF',
    setNumber: 1,
    tyre: {
      name: 'Set 01 RF - #7 - 6h Alpen',
      compound: 'Soft',
      barcodeRim: 'RIM1',
      barcodeManufacturer: 'AS1',
      mold: 'M9',
      CTyre: 2.05,
      kTyre: null,
      manufacturingDate: '2024-03-15T12:00:00.000Z',
      additionalSortProperty: 'B',
    },
    wearMarkers: [
      ['O1', 0.006096],
      ['OM2', 0.005842],
      ['M3', 0.005588],
      ['MI4', 0.005334],
      ['I5', 0.00508],
    ],
  });
  // A left tyre keeps the order of the file, so O1 is the first depth: 200 thou are 0.00508 m. For
  // RF above the depths are reversed and O1 is the last one, 240 thou.
  expect(rows[0].wearMarkers[0]).toEqual(['O1', 0.00508]);
});

test('lines that hold no tyre are named, and the others are read', () => {
  const lines = [
    line('1', 'LF', '0224|131'),
    line('1', 'LF', '0324|415'),
    '1|LF',
    line('x', 'LF'),
    '',
    line('2', 'LF'),
  ];
  const { rows, unreadable } = read(lines);
  expect(rows.map(({ setNumber }) => setNumber)).toEqual([2]);
  expect(unreadable.map(({ line }) => line)).toEqual([5, 6, 7, 8]);
});

// "1.234,5" turns into "1.234.5" when its comma is replaced, which is no number, so the second
// conversion has to read it.
test.each([
  ['a decimal comma', ';', ['2083,5', '1.234,5', '200,5'], [2.0835, 1234.5, 0.0050927]],
  ['a decimal comma and an exponent', ';', ['2083,5', '2,85E+05', '200'], [2.0835, 285000, 0.00508]],
  ['empty fields behind the last', ',', ['2083.5', '2.85E+05', '200', ',, '], [2.0835, 285000, 0.00508]],
  ['words and nothing', '|', ['-', '', 'new'], [null, null, null]],
])('figures of a file with %s', (_, separator, [circumference, stiffness, depth, more = ''], figures) => {
  // Spreading '1234' adds four fields to the 13 before them. What `more` appends is blank and must
  // not raise the count of 17.
  const fields = ['1', 'LF', '', 'Soft', '', '', '', '0324', '215', '', circumference, stiffness, depth, ...'1234'];
  const { rows, unreadable } = parseGoodyearTyreFile(
    [separator, '', '', '', fields.join(separator) + more].join('\n'),
    owner,
  );
  expect(unreadable).toEqual([]);
  const [{ tyre, wearMarkers }] = rows;
  expect([tyre.CTyre, tyre.kTyre, wearMarkers[0][1]]).toEqual(figures);
});

// "2083,5" falls apart into two fields, which would push the stiffness and all depths one place
// on. The eighteenth field is filled, so the whole line is refused.
test('a decimal comma between commas makes no other tyre of it', () => {
  const { rows, unreadable } = parseGoodyearTyreFile(
    [',', '', '', '', '1,LF,,Soft,,,,0324,215,,2083,5,285,1,2,3,4,5'].join('\n'),
    owner,
  );
  expect([rows, unreadable]).toEqual([[], [{ line: 5, reason: 'It has 18 fields in place of 17' }]]);
});

test('four corners of a number become a set, all others stay loose', () => {
  const all = ['LF', 'RF', 'LR', 'RR'];
  const { rows } = read([
    ...all.map((position) => line('12', position)),
    ...[...all, 'LF'].map((position) => line('3', position)),
    ...['LF', 'LF', 'LR', 'RR'].map((position) => line('4', position)),
  ]);
  // Number 12 has each corner once. Number 3 has five rows, and number 4 has LF twice but no RF,
  // so neither makes a set.
  const { records, repeated } = groupGoodyearRows(rows);
  expect(records.sets).toMatchObject([
    { tyreSetName: 'Set 12 - #7 - 6h Alpen', tyreSetNumber: 12, tyreRL: { name: 'Set 12 LR - #7 - 6h Alpen' } },
  ]);
  expect(records.tyres.map(({ name }) => name.slice(0, 9))).toEqual(
    ['03 LF', '03 RF', '03 LR', '03 RR', '03 LF', '04 LF', '04 LF', '04 LR', '04 RR'].map((name) => `Set ${name}`),
  );
  // Four rows are not too many for one set, so number 4 isn't reported although it stays loose.
  expect(repeated).toEqual([3]);
});
