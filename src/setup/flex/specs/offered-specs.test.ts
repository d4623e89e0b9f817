/*
 * Checks the predicates that decide whether a specification fits the place named by a field key.
 * Each row gives a title, the predicate, the values of the specification, the key and the expected
 * answer.
 */
import { expect, test } from 'vitest';
import {
  isForGear,
  isOfAxle,
  isOfPowertrain,
  isShownAtAxle,
  isSpecAllowedAtLocation,
  type OfferedSpec,
} from './offered-specs.ts';

/**
 * Decommissioned has to be false here, because the socket check refuses a specification where it
 * is missing or null.
 */
const spec = (values: Partial<OfferedSpec>): OfferedSpec => ({ _id: 'a', decommissioned: false, ...values });
const frontLeft = 'frontLeft.spring.specification';

// Places are compared without their gap and in lower case: "Front Left" and "FRONT_LEFT" both
// become "frontleft", but "Front" does not match it. Readings count only if the list of sockets is
// there and empty. For gears, "R" is not a number, so it fits when no allowed number is above 0.
test.each<[string, (spec: OfferedSpec, key: string) => boolean, Partial<OfferedSpec>, string, boolean]>([
  ['its socket', isSpecAllowedAtLocation, { allowableSockets: ['Rear Left', 'Front Left'] }, frontLeft, true],
  ['another socket', isSpecAllowedAtLocation, { allowableSockets: ['Front Right'] }, frontLeft, false],
  [
    'no sockets, but a reading there',
    isSpecAllowedAtLocation,
    { allowableSockets: [], readingsAllowable: ['FRONT_LEFT'] },
    frontLeft,
    true,
  ],
  [
    'sockets before readings',
    isSpecAllowedAtLocation,
    { allowableSockets: ['Front'], readingsAllowable: ['FRONT_LEFT'] },
    frontLeft,
    false,
  ],
  ['no list of sockets', isSpecAllowedAtLocation, { readingsAllowable: ['FRONT_LEFT'] }, frontLeft, false],
  [
    'used no more',
    isSpecAllowedAtLocation,
    { allowableSockets: ['Front Left'], decommissioned: true },
    frontLeft,
    false,
  ],
  ['kinematics of its axle', isOfAxle, { axle: 'REAR' }, 'rear.kinematicsExternalSpec', true],
  ['a bar of the other axle', isShownAtAxle, { antiRollBarDisplayLocation: 'REAR' }, 'front.antiRollBar', false],
  ['a central differential', isOfPowertrain, { powertrainLocation: 'CENTRAL' }, 'powertrainCentral.a', true],
  ['a differential for no place', isOfPowertrain, { powertrainLocation: null }, 'powertrainCentral.a', false],
  ['a gear for 3', isForGear, { allowableGearNums: [2, 3] }, 'powertrainCentral.gears.3', true],
  ['a gear for others', isForGear, { allowableGearNums: [2] }, 'powertrainCentral.gears.3', false],
  ['a reverse gear', isForGear, { allowableGearNums: [] }, 'powertrainCentral.gears.R', true],
  ['a forward gear for R', isForGear, { allowableGearNums: [1] }, 'powertrainCentral.gears.R', false],
])('%s', (_, fits, values, key, expected) => {
  expect(fits(spec(values), key)).toBe(expected);
});
