/*
 * Checks that `clearPlace` stays near the usual corner, and leaves the focus uncovered even on a
 * page that is one field.
 */
import { expect, test } from 'vitest';
import { clearPlace, coveredAt, usual } from './clearPlace.ts';

const window = { width: 1280, height: 800 };
const message = { width: 320, height: 40 };
const icons = { left: 1200, top: 0, width: 70, height: 800 };
const page = { left: 0, top: 0, ...window };

test.each([
  ['an empty page', [], usual],
  ['a column of icons at the right edge', [icons], { top: 44, right: 88 }],
  ['a bar of buttons above', [{ left: 900, top: 30, width: 380, height: 30 }], { top: 62, right: 16 }],
  ['a page that is nothing but one field', [page], usual],
])('a message stays near its corner: %s', (_, kept, place) => {
  const found = clearPlace(message, window, kept);
  expect(Math.abs(found.top - place.top) + Math.abs(found.right - place.right)).toBeLessThan(40);
  // The field that fills the window is covered wherever the message goes.
  if (!kept.includes(page)) expect(coveredAt(found, message, window, kept)).toBe(0);
});

test('where something must be covered, it is not what has the focus', () => {
  // At top 202 the message is clear: less the gap of 2, it starts at 200, where this box ends.
  const focused = { left: 930, top: 0, width: 350, height: 200, weight: 100 };
  const place = clearPlace(message, window, [page, focused]);
  expect(coveredAt(place, message, window, [focused])).toBe(0);
});
