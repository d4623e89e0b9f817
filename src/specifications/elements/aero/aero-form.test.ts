/*
 * Checks that switching an element's type in the form loses no figures until it is saved under the
 * new type.
 */
import { expect, test } from 'vitest';
import type { AeroElementVars } from '../../../api/generated/types.ts';
import { fromAeroValues, toAeroValues } from './aero-form.ts';

const wing = {
  aeroElementType: 'INTERPOLATE',
  positionNames: ['P1', 'P2'],
  positions: [1, 2],
  CzF: [0, 0],
  CzR: [1.7, 1.8],
  CxT: [1, null],
  polyCzF: [],
  polyCzR: [],
  polyCxT: [],
} as unknown as AeroElementVars;

test('an element that tried another type and came back has lost nothing', () => {
  const tried = { ...toAeroValues(wing), aeroElementType: 'POLYNOMIAL' as const };
  expect(fromAeroValues({ ...tried, aeroElementType: 'INTERPOLATE' })).toMatchObject(wing);
  // CzR is emptied because POLYNOMIAL has no use for it; polyCzR gets one null for each of the two
  // rows.
  expect(fromAeroValues(tried)).toMatchObject({ positions: [1, 2], CzR: [], polyCzR: [null, null] });
});
