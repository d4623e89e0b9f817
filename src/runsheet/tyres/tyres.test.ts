/*
 * Tests the plain functions behind the tyre rows, without rendering anything: event defaults,
 * limits, pressure differences, export paths, changes, copied start pressures and wear. Much of it
 * pins down how missing, null and 0 are told apart, which depends on the kind of value. Records
 * are cut down to the fields that matter, with casts where the types ask for more.
 */
import { expect, test } from 'vitest';
import { reasonNotToCopy, startPressuresFrom } from './start-pressures.ts';
import { isTyreValueChanged } from './tyre-comparison.ts';
import {
  getPressureBuild,
  getPressureDelta,
  getTyreLimitBackgroundColour,
  getTyreLimitTextColour,
  resolveWearExportPath,
} from './tyre-corners.ts';
import { getEventMinimumPressure, getEventTyreDefaults } from './tyre-event-defaults.ts';
import { shownDepth } from './tyre-wear.ts';

test('a wet tyre takes the defaults for rain, every other corner those for a dry track', () => {
  const event = {
    tyreDefaultsFL: { pTyreTarget: 1 },
    tyreDefaultsWetFL: { pTyreTarget: 2 },
    tyreDefaultsFR: { pTyreTarget: 3 },
  };
  const tyres = [{ _id: 'rain', type: 'Wet' }];
  // FR has no tyre, so no type is found and it takes the dry defaults. RL and RR have none in the
  // event and come out undefined.
  const defaults = getEventTyreDefaults({ tyreFL: { tyreID: 'rain' }, tyreFR: null }, event, tyres);
  expect(defaults).toEqual({ FL: { pTyreTarget: 2 }, FR: { pTyreTarget: 3 }, RL: undefined, RR: undefined });
});

const row = {
  backgroundColor: 'row',
  lowerLimit: { limit: 0, backgroundColor: 'low', textColor: 'lowText' },
  upperLimit: { limit: 100, backgroundColor: 'high', textColor: 'highText' },
};

// Each case gives value, settings, background and text colour. 100 equals the upper limit and
// already reaches it. The path leads to the second tread point, 2.5, which is under 3. Null is no
// number, so it reaches nothing, though as 0 it would be under 3.
test.each([
  // a limit of 0 is none, also for values below it
  [-5, row, 'row', undefined],
  [100, row, 'high', 'highText'],
  ['tyreFL.hTyreTread[1]', { ...row, lowerLimit: { ...row.lowerLimit, limit: 3 } }, 'low', 'lowText'],
  [null, { ...row, lowerLimit: { ...row.lowerLimit, limit: 3 } }, 'row', undefined],
])('%s reaches a limit or none', (value, settings, background, text) => {
  const runSheet = { tyreFL: { hTyreTread: [9, 2.5] } };
  // Without a limit reached, the background falls back to the row's own, while the text colour has
  // no fallback.
  expect(getTyreLimitBackgroundColour(value, runSheet, settings)).toBe(background);
  expect(getTyreLimitTextColour(value, runSheet, settings)).toBe(text);
});

test('pressures that are missing', () => {
  expect(getPressureBuild({ pTyreStartRun: 150_000, pTyrePostRun: 187_000 })).toBe(37_000);
  // Taking the 0 as a measurement would show a build of 187000.
  expect(getPressureBuild({ pTyreStartRun: 0, pTyrePostRun: 187_000 })).toBe('');
  expect(getPressureBuild(null)).toBe('');
  const tyre = { pTyrePostRun: 180_000 } as never;
  // Unlike the build, the delta counts a missing side as 0, so the whole pressure is the
  // difference.
  expect(getPressureDelta({ tyreFL: tyre }, undefined, 'FL', 'pTyrePostRun')).toBe(180_000);
});

test('the wear export finds the last record of the corner, or nothing', () => {
  const records = { tyreRL: { pTyre: 5, wear: [{ O1: 1 }, { O1: 2 }, { O1: 3 }] }, tyreRR: { wear: [] } };
  expect(resolveWearExportPath('tyreRL.wear[-1].O1', records)).toBe(3);
  expect(resolveWearExportPath('tyreRL.pTyre', records)).toBe(5);
  expect(resolveWearExportPath('tyreRR.wear[-1].O1', records)).toBeUndefined();
  // The records have no driver, so the path ends in undefined without a lookup.
  expect(resolveWearExportPath('driver.name', records)).toBeUndefined();
});

