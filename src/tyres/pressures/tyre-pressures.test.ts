import { expect, test } from 'vitest';
import { DEFAULT_TYRE_PRESSURE_SETTINGS as settings } from '../../api/edits/pressure-settings.ts';
import { corners } from '../../domain/corners.ts';
import {
  calculateRunPressures,
  referencePressureChecks,
  type TyreSetupPlan,
  theoreticalSetupPressures,
} from './tyre-pressures.ts';

const everywhere = (front: number, rear = front) => ({ FL: front, FR: front, RL: rear, RR: rear });

/** As a set starts that nobody has planned for. */
const plan: TyreSetupPlan = {
  tyreSetID: '',
  comment: null,
  selected: true,
  TTrackExpected: 308.15,
  rTrackTemperature: 206,
  TRimSetup: everywhere(296.15),
  pTyreSetup: everywhere(115_142, 99_284),
  pTyreTarget: everywhere(151_684, 137_895),
  pTyreReference: everywhere(104_800, 96_526),
};

const long = { ...plan, rTrackTemperature: 300 };
const measured = { pTyreStartRun: 115_000, TTyre: 296.15, pTyrePostRun: 155_000 };

/** A run of which only the front left tyre was measured. */
const runOf = (tyreFL: object) =>
  ({ weather: { TTrack: 313.15 }, tyreFL, tyreFR: null, tyreRL: null, tyreRR: null }) as never;

const frontLeft = (tyre: object, of = long, using = settings) =>
  calculateRunPressures(using, of, runOf(tyre)).corners.FL;

test('the set-up pressures follow from the plan, and lead back to the reference', () => {
  const setup = theoreticalSetupPressures(settings, plan);
  const check = referencePressureChecks(settings, plan);
  expect(corners.map((corner) => setup[corner])).toEqual([105_010, 105_010, 96_736, 96_736].map(near));
  expect(corners.map((corner) => check[corner])).toEqual([114_932, 114_932, 99_074, 99_074].map(near));
});

const near = (value: number) => expect.closeTo(value, 1);

test.each([
  ['a run', measured, { referencePressure: 116_200, deltaToTarget: 3316, coldDelta: 2321.2 }],
  ['its new reference', measured, { referenceAfterPreRunBleed: 116_200, newReferencePressure: 115_378.8 }],
  [
    'a bleed before it',
    { ...measured, pTyrePreRunBleed: 5000 },
    { preRunBleedAtReference: 4840.3, referenceAfterPreRunBleed: 111_359.7 },
  ],
])('%s', (_, tyre, expected) => {
  const result = frontLeft(tyre);
  for (const [name, value] of Object.entries(expected))
    expect([name, result[name as keyof typeof expected]]).toEqual([name, near(value)]);
});

test('the track adjustment, once for the run', () => {
  const run = calculateRunPressures(settings, long, runOf(measured));
  expect(run.trackAdjustment).toBeCloseTo(-1500);
  expect(run.trackAdjustmentAtReference).toBeCloseTo(-1500 / 1.033);
});

test('what the run sheet lacks comes from the plan, and says so', () => {
  const { startPressure, startTemperature, preRunBleedTemperature, targetPressure } = frontLeft({ TTyre: 300 });
  expect(startPressure).toEqual({ value: 115_142, isPlanned: true });
  expect(startTemperature).toEqual({ value: 300, isPlanned: false });
  expect(preRunBleedTemperature).toEqual({ value: 300, isPlanned: false });
  expect(targetPressure).toEqual({ value: 151_684, isPlanned: true });
});

test('a bleed after the run goes by its temperature, or else by the cold-hot factor', () => {
  expect(frontLeft({ ...measured, TTyrePostRunBleed: 353.15 }).postRunBleedFactor).toBeCloseTo(0.602, 3);
  expect(frontLeft({ ...measured, TTyrePostRun: 353.15 }).postRunBleedFactor).toBeCloseTo(0.602, 3);
  expect(frontLeft(measured).postRunBleedFactor).toBe(0.7);
});

/** Those of a tyre's results that are numbers. */
const known = (of: object) =>
  Object.entries(of)
    .filter(([, value]) => typeof value === 'number' && !Number.isNaN(value))
    .map(([name]) => name)
    .sort();

test('what is missing leaves the results open that need it, and no others', () => {
  const notSet = { ...plan, rTrackTemperature: 0 };
  expect(theoreticalSetupPressures(settings, notSet).FL).toBeNaN();
  expect(known(frontLeft(measured, notSet))).toEqual([
    'coldDelta',
    'deltaToTarget',
    'postRunBleedFactor',
    'preRunBleedAtReference',
  ]);
  const { pTyrePostRun, ...unmeasured } = measured;
  for (const name of ['deltaToTarget', 'coldDelta', 'newReferencePressure'])
    expect(known(frontLeft(unmeasured))).not.toContain(name);
  expect(known(frontLeft(measured, long, { ...settings, TRimReference: null }))).toEqual([
    'coldDelta',
    'deltaToTarget',
    'postRunBleedFactor',
    'preRunBleedAtReference',
  ]);
});
