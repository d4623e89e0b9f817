/*
 * Checks the way from a typed batch entry to the records that are sent: reading set numbers,
 * making names and axles, and turning the result into loose tyres or sets. A shared entry for set
 * 7 is the base, and the tests override just the fields they are about. Unreadable entries are
 * expected to give an empty result, while an unknown type or position has to throw.
 */
import { expect, test } from 'vitest';
import { factoryResultToCreateRecords } from './factoryResultToCreateRecords.ts';
import { type CreationType, generateTyres, type TyreBatchEntry } from './generateTyres.ts';
import { parseSetNumbers } from './parseSetNumbers.ts';

// The limits are tested from both sides: 1:30 gives 30 numbers and passes, 1:31 gives 31 and
// fails. A comma is looked for before a colon, so "1,2:4" is judged as a list and gets the message
// for lists.
test.each([
  ['1,3,7', [1, 3, 7]],
  [' 1 : 3 ', [1, 2, 3]],
  [' 5 ', [5]],
  ['007', [7]],
  ['1:30', Array.from({ length: 30 }, (_, at) => at + 1)],
  [' ', 'Set number(s) are required'],
  ['1,3,3', 'The set number 3 appears more than once'],
  ['1,2:4', 'Set numbers must be a list of whole numbers, like 1,3,7'],
  ['1:31', 'That is 31 set numbers, and at most 30 can be created at once'],
  [Array.from({ length: 31 }, (_, at) => at).join(), 'That is 31 set numbers, and at most 30 can be created at once'],
  ['10:1', 'The range 10:1 ends before it starts'],
  ['1:5:9', 'A set number range must be two whole numbers, like 1:10'],
  ['1.5', 'The set number must be a whole number, like 1'],
])('the set numbers "%s"', (text, expected) => {
  const parsed = parseSetNumbers(text);
  expect(parsed.ok ? parsed.numbers : parsed.error).toEqual(expected);
});

/**
 * The comment "sp" consists of letters that are placeholders themselves. It has to come out as it
 * is, since inserted text isn't replaced again.
 */
const entry: TyreBatchEntry = {
  nameFormat: 'xsp',
  setNumbers: '7',
  chassisString: 'C1',
  infoString: 'Rain',
  setComment: 'sp',
  type: { name: 'set' },
};
/**
 * For sets this gives the name of the set itself, not those of its four tyres.
 */
const namesOf = (changes: Partial<TyreBatchEntry>) => {
  const { singleTyres, tyreSets } = generateTyres({ ...entry, ...changes });
  return [...singleTyres, ...tyreSets].map(({ name }) => name);
};

// Without a position "p x-s" becomes " C1-01", and trimming takes away the space that is left at
// the front.
test('a set is named without the position, its tyres with it', () => {
  const { singleTyres, tyreSets } = generateTyres({ ...entry, nameFormat: 'p x-s', setNumbers: '1:2' });
  expect(singleTyres).toEqual([]);
  expect(tyreSets.map(({ name, number }) => [name, number])).toEqual([
    ['C1-01', 1],
    ['C1-02', 2],
  ]);
  expect(tyreSets[1].tyreRL).toEqual({ name: 'RL C1-02', axle: 'REAR' });
});

// A set without p in its format yields nothing, as its four tyres would share a name. For 98:100
// the end has three digits, so 98 becomes 098; in "9 : 10 " the spaces don't count, and two digits
// remain. A padding of 4e9 is cut to 20 digits: 19 zeros and the 7. Padding 0 falls back to two.
test.each<[Partial<TyreBatchEntry>, string[]]>([
  [{ nameFormat: 's-S i.n' }, []],
  [{ nameFormat: 'S-s i.n', type: { name: 'one', position: 'B' } }, ['07-07 Rain.sp']],
  [{ nameFormat: 's', setNumbers: '98:100', type: { name: 'one', position: 'F' } }, ['098', '099', '100']],
  [{ nameFormat: 's', setNumbers: '9 : 10 ', type: { name: 'one', position: 'F' } }, ['09', '10']],
  [{ nameFormat: 's', setNumberPadding: 4, type: { name: 'one', position: 'F' } }, ['0007']],
  [{ nameFormat: 's', setNumberPadding: 4e9, type: { name: 'one', position: 'F' } }, [`${'0'.repeat(19)}7`]],
  [{ nameFormat: 's', setNumberPadding: 0, type: { name: 'one', position: 'F' } }, ['07']],
  [{ nameFormat: 'n', setComment: ' ', type: { name: 'one', position: 'F' } }, []],
  [{ setNumbers: '3:1' }, []],
])('the names of %o', (changes, names) => expect(namesOf(changes)).toEqual(names));

// With the format "p" a name is the bare position text, so both the places and their axles can be
// compared.
test.each<[CreationType, string]>([
  [{ name: 'axle', position: 'LEFT' }, 'FL FRONT, RL REAR'],
  [{ name: 'axle', position: 'SINGLE' }, 'F FRONT, R REAR'],
  [{ name: 'sides', position: 'REAR' }, 'RL REAR, RR REAR'],
  [{ name: 'sides', position: 'BOTH' }, 'L BOTH, R BOTH'],
  [{ name: 'one', position: 'B' }, 'B BOTH'],
])('%o makes %s', (type, tyres) => {
  const { singleTyres } = generateTyres({ ...entry, nameFormat: 'p', type });
  expect(singleTyres.map(({ name, axle }) => `${name} ${axle}`).join(', ')).toBe(tyres);
});

// Plain objects inherit `toString`, so a lookup that didn't ask for own properties would find
// something under that name. FL is a valid position, but of mode "one" and not of "axle".
test('a type that nobody offers is an error, not an empty batch', () => {
  expect(() => generateTyres({ ...entry, type: { name: 'toString' } as never })).toThrow();
  expect(() => generateTyres({ ...entry, type: { name: 'axle', position: 'FL' } })).toThrow();
});

test('sets are created as such, or as their tyres', () => {
  const result = generateTyres({ ...entry, setNumbers: '1,2' });
  const defaults = { compound: 'Soft' };
  // The sets are flattened one after the other, each in the order FL, FR, RL, RR.
  const { tyres } = factoryResultToCreateRecords(result, { withSets: false, defaults });
  expect(tyres?.map(({ name }) => name).join(' ')).toBe('C101FL C101FR C101RL C101RR C102FL C102FR C102RL C102RR');
  const records = factoryResultToCreateRecords(result, { withSets: true, defaults });
  // The key is absent rather than an empty list: the result holds either `tyres` or `sets`.
  expect(records.tyres).toBeUndefined();
  // The set's name has no position, its tyre's name has one, and the defaults are merged into the
  // tyre.
  expect(records.sets?.[1]).toMatchObject({
    tyreSetName: 'C102',
    tyreSetNumber: 2,
    tyreFR: { name: 'C102FR', axle: 'FRONT', compound: 'Soft' },
  });
});
