import type { TyrePressureCalculationSettings } from '../generated/types.ts';

/** With what a pressure sheet calculates until somebody changes it: Pa/K, K and, for the cold-hot factor, a plain ratio. */
export const DEFAULT_TYRE_PRESSURE_SETTINGS: Readonly<TyrePressureCalculationSettings> = Object.freeze({
  rTrackTempShortRun: 700,
  rTrackTempLongRun: 300,
  rRimTempTeam: 1100,
  rRimTempRegulation: 594,
  rColdToHotTeam: 0.7,
  TRimReference: 293.15,
  TTrackReference: 293.15,
});
