import { EnumLapType } from '../api/generated/enumerations/EnumLapType.ts';
import { notNullish } from './guards.ts';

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

const lengthSources = ['CarData', 'Roulette', 'Official'] as const;
type LengthSource = (typeof lengthSources)[number];
/** Metres, 0 where nobody has measured; the car's own measurement before the official figure. */
export type TrackLengths = { [S in `lapLength${'' | 'OutLap' | 'InLap'}${LengthSource}`]?: number | null };

function lapLength(lap: SequenceLap, layout: TrackLengths): number {
  const kind = lap?.lapType === 'OUT' ? 'OutLap' : lap?.lapType === 'IN' ? 'InLap' : '';
  const special = lengthSources.map((source) => layout[`lapLength${kind}${source}`]);
  const ordinary = lengthSources.map((source) => layout[`lapLength${source}`]);
  return [...special, ...ordinary].find(Boolean) ?? 0;
}

export const getMileageFromLapSequence = (
  sequence: LapSequence | undefined,
  layout: TrackLengths | null | undefined,
): number | undefined => sequence?.reduce((sum, lap) => sum + lapLength(lap, layout ?? {}), 0);
