/*
 * Checks the plain functions behind creating many parts: number ranges, name formats, the preview,
 * the older form, and the two file parsers. Most cases are rows of a table with input and expected
 * output, and small builders fill in the values a case doesn't care about. Huge ranges appear on
 * purpose, to show that counting them doesn't build them.
 */
import { expect, test } from 'vitest';
import { emptyPart } from '../fields/part-record.ts';
import { type FieldOptions, fillNameFormat } from './fillNameFormat.ts';
import {
  buildMultiCreateParts,
  checkManufacturerSerials,
  type MultiCreateValues,
  numberedParts,
} from './multi-create-parts.ts';
import { parseNumberRange } from './parseNumberRange.ts';
import { parsePartCategoryFile } from './parsePartCategoryFile.ts';
import { parsePartList } from './parsePartList.ts';
import { buildPartsToCreate, type MultiPartOptions, previewOf } from './parts-to-create.ts';

// A lone 0 gives no number, yet a range may begin at 0. A colon is looked for before a comma, so
// "1:3,5" is read as a range whose end is no number and comes out empty. In a list, empty entries
// fall out but a mistyped one stays as NaN and still counts.
test.each<[string, number[]]>([
  ['', []],
  ['5', [5]],
  ['0', []],
  ['abc', []],
  ['1:4', [1, 2, 3, 4]],
  [':3', [0, 1, 2, 3]],
  ['3:1', []],
  ['1:3,5', []],
  ['1,3, 7,,', [1, 3, 7]],
  ['1,x', [1, Number.NaN]],
])('the running numbers of "%s"', (text, numbers) => {
  // The count is compared apart from the array, because callers may rely on it without ever
  // building the numbers.
  const range = parseNumberRange(text);
  expect([range.count, range.numbersArray]).toEqual([numbers.length, numbers]);
});

/**
 * An empty numberLength leaves the length to the one for all fields, and an empty numberRange does
 * the same for the numbers.
 */
const field = (nameFormat = '', more = {}): FieldOptions => ({
  nameFormat,
  numberLength: '',
  numberRange: '',
  ...more,
});

// The number is 7 throughout. A common length of 3 gives 007, but a length typed for the field
// wins, even "0", since that is a text and not empty. A length that is no number pads nothing.
// Placeholders with an empty input, of another field, or named like an inherited member stay as
// written.
test.each<[FieldOptions, number | null, string]>([
  [field('{partReference1}-{runningNumber}', { partReference1: 'ARB' }), 3, 'ARB-007'],
  [field('{partReference1}-{runningNumber}', { partReference1: '' }), 3, '{partReference1}-007'],
  // The inputs of another field are none of this one.
  [
    field('{partNumber1}{nameFormat}{toString1}', { partReference1: 'A' }),
    null,
    '{partNumber1}{nameFormat}{toString1}',
  ],
  [field('{runningNumber}', { numberLength: '0' }), 3, '7'],
  [field('{runningNumber}', { numberLength: '2' }), 3, '07'],
  [field('{runningNumber}', { numberLength: 'x' }), 3, '7'],
  [field(''), 3, ''],
])('%o with the length %s', (options, length, text) => expect(fillNameFormat(options, 7, length)).toBe(text));

/**
 * Three parts named P-1 to P-3, unless a case changes something.
 */
const options = (changes: Partial<MultiPartOptions>): MultiPartOptions => ({
  partNumberRange: '1:3',
  numberLength: null,
  partReference: field('P-{runningNumber}'),
  partNumber: field(),
  manufacturerSerial: field(),
  ...changes,
});

