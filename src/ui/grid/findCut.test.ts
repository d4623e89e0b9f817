/*
 * Checks which texts of a cell `findCut` hides and where it puts the dots, all against one strip
 * of sight from 100 to 300 px.
 */
import { expect, test } from 'vitest';
import { findCut } from './findCut.ts';

const sight = { left: 100, right: 300 };
const figure = (left: number, right: number) => ({ left, right, isFigure: true });
const words = (left: number, right: number) => ({ left, right, isFigure: false });

test.each([
  { it: 'a figure cut at the end, where it stands', texts: [figure(280, 310)], hidden: [0], dots: 280 },
  { it: 'one cut at the start', texts: [figure(90, 130)], hidden: [0], dots: 118 },
  { it: 'one out of sight, whose column would seem empty', texts: [figure(305, 330)], hidden: [0], dots: 288 },
  { it: 'the second of two', texts: [figure(230, 270), figure(275, 315)], hidden: [1], dots: 275 },
  { it: 'one without room for "…" beside what is whole', texts: [figure(240, 295), figure(298, 350)], hidden: [1] },
  { it: 'nothing of cut words, which tell it', texts: [words(250, 400)], hidden: [] },
  { it: 'nothing that is whole in a cut cell', texts: [figure(110, 150)], hidden: [] },
  { it: 'nothing that never has room', texts: [figure(90, 310)], hidden: [] },
])('hides $it', ({ texts, hidden, dots }) => {
  const cut = findCut(texts, sight);
  // Looked up by identity: a copied text would give -1 here.
  expect(cut.hidden.map((text) => texts.indexOf(text))).toEqual(hidden);
  // Cases without `dots` expect undefined: nothing is hidden, or a whole text is in the way, as
  // 240 to 295 is for dots from 288 to 300.
  expect(cut.dots).toBe(dots);
});
