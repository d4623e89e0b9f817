/*
 * Checks how typed points become numbers, and which texts `pointsMistake` refuses.
 */
import { expect, test } from 'vitest';
import { convertStringToNumberArray, pointsMistake } from './convertStringToNumberArray.ts';

// Two commas in a row add nothing, but a blank between them counts as 0, because Number(" ") is 0.
// Blanks alone give an empty list, an empty text null.
test.each([
  ['25,18,15', [25, 18, 15]],
  ['10, 8,6 ,4', [10, 8, 6, 4]],
  ['25,,18', [25, 18]],
  ['25, ,18', [25, 0, 18]],
  ['12.5', [12.5]],
  ['  ', []],
  ['', null],
  [[], null],
  [undefined, null],
  [
    [3, 2],
    [3, 2],
  ],
])('the points %j are %j', (typed, points) => {
  expect(convertStringToNumberArray(typed)).toEqual(points);
});

test('what is no list of numbers is refused', () => {
  // The first four are refused and the rest pass, among them an empty text and values that aren't
  // text at all.
  const texts = ['25; 18; 15', '25, x ,18', '25 18', 'none', '25, 18, 15', '25,,12.5', '', [25], null];
  expect(texts.filter(pointsMistake)).toEqual(texts.slice(0, 4));
});
