/*
 * Checks each recommendation against small hand-made specs that differ from `before` in chosen
 * lists.
 */
import { expect, test } from 'vitest';
import { recommendedRelease } from './recommendation.ts';

/**
 * One list is null on purpose, so that a case can set it against an empty one.
 */
const lists = {
  aeroPackageSpecIDs: null,
  springSpecIDs: ['a', 'b'],
  bumpRubberSpecIDs: [],
  torsionBarSpecIDs: [],
  reboundSpringSpecIDs: [],
  helperSpringSpecIDs: [],
  damperSpecIDs: [],
  antiRollBarSpecIDs: [],
  kinematicsExternalSpecIDs: [],
  kinematicsInternalSpecIDs: [],
};
const gears = { dropGearSpecIDs: [], bevelSetSpecIDs: [], gearSpecIDs: ['g'], differentialSpecIDs: [] };
const before = { ...lists, powertrain: gears };
const withGear = { ...lists, powertrain: { ...gears, gearSpecIDs: ['h'] } };

// The second 'Minor' differs in a gear and in null against an empty list: the chassis lists are
// compared first, so they decide.
test.each([
  ['Initial Release', before, null],
  ['Patch', before, before],
  ['Minor', { ...before, springSpecIDs: ['a', 'c'] }, before],
  ['Minor', { ...withGear, aeroPackageSpecIDs: [] }, before],
  ['Major', withGear, before],
])('recommends %s', (release, next, previous) => {
  expect(recommendedRelease(next, previous)).toBe(release);
});
