/*
 * Checks what a new choice does to the values that depend on it: valuesBelow empties them by name,
 * and damperClicks moves the clicks of a damper to the adjusters of the next one.
 */
import { expect, test } from 'vitest';
import { damperClicks } from '../flex/specs/damperClicks.ts';
import type { FlexSetup } from '../runtime/SetupContext.tsx';
import { valuesBelow } from './valuesBelow.ts';

test.each([
  ['frontLeft.damper.manufacturer', ['frontLeft.damper.spec']],
  ['rear.antiRollBar.specificationID', ['rear.antiRollBar.position1', 'rear.antiRollBar.position2']],
  ['aeroPackage.specificationID', ['aeroPackage.aeroElements']],
  ['frontLeft.damper.spec', []],
])('another choice at %s empties %s', (name, below) => expect(Object.keys(valuesBelow(name))).toEqual(below));

/**
 * The id is made of the names in their order, so the same adjusters in another order are another
 * damper.
 */
const damper = (...names: string[]) => ({ _id: names.join(), damperAdjusters: names.map((name) => ({ name })) });
const at = (index: number) => `frontLeft.damper.adjusters[${index}].value`;
const adjusters = [{ value: 1 }, { value: 2 }, { value: 3 }];

test('clicks stay where the new damper has an adjuster of that name, also at another place', () => {
  const specification = damper('Bump LS', 'Bump HS', 'Rebound');
  const setup = { frontLeft: { damper: { adjusters, specification, specificationID: specification._id } } };
  const clicks = (...names: string[]) =>
    damperClicks('frontLeft.damper.specification', damper(...names), setup as unknown as FlexSetup, []);
  expect(clicks('Bump LS', 'Bump HS', 'Rebound')).toEqual({});
  // Rebound moves from the third place to the second and takes its 3 along; the third place is
  // emptied. Bump LS keeps its 1 in the first place, so it isn't in the result.
  expect(clicks('Bump LS', 'Rebound')).toEqual({ [at(1)]: 3, [at(2)]: null });
  expect(clicks('Preload')).toEqual({ [at(0)]: null, [at(1)]: null, [at(2)]: null });
});

test('clicks of a damper that was chosen without a connection stay with its own adjusters', () => {
  const all = [damper('LS', 'HS', 'Rebound'), damper('Rebound', 'HS', 'LS'), damper('HS', 'LS')];
  const [former, chosen, next] = all;
  const setup = { frontLeft: { damper: { adjusters, specification: former, specificationID: chosen._id } } };
  const clicks = damperClicks('frontLeft.damper.specification', next, setup as unknown as FlexSetup, all);
  // The ID names the damper Rebound, HS, LS, so the clicks 1, 2, 3 belong to these. HS brings 2
  // and LS brings 3; by the former specification LS would have brought 1.
  expect(clicks).toEqual({ [at(0)]: 2, [at(1)]: 3, [at(2)]: null });
});
