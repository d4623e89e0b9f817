import type { EnumLapType } from '../../api/generated/enumerations/EnumLapType.ts';
import type { TypedUnit } from '../../domain/units.ts';
import type { InputType } from '../../domain/values.ts';
import type { Lap, RunSheet } from '../../runs/data/run-sheet.ts';
import type { LapTypeConfig } from '../../runs/lap-types/lap-type-config.ts';
import { wholePushLaps } from '../laps/lap-rows.ts';

export const kilograms: TypedUnit = { type: 'MASS', unit: 'KILOGRAMS' };

interface ConsumptionOption {
  label: string;
  /** What the run starts with, in the same unit as the requirement. */
  start: 'mFuelRunStart' | 'rSOCRunStart' | 'rEnergyRunStart';
  /** How a value is shown and typed. */
  field: { type: InputType; typedUnit?: TypedUnit; limitDecimals?: number };
}

/** What a lap can take out of a car. */
export const consumptionOptions = {
  fuelRequired: { label: 'Fuel', start: 'mFuelRunStart', field: { type: 'number', typedUnit: kilograms } },
  SoCRequired: { label: 'SoC', start: 'rSOCRunStart', field: { type: 'percent', limitDecimals: 2 } },
  energyRequired: { label: 'Energy', start: 'rEnergyRunStart', field: { type: 'number' } },
} satisfies Record<string, ConsumptionOption>;

export type ConsumptionKind = keyof typeof consumptionOptions;
const consumptionKinds = Object.keys(consumptionOptions) as ConsumptionKind[];

export type Consumption = NonNullable<NonNullable<RunSheet['consumptions']>[number]>;
type Event = NonNullable<NonNullable<RunSheet['session']>['event']>;
export type TrackLayout = NonNullable<NonNullable<Event['trackLayouts']>[number]>;

/** What the two tables of the block show: their lap types, in order, and a row for each layout and kind. */
export interface LayoutTableProps {
  lapTypeConfig: LapTypeConfig;
  layouts: readonly TrackLayout[];
  kinds: readonly ConsumptionKind[];
}

/** The layouts of the track on which the event takes place: those of its first one. */
export function layoutsOfTrack(layouts: Event['trackLayouts'] | undefined): TrackLayout[] {
  const trackID = layouts?.[0]?.trackID;
  return trackID
    ? ((layouts ?? []).filter((layout) => layout !== null && layout.trackID === trackID) as TrackLayout[])
    : [];
}

/** The lap types of which one wants to know how many are left. */
const countedTypes: readonly Lap['lapType'][] = ['ATTACK', 'PREP', 'PUSH', 'QUALI', 'COOL'];
export const isCounted = (type: EnumLapType) => countedTypes.includes(type);

/** Whole laps that what is there at the start allows; nothing where one of the two is unknown. */
export function maxLapsForStart(start?: number | null, requiredPerLap?: number | null): number | undefined {
  if (start === null || start === undefined || !requiredPerLap) return undefined;
  return wholePushLaps(start / requiredPerLap);
}

type LapValues = Readonly<Record<string, unknown>> | null | undefined;
type Values = { readonly [Kind in ConsumptionKind]?: LapValues } | null | undefined;

/**
 * What has to be saved, value by value, so that `current` says the same as `source`: `['fuelRequired.PUSH', 2.7]`. Whoever
 * changes another value of the list at the same time keeps it.
 */
export function differences(current: Values, source: Values): [path: string, value: number | null][] {
  return consumptionKinds.flatMap((kind) => {
    const [now, next] = [current?.[kind] ?? {}, source?.[kind] ?? {}];
    return [...new Set([...Object.keys(now), ...Object.keys(next)])]
      .filter((type) => type !== '__typename' && (now[type] ?? null) !== (next[type] ?? null))
      .map((type): [string, number | null] => [`${kind}.${type}`, (next[type] as number | undefined) ?? null]);
  });
}

/** The path of a layout's entry in the run sheet's list. */
export const pathOfLayout = (trackLayoutID: string) => `consumptions[trackLayoutID=${trackLayoutID}]`;

export const findLayout = <Entry extends { trackLayoutID?: string | null }>(
  entries: readonly (Entry | null)[] | null | undefined,
  trackLayoutID: string,
) => entries?.find((entry) => entry?.trackLayoutID === trackLayoutID) ?? undefined;