test('each part has the shared values and names of its own', () => {
  // This field has its own range while the reference uses the common 1:3. Both have three numbers
  // and are paired by place, so P-1 goes with 10.
  const partNumber = field('{runningNumber}', { numberRange: '10:12' });
  const values = { ...emptyPart, specificationID: 's', multiPartCreateFieldsOptions: options({ partNumber }) };
  const parts = buildPartsToCreate(values);
  expect(parts.map(({ reference, partNumber, specificationID }) => [reference, partNumber, specificationID])).toEqual([
    ['P-1', '10', 's'],
    ['P-2', '11', 's'],
    ['P-3', '12', 's'],
  ]);
  // The naming options serve the form alone and must not end up in a record.
  expect(parts[0]).not.toHaveProperty('multiPartCreateFieldsOptions');
});

// From 8:10 only 10 has two characters, so 8 and 9 get no name. A field range of nine against
// three parts puts the message in place of each name. Of 99,999,999 parts three are shown and
// 99,999,996 remain; when all names fall away, the rest is 0 too.
test.each<[string, Partial<MultiPartOptions>, string[], number]>([
  ['one character is no name', { partReference: field('{runningNumber}'), partNumberRange: '8:10' }, ['10'], 0],
  ['no numbers', { partNumberRange: '3:1' }, [], 0],
  [
    'another count',
    { partReference: field('x', { numberRange: '1:9' }) },
    Array(3).fill('Check part reference number range'),
    0,
  ],
  ['a mistyped range is only counted', { partNumberRange: '1:99999999' }, ['P-1', 'P-2', 'P-3'], 99_999_996],
  ['nor are names that all fall away', { partNumberRange: '1:99999999', partReference: field('x') }, [], 0],
])('the preview: %s', (_, changes, references, more) => {
  const preview = previewOf(options(changes), 3);
  expect([preview.parts.map(({ reference }) => reference), preview.more]).toEqual([references, more]);
});

/**
 * One part without any choice made; each case overrides what it is about.
 */
const older = (changes: Partial<MultiCreateValues>): MultiCreateValues => ({
  nameX: '',
  nameY: '',
  partNumberRange: '1',
  leadingZeros: 0,
  format: 'x y n',
  manufacturerSerialNumber: '',
  manufacturerPartID: '',
  manufacturerID: '',
  userEnumPartTypeID: '',
  specificationID: '',
  teamIDs: [],
  partStatus: { userEnumPartStatusID: '' },
  ...changes,
});

// Expected texts are reference|part number, divided by spaces. A plain count of 3 numbers the
// references from 1 but the part numbers from 0, while a range uses the same number for both. An
// open end adds one number, so "20:" gives 20 and 21. In a list the part number stays as typed:
// with three digits, 8 becomes the reference 008 and the part number 8.
test.each<[Partial<MultiCreateValues>, string]>([
  [{}, '  1|0'],
  [{ partNumberRange: '3', format: 'n' }, '1|0 2|1 3|2'],
  [{ partNumberRange: '20:', format: 'n' }, '20|20 21|21'],
  [{ partNumberRange: ':2', format: 'n' }, '0|0 1|1 2|2'],
  [{ partNumberRange: '5:3' }, ''],
  [{ partNumberRange: 'abc' }, ''],
  [{ partNumberRange: '007,8', leadingZeros: 3, format: 'n' }, '007|007 008|8'],
  [{ partNumberRange: '5,0', format: 'n' }, '5|5 1|0'],
  [{ partNumberRange: '98:100', leadingZeros: 3, format: 'n' }, '098|098 099|099 100|100'],
  [{ partNumberRange: '4:4', nameX: 'Q', format: 'ABx-n' }, 'ABQ-4|4'],
])('the older form makes of %o', (changes, expected) => {
  const parts = buildMultiCreateParts(older(changes));
  expect(parts.map(({ reference, partNumber }) => `${reference}|${partNumber}`).join(' ')).toBe(expected);
});

