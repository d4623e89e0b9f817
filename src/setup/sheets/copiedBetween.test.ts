/*
 * Checks which values the link of the front left corner would write to the front right one,
 * depending on the chosen damper and the signed-in role. `signIn` has to run before `copied`,
 * because the roles are checked during the copying, and a sign-in lasts until the next one.
 */
import { expect, test } from 'vitest';
import { config_default } from '../../frame/base/settings.ts';
import { cars } from './cars.ts';
import { copiedBetween } from './copiedBetween.ts';

/**
 * Just the middle part of the token carries data, the role among it.
 */
const signIn = (role: string) =>
  config_default.set('security.jwt', `a.${btoa(JSON.stringify({ sub: 'ann', role }))}.c`);

/** What the link of the front left corner writes, by its path. */
function copied(style: keyof typeof cars, setup: object) {
  const car = cars[style];
  // Two levels are flattened, parts and columns, which leaves the blocks.
  const blocks = car?.sheet.flat(2) ?? [];
  const block = blocks.find((one) => 'groups' in one && one.at === 'frontLeft' && one.copies);
  // Throwing keeps a car without a link from passing as one that copies nothing.
  if (!car || !block || !('copies' in block) || !block.copies) throw new Error(`${style} has no link`);
  return Object.fromEntries(
    copiedBetween(car, { from: 'frontLeft', ...block.copies }, setup).map(([path, value]) => [path.join('.'), value]),
  );
}

test('the chosen bump stop goes along, and the clicks that the damper has', () => {
  signIn('CAR_ENGINEER');
  const damper = { manufacturer: 'KW', spec: 'Standard', NDamperBumpLS: 4, NDamperBumpHS: 9 };
  const frontLeft = { damper, bumpStop: { specificationID: 'soft' }, pTyreTarget: 180_000 };
  expect(copied('AMGGT4C190', { frontLeft })).toMatchObject({
    'frontRight.bumpStop.specificationID': 'soft',
    'frontRight.damper.spec': 'Standard',
    'frontRight.damper.NDamperBumpLS': 4,
    // It has two adjusters, and these are of the damper before.
    'frontRight.damper.NDamperBumpHS': null,
    'frontRight.damper.NDamperReboundHS': null,
    'frontRight.pTyreTarget': 180_000,
  });
  // This model does have the high-speed bump adjuster, so the same 9 now goes along.
  const evo = { ...damper, manufacturer: 'Bilstein', spec: 'Evo RT 4-way' };
  expect(copied('AMGGT4C190', { frontLeft: { damper: evo } })).toMatchObject({ 'frontRight.damper.NDamperBumpHS': 9 });
});

test('nobody copies what others decide', () => {
  signIn('CHIEF_ENGINEER');
  expect(Object.keys(copied('TATUUS_T318', {}))).toEqual(
    expect.arrayContaining(['frontRight.suspension.aCamber', 'frontRight.damper.NDamperBumpLS']),
  );
  signIn('CAR_ENGINEER');
  // `toEqual` on the whole list proves that camber and clicks are left out for this role, which
  // `arrayContaining` could not.
  expect(Object.keys(copied('TATUUS_T318', {}))).toEqual([
    'frontRight.bumpStop.name',
    'frontRight.bumpStop.specificationID',
  ]);
  expect(copied('TATUUS_T421', {})).toEqual({});
});
