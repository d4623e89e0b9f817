import type {
  RunSheetVarsForTyrePressureCalculation,
  RunTyreVars,
  TyrePressureCalculationSettings,
  TyreSetupDataVars,
} from '../../api/generated/types.ts';
import { type Corner, corners } from '../../domain/corners.ts';

/** Pa/K, K and, for the cold-hot factor, a plain ratio */
export type TyrePressureSettings = TyrePressureCalculationSettings;
/** What is planned for a tyre set in a session: Pa, K and Pa/K. */
export type TyreSetupPlan = Omit<TyreSetupDataVars, 'tyreSet'>;
type Run = Pick<RunSheetVarsForTyrePressureCalculation, `tyre${Corner}`> & {
  weather: { TTrack: number | null } | null;
};

type Value = number | null | undefined;

/** A coefficient or temperature without which nothing can be said. Zero means that it was never set. */
const needed = (value: Value) => value || Number.NaN;

/** A value of a run. Where the run sheet lacks it, it comes from the plan. */
export interface RunValue {
  value: number | null;
  isPlanned: boolean;
}

const runValue = (measured: Value, planned?: Value): RunValue => ({
  value: measured || planned || null,
  isPlanned: !measured,
});
const measuredValue = (value: Value): RunValue => ({ value: value || null, isPlanned: false });

const forCorners = <Result>(make: (corner: Corner) => Result) =>
  Object.fromEntries(corners.map((corner) => [corner, make(corner)])) as Record<Corner, Result>;

/** What a track that is warmer than the reference takes off the cold pressure, Pa. */
const trackTerm = (settings: TyrePressureSettings, plan: TyreSetupPlan) =>
  (needed(settings.TTrackReference) - needed(plan.TTrackExpected)) * needed(plan.rTrackTemperature);

const rimTerm = (settings: TyrePressureSettings, TRim: number) =>
  (TRim - needed(settings.TRimReference)) * needed(settings.rRimTempTeam);

/** By what a pressure at this temperature is divided to get that at the reference temperature. */
const bleedDivisor = ({ rRimTempTeam }: TyrePressureSettings, temperature: number, reference: number) =>
  1 + (Math.abs(temperature - reference) * needed(rRimTempTeam)) / 100_000;

/** The cold pressure, at the rim temperature of the set-up, with which the tyre reaches its target on track, Pa. */
export const theoreticalSetupPressures = (settings: TyrePressureSettings, plan: TyreSetupPlan) =>
  forCorners(
    (corner) =>
      (plan.pTyreReference?.[corner] ?? Number.NaN) +
      trackTerm(settings, plan) +
      rimTerm(settings, plan.TRimSetup?.[corner] ?? Number.NaN),
  );

/** The measured set-up pressure, taken back to the reference temperatures, Pa. */
export const referencePressureChecks = (settings: TyrePressureSettings, plan: TyreSetupPlan) =>
  forCorners(
    (corner) =>
      (plan.pTyreSetup?.[corner] ?? Number.NaN) -
      trackTerm(settings, plan) -
      rimTerm(settings, plan.TRimSetup?.[corner] ?? Number.NaN),
  );

/** Pressures in Pa, temperatures in K. What can't be worked out is not a number. */
export interface CornerPressures {
  startPressure: RunValue;
  startTemperature: RunValue;
  preRunBleedPressure: RunValue;
  preRunBleedTemperature: RunValue;
  targetPressure: RunValue;
  postRunPressure: RunValue;
  postRunTemperature: RunValue;
  postRunBleedPressure: RunValue;
  postRunBleedTemperature: RunValue;
  referencePressure: number;
  preRunBleedAtReference: number;
  referenceAfterPreRunBleed: number;
  deltaToTarget: number;
  coldDelta: number;
  /** With which the next run would reach its target. */
  newReferencePressure: number;
  postRunBleedFactor: number;
  referenceAfterPostRunBleed: number;
}