// Each case gives field, value now, value before and the expected answer. A pressure of 0 equals a
// missing one, but a TTyre of 0 differs from it. In lists the gaps are dropped first, so 350,
// null, 352 equals 350, 352, and a missing list equals an empty one.
test.each([
  ['pTyreStartRun', 0, undefined, false],
  ['pTyreStartRun', 155_000, 150_000, true],
  ['TTyre', 0, undefined, true],
  ['TTyre', null, undefined, false],
  ['TTyreSurface', [350, null, 352], [350, 352], false],
  ['hTyreTread', undefined, [], false],
  ['hTyreTread', [0.002], [0.003], true],
] as const)('%s of %s after %s has changed: %s', (field, now, before, expected) => {
  expect(isTyreValueChanged(field, now as never, before as never)).toBe(expected);
});

test('start pressures are copied where there are some, and not again', () => {
  const pressures = (pTyreStartRun: number | null, pTyrePostRun?: number) => ({ pTyreStartRun, pTyrePostRun }) as never;
  const previous = { tyreFL: pressures(155_000, 185_000), tyreFR: pressures(0) };
  const equal = { tyreFL: pressures(155_000), tyreFR: pressures(0) };
  expect(reasonNotToCopy('pTyreStartRun', {}, undefined)).toBe('No valid start run pressures to copy');
  // The run before has only a start pressure, which doesn't help when post run pressures are asked
  // for.
  expect(reasonNotToCopy('pTyrePostRun', {}, { tyreFL: pressures(155_000) })).toBe(
    'No valid post run pressures to copy',
  );
  // All four corners must match: 155000 and 0 do, and RL and RR are missing on both sides.
  expect(reasonNotToCopy('pTyreStartRun', equal, previous)).toBe('Pressures are already equal');
  // The post run pressure of 185000 is compared with the present start pressure of 155000, so
  // there is something to copy.
  expect(reasonNotToCopy('pTyrePostRun', equal, previous)).toBeUndefined();
  // FR has no post run pressure and gets an explicit null. The result also holds RL and RR, which
  // toMatchObject lets pass unnamed.
  expect(startPressuresFrom('pTyrePostRun', previous)).toMatchObject({
    tyreFL: { pTyreStartRun: 185_000 },
    tyreFR: { pTyreStartRun: null },
  });
});

test('the minimum pressure is that of the set, if one knows what it is', () => {
  const event = { tyreDefaultsFL: { pTyreMin: 1 }, tyreDefaultsWetFL: { pTyreMin: 2 } };
  const minimum = (type?: string) => getEventMinimumPressure(event, 'FL', type);
  // A missing or unlisted type gives undefined and doesn't fall back to the dry minimum of 1.
  expect([minimum('Dry'), minimum('Wet'), minimum(), minimum('Intermediate')]).toEqual([1, 2, undefined, undefined]);
});

test('wear is what has gone since the first measurement, and shows only where this run has one', () => {
  const wear = (runSheetID: string, wearMarkers: object | null) => ({ runSheetID, wearMarkers }) as never;
  // The order matters, as the first entry is what Delta counts from. It lacks OM2, and the second
  // lacks M3.
  const wears = [wear('first', { O1: 3, M3: 3 }), wear('run', { O1: 2, OM2: 1 }), wear('later', null)];
  const shown = (run: string, isDelta: boolean) =>
    (['O1', 'OM2', 'M3'] as const).map((marker) => shownDepth(wears, run, marker, isDelta));
  expect(shown('run', false)).toEqual([2, 1, undefined]);
  // O1 went from 3 to 2, so 1 is gone. OM2 has no first depth to count from, and M3 has none at
  // this run.
  expect(shown('run', true)).toEqual([1, undefined, undefined]);
  // A record whose markers are null counts as not measured.
  expect(shown('later', true)).toEqual([undefined, undefined, undefined]);
});
