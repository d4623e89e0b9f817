/*
 * Checks on one generated operation which paths count as read, through fields, fragments within
 * fragments and free JSON.
 */
import { expect, test } from 'vitest';
import { GetCarSetupForSetupSheetFlexDocument } from './generated/operations/GetCarSetupForSetupSheetFlex.ts';
import { pathsReadBy } from './read-paths.ts';

const reads = pathsReadBy(GetCarSetupForSetupSheetFlexDocument);

// The last two rows expect false: a path that merely looks likely, or that belongs to another
// block, must not count as read.
test.each([
  ['a value of a fragment', 'front.hRide', true],
  ['a value of one that another fragment names', 'frontLeft.spring.specificationID', true],
  ['an entry of free JSON', 'mBallasts.floor', true],
  ['a value that the operation adds to a fragment', 'info.NIssue', true],
  ['a value that the fragment has there', 'info.tyreCompound', true],
  ['a block that is missing', 'brakeSystem.rBrakeF', false],
  ['a value that only other blocks have', 'front.pTyreTarget', false],
])('%s: %s', (_, path, expected) => {
  expect(reads(`carSetup.${path}`)).toBe(expected);
});