export interface RunPressures {
  trackTemperature: RunValue;
  trackAdjustment: number;
  trackAdjustmentAtReference: number;
  corners: Record<Corner, CornerPressures>;
}

/** What a run says about the pressures of its tyres. */
export function calculateRunPressures(settings: TyrePressureSettings, plan: TyreSetupPlan, run: Run): RunPressures {
  const trackTemperature = runValue(run.weather?.TTrack, plan.TTrackExpected);
  const trackAdjustment =
    (needed(plan.TTrackExpected) - needed(trackTemperature.value)) * needed(plan.rTrackTemperature);
  const ofCorners = forCorners((corner) =>
    calculateCorner({ settings, plan, trackAdjustment, corner, tyre: run[`tyre${corner}`] }),
  );
  const startTemperatures = corners.map((corner) => needed(ofCorners[corner].startTemperature.value));
  const mean = startTemperatures.reduce((sum, temperature) => sum + temperature, 0) / corners.length;
  return {
    trackTemperature,
    trackAdjustment,
    trackAdjustmentAtReference: trackAdjustment / bleedDivisor(settings, mean, needed(settings.TRimReference)),
    corners: ofCorners,
  };
}

interface CornerOfRun {
  settings: TyrePressureSettings;
  plan: TyreSetupPlan;
  trackAdjustment: number;
  corner: Corner;
  tyre: Partial<RunTyreVars> | null;
}

function calculateCorner({ settings, plan, trackAdjustment, corner, tyre }: CornerOfRun): CornerPressures {
  const startPressure = runValue(tyre?.pTyreStartRun, plan.pTyreSetup?.[corner]);
  const startTemperature = runValue(tyre?.TTyre, plan.TRimSetup?.[corner]);
  const preRunBleedPressure = measuredValue(tyre?.pTyrePreRunBleed);
  const preRunBleedTemperature = runValue(tyre?.TTyrePreRunBleed || tyre?.TTyre, plan.TRimSetup?.[corner]);
  const targetPressure = runValue(tyre?.pTyreTarget, plan.pTyreTarget?.[corner]);
  const postRunPressure = measuredValue(tyre?.pTyrePostRun);
  const postRunBleedTemperature = measuredValue(tyre?.TTyrePostRunBleed || tyre?.TTyrePostRun);
  const postRunBleed = needed(tyre?.pTyrePostRunBleed);

  const referencePressure =
    (startPressure.value ?? 0) - trackTerm(settings, plan) - rimTerm(settings, startTemperature.value ?? 0);
  // Here a missing reference temperature counts as zero.
  const divisorAt = (temperature: number) => bleedDivisor(settings, temperature, settings.TRimReference ?? 0);
  const preRunBleedAtReference = (preRunBleedPressure.value ?? 0) / divisorAt(preRunBleedTemperature.value ?? 0);
  const referenceAfterPreRunBleed = referencePressure - preRunBleedAtReference;
  const deltaToTarget = needed(postRunPressure.value) - needed(targetPressure.value);
  const coldDelta = deltaToTarget * needed(settings.rColdToHotTeam);
  const postRunBleedFactor = postRunBleedTemperature.value
    ? 1 / divisorAt(postRunBleedTemperature.value)
    : needed(settings.rColdToHotTeam);
  return {
    startPressure,
    startTemperature,
    preRunBleedPressure,
    preRunBleedTemperature,
    targetPressure,
    postRunPressure,
    postRunTemperature: measuredValue(tyre?.TTyrePostRun),
    postRunBleedPressure: { value: postRunBleed, isPlanned: false },
    postRunBleedTemperature,
    referencePressure,
    preRunBleedAtReference,
    referenceAfterPreRunBleed,
    deltaToTarget,
    coldDelta,
    newReferencePressure: referenceAfterPreRunBleed - coldDelta - trackAdjustment,
    postRunBleedFactor,
    referenceAfterPostRunBleed: referenceAfterPreRunBleed - postRunBleed * postRunBleedFactor,
  };
}
