import { EnumLapType } from '../api/generated/enumerations/EnumLapType.ts';
import { notNullish } from './guards.ts';
import { lapLength, type TrackLengths } from './lap-length.ts';

/** A lap time (s) or a fuel mass (kg) for each lap type. */
export type LapTypeValues = { [T in EnumLapType]?: number | null };
type SequenceLap = { NLap?: number | null; lapType?: EnumLapType | null } | null;
export type LapSequence = readonly SequenceLap[] | null;

export const mergeReferenceLaptimeOrConsumption = (
  primary: LapTypeValues | null | undefined,
  fallback: LapTypeValues | null | undefined,
) =>
  Object.fromEntries(Object.values(EnumLapType).map((type) => [type, primary?.[type] ?? fallback?.[type]])) as {
    [T in EnumLapType]: number | null | undefined;
  };

/**
 * Seconds that a plan takes for a lap of each type: its own, else those of the event. Of several layouts the first counts,
 * whatever the plan names.
 */
export const expectedLapTimes = (
  ofPlan: LapTypeValues | null | undefined,
  event: { referenceLaptimes?: readonly (LapTypeValues | null)[] | null } | null | undefined,
) => mergeReferenceLaptimeOrConsumption(ofPlan, event?.referenceLaptimes?.[0]);

/** Laps without a value add nothing; a sequence in which no lap has one has no sum. */
export function sumOverLaps(
  sequence: LapSequence | undefined,
  valueOfType: (type: EnumLapType | null) => number | null | undefined,
) {
  const laps = (sequence ?? []).filter(notNullish);
  const values = laps.map((lap) => valueOfType(lap?.lapType ?? null)).filter(notNullish);
  return laps.length > 0 && values.length === 0 ? undefined : values.reduce((sum, value) => sum + value, 0);
}

/** Seconds */
export const calcRunningTimeForLapSequence = (
  sequence: LapSequence | undefined,
  lapTimes: LapTypeValues | null | undefined,
) => sumOverLaps(sequence, (type) => type && lapTimes?.[type]);

export const getMileageFromLapSequence = (
  sequence: LapSequence | undefined,
  layout: TrackLengths | null | undefined,
): number | undefined => sequence?.reduce((sum, lap) => sum + lapLength(lap?.lapType, layout ?? {}), 0);
