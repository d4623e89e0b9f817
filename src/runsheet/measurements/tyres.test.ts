/*
 * Checks the tyre calculations at their edges: which event defaults a corner takes, when a limit
 * counts as reached, and what comes out when pressures or wear records are missing. The functions
 * are called directly with small literal objects that hold just the members a case needs.
 */
import { expect, test } from 'vitest';
import {
  getPressureBuild,
  getRunTyrePressureDelta,
  getTyreLimitBackgroundColour,
  getTyreLimitTextColour,
  resolveWearExportPath,
} from './tyre-corners.ts';
import { getEventTyreDefaults } from './tyre-event-defaults.ts';

test('a wet tyre takes the defaults for rain, every other corner those for a dry track', () => {
  const event = {
    tyreDefaultsFL: { pTyreTarget: 1 },
    tyreDefaultsWetFL: { pTyreTarget: 2 },
    tyreDefaultsFR: { pTyreTarget: 3 },
  };
  // The corner names its tyre by id, and the type is found in this list. FL leads to "rain" and so
  // to the wet defaults, while FR has no tyre and gets the dry ones.
  const tyres = [{ _id: 'rain', type: 'Wet' }];
  const defaults = getEventTyreDefaults({ tyreFL: { tyreID: 'rain' }, tyreFR: null }, event, tyres);
  expect(defaults).toEqual({ FL: { pTyreTarget: 2 }, FR: { pTyreTarget: 3 }, RL: undefined, RR: undefined });
});

/**
 * With these limits, reaching 100 is enough for the upper colours, as the comparison includes the
 * limit itself.
 */
const row = {
  backgroundColor: 'row',
  lowerLimit: { limit: 0, backgroundColor: 'low', textColor: 'lowText' },
  upperLimit: { limit: 100, backgroundColor: 'high', textColor: 'highText' },
};

test.each([
  // a limit of 0 is none, also for values below it
  [-5, row, 'row', undefined],
  [100, row, 'high', 'highText'],
  ['tyreFL.hTyreTread[1]', { ...row, lowerLimit: { ...row.lowerLimit, limit: 3 } }, 'low', 'lowText'],
  [null, { ...row, lowerLimit: { ...row.lowerLimit, limit: 3 } }, 'row', undefined],
])('%s reaches a limit or none', (value, settings, background, text) => {
  // A text is looked up here as a path: `tyreFL.hTyreTread[1]` is 2.5, which is below the limit of
  // 3. The `null` case has no number to compare, so it keeps the row's background and gets no text
  // colour.
  const runSheet = { tyreFL: { hTyreTread: [9, 2.5] } };
  expect(getTyreLimitBackgroundColour(value, runSheet, settings)).toBe(background);
  expect(getTyreLimitTextColour(value, runSheet, settings)).toBe(text);
});

test('pressures that are missing', () => {
  expect(getPressureBuild({ pTyreStartRun: 150_000, pTyrePostRun: 187_000 })).toBe(37_000);
  expect(getPressureBuild({ pTyreStartRun: 0, pTyrePostRun: 187_000 })).toBe('');
  expect(getPressureBuild(null)).toBe('');
  // `never` fits every type, which lets a tyre with one member pass. The missing compared run
  // counts as 0, so the difference is the full 180,000.
  const tyre = { pTyrePostRun: 180_000 } as never;
  expect(getRunTyrePressureDelta({ tyreFL: tyre }, undefined, 'FL', 'PostRun')).toBe(180_000);
});

// An empty `wear` has no last record, and `driver` is no key of the records; both end in
// `undefined` instead of an error.
test('the wear export finds the last record of the corner, or nothing', () => {
  const records = { tyreRL: { pTyre: 5, wear: [{ O1: 1 }, { O1: 2 }, { O1: 3 }] }, tyreRR: { wear: [] } };
  expect(resolveWearExportPath('tyreRL.wear[-1].O1', records)).toBe(3);
  expect(resolveWearExportPath('tyreRL.pTyre', records)).toBe(5);
  expect(resolveWearExportPath('tyreRR.wear[-1].O1', records)).toBeUndefined();
  expect(resolveWearExportPath('driver.name', records)).toBeUndefined();
});
