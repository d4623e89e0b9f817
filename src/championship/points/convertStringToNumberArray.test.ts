import { expect, test } from 'vitest';
import { convertStringToNumberArray } from './convertStringToNumberArray.ts';

test.each([
  ['25,18,15', [25, 18, 15]],
  ['10, 8,6 ,4', [10, 8, 6, 4]],
  ['25,,18', [25, 18]],
  ['25, x ,18, 7th', [25, 18]],
  ['25, ,18', [25, 0, 18]],
  ['12.5', [12.5]],
  ['  ', []],
  ['none', []],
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