test('serial numbers go by place; for a range the first is that of all', () => {
  const serials = (partNumberRange: string, manufacturerSerialNumber: string) =>
    buildMultiCreateParts(older({ partNumberRange, manufacturerSerialNumber })).map(
      (one) => one.manufacturerSerialNumber,
    );
  // The blank entry is dropped before serials are dealt out, so B moves up to the second part and
  // the third gets none.
  expect(serials('1,3,7', 'A, ,B')).toEqual(['A', 'B', undefined]);
  expect(serials('1:2', 'A,B')).toEqual(['A', 'A']);
  expect(checkManufacturerSerials('1,3,7', 'A,B', 3).lines[1]).toBe('Parts: 3 | Manufacturer serials: 2');
  expect(checkManufacturerSerials('2', 'A,B', 2).show).toBe(false);
  // A range gives its notice even where the counts agree, because just the first serial is used.
  expect(checkManufacturerSerials('1:2', 'A,B', 2).lines).toHaveLength(1);
  // Asks for the count alone; building the records for this range would take far too long.
  expect(numberedParts(older({ partNumberRange: '1:99999999' })).count).toBe(99_999_999);
});

test('a category file gives the parts of each category; what has no name falls out', () => {
  // Covers a category that comes twice, a number as a name, null for a list, an entry without a
  // name, and a key nobody asked for.
  const file = {
    PartCategories: [
      { Name: 'Arms', Parts: [{ Name: 'old' }] },
      { Name: 7, Parts: null },
      { Name: 'Arms', Parts: [{ Name: 'A', Items: [{ Name: 12 }, {}, { Name: 'x', Weight: 3 }] }, { Name: 'B' }] },
    ],
  };
  // Arms has the parts of the later entry but keeps its first place, as a Map does when a key is
  // set again.
  expect([...parsePartCategoryFile(JSON.stringify(file))]).toEqual([
    [
      'Arms',
      [
        { Name: 'A', Items: [{ Name: '12' }, { Name: 'x' }] },
        { Name: 'B', Items: [] },
      ],
    ],
    ['7', []],
  ]);
  // Text that isn't JSON, a missing list and an object in place of a list are refused as a whole,
  // unlike single bad entries, which are just left out. The text is passed as the message to tell
  // which one failed.
  for (const text of ['', '{}', '{"PartCategories":{}}']) expect(() => parsePartCategoryFile(text), text).toThrow();
});

test('a list gives a part a line, with the types and specifications that are known', () => {
  const known = {
    partTypes: [{ _id: 't', name: 'Disc' }],
    specifications: [{ _id: 's', name: 'Front' }],
    userEnumPartStatusID: 'in use',
  };
  // The type is the sixth field and the specification the eleventh; the empty ones between them
  // hold their places.
  const line = 'R1;;N1;Name;S1;Disc;;;;;Front';
  // The trip through JSON drops keys whose value is undefined, which toHaveProperty would
  // otherwise still find.
  const read = (text: string) => parsePartList(text, known).map(({ record }) => JSON.parse(JSON.stringify(record)));
  const partStatus = { userEnumPartStatusID: 'in use' };
  const whole = {
    reference: 'R1',
    partNumber: 'N1',
    displayName: 'Name',
    manufacturerSerialNumber: 'S1',
    userEnumPartTypeID: 't',
    specificationID: 's',
    partStatus,
  };
  // The first line is a heading and gives no part. A line that ends early lacks just the later
  // values, and the break at the end leaves a last record with an empty reference.
  expect(read(`head\r\n${line}\r\nR2;;N2\r\n`)).toEqual([
    whole,
    { reference: 'R2', partNumber: 'N2', partStatus },
    { reference: '', partStatus },
  ]);
  // Only line breaks of one kind divide the lines.
  expect(read(`head\n${line}\r`)[0]).not.toHaveProperty('specificationID');

  // Looks at the first part after the heading.
  const doubts = (text: string) => parsePartList(`head\n${text}`, known)[0].doubts;
  expect(doubts(line)).toEqual([]);
  // Names are compared with their case, so "disc" is not "Disc".
  expect(doubts('R1;;;;;disc;;;;;front')).toEqual(['specification', 'partType']);
  expect(doubts(';;N1')).toEqual(['reference']);
  // The break at the end of the file is no line.
  expect(doubts('')).toEqual([]);
});
