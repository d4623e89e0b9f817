/*
 * Checks the logic behind the part fields without rendering or a server: the lookup by key, the
 * choice of the request, the colours, the calculations and the end date of an untimed run. The
 * lookup and the calculation tests share one setup, which is cast from a partial object and holds
 * only what they read. Changing its IDs or measurements therefore changes what both expect.
 */
import { expect, test } from 'vitest';
import type { FlexSetup } from '../../runtime/SetupContext.tsx';
import { requestsFor } from './part-change.ts';
import { findPartInstanceForKey, specIdForPartKey, specOfPartKey } from './part-key.ts';
import { calculateForSetup } from './setup-calculation.ts';
import { drivenUntil } from './tracked-until.ts';
import { trackingValueColour } from './tracking-colour.ts';

/**
 * The measurement of 4 at index 0 is what $spec.disc.0.FRONT_LEFT reads in the calculation test.
 */
const instance = (id: string, specificationID: string, readingLocation: string, rootSpecificationID: string) => ({
  _id: id,
  specificationID,
  readingLocation,
  specification: { _id: specificationID, rootSpecificationID },
  measurements: [{ idx: 0, value: 4 }],
});

/** Of its second iteration: the parts that were built in before name the first. */
const setup = {
  frontLeft: { spring: { specificationID: 'spring2' }, droopStop: { specificationID: 'stop1' }, hRide: 0.05 },
  chassisSpec: {
    springSpecs: [{ _id: 'spring2', rootSpecificationID: 'spring1' }],
    bumpRubberSpecs: [{ _id: 'stop1' }],
    customSpecs: [{ _id: 'disc', adjustableProperties: [{ __typename: 'AdjustableNumberProperty', index: 0 }] }],
    aeroPackageSpecs: [{ _id: 'sprint', aeroElementSpecIDs: ['wing'], aeroElementSpecs: [{ _id: 'wing', name: 'W' }] }],
  },
  chassisAssembly: {
    nestedPartInstances: [
      instance('other', 'spring1', 'FRONT_RIGHT', 'spring1'),
      instance('old', 'spring1', 'FRONT_LEFT', 'spring1'),
      instance('flap', 'wing', 'SINGLE', 'wing'),
      instance('brake', 'disc', 'FRONT_LEFT', 'disc'),
    ],
  },
} as unknown as FlexSetup;

// The spring row crosses iterations: the setup chooses spring2, the part names spring1, and they
// meet through the root spring1. The part called other has the same specification but stands at
// FRONT_RIGHT, so it must not be found. The stop has a specification, listed under
// bumpRubberSpecs, but no part.
test.each([
  ['a slot', 'part.springSpecs.FRONT_LEFT.select', 'spring2', 'old'],
  ['a stop', 'part.droopStopSpecs.FRONT_LEFT.select', 'stop1', undefined],
  ['a slot without a choice', 'part.damperSpecs.FRONT_LEFT.select', undefined, undefined],
  ['an aero element', 'part.aero.wing.partNumber', 'wing', 'flap'],
  ['a specification of people’s own', 'part.custom.disc.FRONT_LEFT.select', 'disc', 'brake'],
])('finds the part of %s', (_, key, specID, partID) => {
  expect(specIdForPartKey(key, setup)).toBe(specID);
  expect(!!specOfPartKey(key, setup)).toBe(!!specID);
  expect(findPartInstanceForKey(key, setup)?._id).toBe(partID);
});

// The presence of an instance decides between add and update, and a null partID between update and
// remove.
test('a part is built in, exchanged and taken out, here or in the later runs, too', () => {
  const place = { specID: 'spring1', readingLocation: 'FRONT_LEFT', chassisAssemblyID: 'car', isForwarded: false };
  const old = { instance: { _id: 'old' } };
  const record = { readingLocation: 'FRONT_LEFT', partID: 'p', parentID: 'car' };
  expect(requestsFor({ ...place, change: { partID: 'p' } })).toEqual({ add: { record } });
  expect(requestsFor({ ...place, ...old, change: { partID: 'p' } })).toEqual({
    update: { id: 'old', record: { partID: 'p' } },
  });
  expect(requestsFor({ ...place, ...old, change: { partID: null } })).toEqual({ remove: { id: 'old' } });
  // Taking out where nothing is built in must not reach the server.
  expect(requestsFor({ ...place, change: { partID: null } })).toEqual({});
  const where = { chassisAssemblyId: 'car', readingLocation: 'FRONT_LEFT', specificationId: 'spring1' };
  expect(requestsFor({ ...place, ...old, isForwarded: true, change: { partID: null } })).toEqual({
    forward: { ...where, newPartId: null },
  });
  // A forwarded request names the car, the place and the specification instead of the ID of the
  // instance.
  expect(requestsFor({ ...place, ...old, isForwarded: true, change: { trackingItemReferenceDate: null } })).toEqual({
    forward: { ...where, trackingItemReferenceDate: null },
  });
});

// The critical value is 1000 in each row. GREATER_THAN is strict, so 800 has no colour at a
// warning of 800, and 1000 is a warning but not yet an error. A warning limit of 0 switches the
// colour off even at 1001. In the last row, 0 is a real value: it is at most 1000, hence an error.
test.each([
  ['GREATER_THAN', 800, 800, ''],
  ['GREATER_THAN', 800, 1000, 'warning'],
  ['GREATER_THAN', 800, 1001, 'error'],
  ['GREATER_THAN', 0, 1001, ''],
  ['LESS_THAN_OR_EQUAL', 1200, 0, 'error'],
] as const)('%s with a warning at %d colours %d: %s', (operator, warningValue, value, colour) => {
  const { text } = trackingValueColour({
    trackingItem: { operator, warningValue, criticalValue: 1000 },
    snapshot: { value },
  });
  // An empty colour stays an empty string here, not a variable without a name.
  expect(text).toBe(colour && `var(--color-${colour})`);
});

test('a calculation reads the setup and its parts, and says what it misses when it is debugged', () => {
  const calculate = (functionString: string | null, debugMode = false) =>
    calculateForSetup({ functionString, debugMode }, setup);
  // 0.05 of the setup times the 4 measured on the disc is 0.2, compared with a tolerance because
  // of floating point.
  expect(calculate('return setup.frontLeft.hRide * ($spec.disc.0.FRONT_LEFT)')).toBeCloseTo(0.2, 9);
  expect(calculate(null)).toBe('Calculation Error');
  // A formula that can't be parsed has to end in the same text as a missing one, not in an
  // exception.
  expect(calculate('return (((')).toBe('Calculation Error');
  // The only disc is at FRONT_LEFT, so the place can't be filled in, and debug mode returns the
  // reason.
  expect(calculate('return 2 * ($spec.disc.0.REAR_LEFT)', true)).toBe(
    'Part instance not found, spec: disc location: REAR_LEFT',
  );
});

test('a run that nobody has timed is told from the others by its car', () => {
  // The days run 3, 2, 1, so the newest entry comes first.
  const history = ['third', 'second', 'first'].map((chassisAssemblyID, place) => {
    return { chassisAssemblyID, dateResolved: `2027-05-0${3 - place}T10:00:00.000Z` };
  });
  const until = (car: string) => drivenUntil({ partTracking: [{ history }] }, car);
  // One millisecond before the entry of that car, so that the entry itself is left out.
  expect(until('second')).toBe('2027-05-02T09:59:59.999Z');
  expect(until('still to come')).toBeUndefined();
});
