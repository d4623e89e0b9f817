/*
 * Pins how typed or pasted text turns into a list of figures, when such text counts as a mistake,
 * and that text written by `listText` leads back to the stored figures.
 */
import { expect, test } from 'vitest';
import { listMistake, listText, typedList } from './number-list.ts';

// In '1,2 ,3' the cell ",3" is no single figure, so the commas separate; in '0,5\n1,25\n3' each
// cell is one, so they are decimal marks.
test.each([
  { typed: '', list: [] },
  { typed: '-0.15, 0,0.05', list: [-0.15, 0, 0.05] },
  { typed: '0\t1.5\n3', list: [0, 1.5, 3] },
  { typed: '1;;x;4', list: [1, null, null, 4] },
  { typed: '0,5\n1,25\n3', list: [0.5, 1.25, 3] },
  { typed: '1,2 ,3', list: [1, 2, 3] },
])('reads the figures in $typed', ({ typed, list }) => {
  expect(typedList(typed, {})).toEqual(list);
});

test('a figure that cannot be read is told, and a gap is none', () => {
  const millimetres = { typedUnit: { type: 'LENGTH', unit: 'MILLIMETRES' } } as const;
  expect([listMistake('1;;x;4', {}), listMistake('10mm, 20', millimetres)]).toEqual([undefined, undefined]);
  expect([listMistake('5°, 7', {}), listMistake('10in, 20', millimetres)]).not.toContain(undefined);
});

test('leaves a figure that was not touched as it was stored', () => {
  // The text of 0.1 / 3 is rounded, so parsing it again would lose digits.
  const stored = [0.1 / 3, 2];
  const typed = `${listText(stored, {})},7`;
  expect(typedList(typed, {}, stored)).toEqual([...stored, 7]);
});
