/*
 * Checks the parts of the tyre reports and of the template import that work without a browser or a
 * server: the text for a PDF, the split of columns into pages, the reading of a template and the
 * sums of run mileages. Each gets plain values and is judged by what it returns or throws.
 */
import { expect, test } from 'vitest';
import { buildTyreRunMileages } from './buildTyreRunMileages.ts';
import { pagesOfColumns } from './pagesOfColumns.ts';
import { pdfSafeText } from './pdfSafeText.ts';
import { readTyreTemplate } from './readTyreTemplate.ts';

// "ó" and "ü" lie below U+0100 and stay, while "Ł" and "ź" become "?". The scrap marker and the
// dash need their replacements before that step, or they would end as "?" too.
test('a PDF holds only what its font can print', () =>
  expect(pdfSafeText('Łódź – Süd \u2716\uFE0F 1/4 😀 ')).toBe('?ód? - Süd Scrapped 1/4 ?'));

// In the second case the names take 20 of 80, which leaves 60. Columns 0 and 2 use 40 of it, so
// column 3 with its 40 opens a page, and column 4 with 60 another.
test.each([
  ['all that have room', [10, 20, 30, 40], 100, 1, '0123'],
  ['the names on each page', [10, 20, 30, 40, 60], 80, 1, '012 13 14'],
  ['the names where they stand', [50, 50, 20], 70, 2, '02 12'],
  ['one that is wider than the page', [20, 90, 10], 50, 0, '01 02'],
])('of the columns a printed page has %s', (_, widths, room, names, pages) =>
  expect(
    pagesOfColumns(widths, room, names)
      .map((columns) => columns.join(''))
      .join(' '),
  ).toBe(pages),
);

test('a template makes tyres and sets, or says which entries make none', () => {
  const set = { nameFormat: 'x s p', setNumbers: '1,2', chassisString: 'C1', type: { name: 'set' }, mTyre: 12 };
  // The second entry gives its set number as a number, not a text, and doesn't ask for sets, so
  // its tyre lands in `tyres`.
  const { records, problems } = readTyreTemplate([
    { ...set, addTyreSetToEvent: true },
    { ...set, type: { name: 'one', position: 'F' }, setNumbers: 5 },
  ]);
  expect(problems).toEqual([]);
  expect(records.sets.map(({ tyreSetName, tyreFL }) => [tyreSetName, tyreFL?.mTyre])).toEqual([
    ['C1 01', 12],
    ['C1 02', 12],
  ]);
  expect(records.tyres.map(({ name }) => name)).toEqual(['C1 05 F']);

  // Entries that make nothing are collected as problems under their place in the list, counted
  // from 1; they don't throw.
  const wrong = [
    { ...set, setNumbers: '1:40', infoString: 'Rain' },
    { ...set, nameFormat: 'x' },
  ];
  expect(readTyreTemplate(wrong).problems).toEqual([
    'Entry 1 (Rain): That is 40 set numbers, and at most 30 can be created at once',
    'Entry 2: these settings create no tyres, check the name format',
  ]);
  expect(readTyreTemplate([]).problems).toEqual(['The template has no entries']);
});

test.each([
  {},
  [{ setNumbers: '1', nameFormat: 's' }],
  [{ setNumbers: '1', type: { name: 'set' } }],
  [{ setNumbers: '1', nameFormat: 's', type: { name: 'pair' } }],
])('%o is no template', (file) => expect(() => readTyreTemplate(file)).toThrow());

test('a set has run as far as the tyre of it that has run furthest', () => {
  const run = (session: string, event: string, mileage: number | null, ...[fl, fr]: string[]) => ({
    _id: '',
    mileage,
    session: { _id: session, shortName: '', event: { _id: event, name: '' } },
    tyreSetID: null,
    tyreFL: { tyreID: fl },
    tyreFR: { tyreID: fr },
    tyreRL: null,
    tyreRR: null,
  });
  // Tyre "b" has 10 + 5 = 15 in FP1, and "a" has 10 + 20 = 30 at "alps". The run without a mileage
  // adds 0.
  const { tyrePerSession, tyrePerEvent, setPerSession, setPerEvent } = buildTyreRunMileages([
    run('FP1', 'alps', 10, 'a', 'b'),
    run('FP1', 'alps', 5, 'b', 'c'),
    run('FP2', 'alps', 20, 'a', 'c'),
    run('FP1 ', 'coast', null, 'a', 'c'),
  ]);
  expect([...tyrePerSession('b')]).toEqual([['FP1', 15]]);
  expect(tyrePerEvent('a').get('alps')).toBe(30);
  expect(tyrePerEvent(undefined).size).toBe(0);
  const set = { tyreFL: { _id: 'a' }, tyreFR: { _id: 'b' } };
  expect([setPerSession(set).get('FP1'), setPerSession(set).get('FP2')]).toEqual([15, 20]);
  // The largest total of one tyre counts, 30 of "a", not the sum of the set's session values, 15 +
  // 20 = 35.
  expect(setPerEvent(set).get('alps')).toBe(30);
});
