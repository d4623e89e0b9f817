/*
 * Checks what typing changes in a lap, and which marks and colours its values get. The edit
 * helpers take a lap and return the changed fields, while the display helpers return letters,
 * class names or text for a cell.
 */
import { expect, test } from 'vitest';
import type { EnumLapType } from '../../api/generated/enumerations/EnumLapType.ts';
import { formatTimeDelta, getSessionEndTextClass, isCaution, kpiColour, lapMarks } from './lap-marks.ts';
import { sumOfSectors, withKpi, withLapType, withSector } from './lap-values.ts';

test('a typed sector brings the list and the lap time', () => {
  expect(withSector({}, 0, 30.5)).toEqual({ tSectorsManual: [30.5], tLapManual: 30.5 });
  // Place 1 has not been typed yet, so a null holds it, and the sum of 30.5 and 29.9 passes over
  // it.
  expect(withSector({ tSectorsManual: [30.5] }, 2, 29.9)).toEqual({
    tSectorsManual: [30.5, null, 29.9],
    tLapManual: 60.4,
  });
  expect(withSector({ tSectorsManual: [30.5] }, 0, null)).toEqual({ tSectorsManual: [null], tLapManual: null });
  expect(sumOfSectors(undefined)).toBeNull();
});

test('a typed KPI is sent with the others, also where its name holds the dots of a path', () => {
  const lapKPI = { vCar: { max: 80, min: 20 }, 'p.oil': 4 };
  // 'vCar.max' leads into a nested value, but 'p.oil' is a key of its own, which splitting at the
  // dot would miss.
  expect(withKpi({ lapKPI }, 'vCar.max', 81)).toEqual({
    lapKPI: [
      ['vCar', { max: 81, min: 20 }],
      ['p.oil', 4],
    ],
  });
  expect(Object.fromEntries(withKpi({ lapKPI }, 'p.oil', 5).lapKPI)).toEqual({ ...lapKPI, 'p.oil': 5 });
});

test('a planned lap follows the reference time of its type', () => {
  const references = [
    { trackLayoutID: 'short', PUSH: 60, COOL: 80 },
    { trackLayoutID: 'gp', PUSH: 95, COOL: 110, PREP: 0 },
  ] as never;
  const drafted = { trackLayoutID: 'gp', lapType: 'PUSH' as const, tLapManual: 95 };
  const change = (lap: object, type: EnumLapType | null = 'COOL') =>
    withLapType({ ...drafted, ...lap }, type, references);
  expect(change({})).toEqual({ lapType: 'COOL', tLapManual: 110 });
  // Without a layout the first references hold: 60 is PUSH on 'short', so COOL brings 80.
  expect(change({ trackLayoutID: null, tLapManual: 60 })).toEqual({ lapType: 'COOL', tLapManual: 80 });
  expect(change({ NLapRunManual: 0 })).toEqual({ lapType: 'COOL', tLapManual: 110 });
  // The time is left alone where 96.2 differs from the reference of 95, the lap was driven, it had
  // no type before, PREP has a reference of 0, or the type is cleared.
  const others = [
    [{ tLapManual: 96.2 }],
    [{ NLapRunManual: 1 }],
    [{ lapType: null }],
    [{}, 'PREP'],
    [{}, null],
  ] as const;
  for (const [lap, type] of others) {
    expect(change(lap, type)).toEqual({ lapType: type === undefined ? 'COOL' : type });
  }
});

test('the best times are marked by whose best they are', () => {
  const best = {
    bestLapAll: 90,
    bestLapSes: 91,
    bestLapTime: 92,
    bestSecAll: [30, 30, 30],
    bestSecSes: [30, 31, 31],
    bestSecRun: [30, 31, 32],
  };
  expect(lapMarks({ tLapMax: 90, tSectorsTiming: [30, 31, 32] }, best)).toBe('AASR');
  // Each entry of `bestSecRun` brings a letter, so the third sector, which is missing here, still
  // gets a dash.
  expect(lapMarks({ tLapMax: 92, tSectorsTiming: [33, null] }, best)).toBe('R---');
  // Typed times are no best times, and neither is a missing one.
  expect(lapMarks({ tLapManual: 90 }, { bestLapAll: 90 })).toBe('-');
});

// The "sc" in "disc" must not count, which the word boundaries in the pattern see to.
test.each([
  ['Safety car deployed', true],
  ['SC IN THIS LAP', true],
  ['VSC', true],
  ['FCY', true],
  ['Full course yellow', true],
  ['Car 8: brake disc check', false],
  [null, false],
])('the race control message "%s" is a caution: %s', (message, expected) => expect(isCaution(message)).toBe(expected));

test('the ground of a KPI is chosen by the value that shows', () => {
  const limit = (limit: number, backgroundColor: string) => ({ limit, backgroundColor });
  const kpi = { decimals: 1, backgroundColor: 'own', lowerLimit: limit(0, 'low'), upperLimit: limit(9, 'high') };
  // With one decimal 0.04 becomes 0 and meets the lower limit, and '8.95' becomes 9 and meets the
  // upper one. Null and 'text' become not-a-number, which fails both comparisons and leaves the
  // KPI's own ground.
  const colours = [-1, 0.04, 0.06, '8.95', 8.94, null, 'text'].map((value) => kpiColour(value, kpi));
  expect(colours).toEqual(['low', 'low', 'own', 'high', 'own', 'own', 'own']);
});

test('differences have their sign, and late laps their colour', () => {
  expect([formatTimeDelta(90, 90.2134), formatTimeDelta(90, 89.5), formatTimeDelta(90, 90.0001)]).toEqual([
    '+0.213',
    '-0.500',
    '0.000',
  ]);
  expect(formatTimeDelta(Number.POSITIVE_INFINITY, 90)).toBe('');
  const late = { lapStartsAfterSessionEnd: true, lapEndsAfterSessionEnd: true };
  const looks = [late, { ...late, lapType: 'IN' as const }, { lapEndsAfterSessionEnd: true }, {}];
  expect(looks.map(getSessionEndTextClass)).toEqual(['text-error', 'text-warning', 'text-warning', undefined]);
});
