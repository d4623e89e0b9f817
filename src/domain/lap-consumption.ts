import type { EnumLapType } from '../api/generated/enumerations/EnumLapType.ts';
import { notNullish } from './guards.ts';
import { type LapTypeValues, mergeReferenceLaptimeOrConsumption } from './lap-sequences.ts';

type Required = Record<'fuelRequired' | 'SoCRequired' | 'energyRequired', LapTypeValues>;
interface StoredConsumption extends Partial<Record<keyof Required, LapTypeValues | null>> {
  trackLayoutID?: string | null;
}
export interface WithConsumptions {
  consumptions?: readonly (StoredConsumption | null)[] | null;
}

/** What a lap of each type takes on each layout, by the layout's id. */
type LayoutConsumptions = ReadonlyMap<string, Required>;

/** The run's own values count before those of the event, zeros too. */
export function mergeLayoutConsumptions(event?: WithConsumptions | null, runSheet?: WithConsumptions | null) {
  const [ofEvent, ofRun] = [event, runSheet].map((owner) => (owner?.consumptions ?? []).filter(notNullish));
  const ids = [...ofEvent, ...ofRun].map(({ trackLayoutID }) => trackLayoutID).filter(notNullish);
  const merged = new Map<string, Required>();
  for (const id of new Set(ids.map(String))) {
    const isIt = ({ trackLayoutID }: StoredConsumption) => notNullish(trackLayoutID) && String(trackLayoutID) === id;
    const [run, standard] = [ofRun.find(isIt), ofEvent.find(isIt)];
    const merge = (name: keyof Required) => mergeReferenceLaptimeOrConsumption(run?.[name], standard?.[name]);
    merged.set(id, {
      fuelRequired: merge('fuelRequired'),
      SoCRequired: merge('SoCRequired'),
      energyRequired: merge('energyRequired'),
    });
  }
  return merged;
}

/** A lap that names no layout is on the first one. */
export const consumptionOfLayout = (consumptions: LayoutConsumptions, trackLayoutID?: string | null) =>
  trackLayoutID ? consumptions.get(String(trackLayoutID)) : consumptions.values().next().value;

type Value = number | null;

interface LapData {
  source?: string | null;
  mFuelConsumptionThisLap?: Value;
  rSOCConsumptionThisLap?: Value;
  rEnergyConsumptionThisLap?: Value;
  mFuelLapEnd?: Value;
  rSOCLapEnd?: Value;
  rEnergyLapEnd?: Value;
}

interface ReadLap {
  lapType?: string | null;
  trackLayoutID?: string | null;
  fuelConsumptionThisLap?: Value;
  rSOCConsumptionThisLap?: Value;
  rEnergyConsumptionThisLap?: Value;
  data?: readonly (LapData | null)[] | null;
}

/** What a person has typed for a lap. */
export const manualDataOf = ({ data }: ReadLap): LapData | undefined =>
  data?.find((entry) => entry?.source === 'MANUAL') ?? undefined;

type Consumption = [consumption: number, usedPush: boolean];

/** Typed, measured, or what its type takes; a zero counts as missing. At last it is taken for a push lap. */
function consumption(
  typed: number | null | undefined,
  measured: number | null | undefined,
  lapType: string | null | undefined,
  required?: LapTypeValues,
): Consumption {
  const known = typed || measured || (lapType && required?.[lapType as EnumLapType]);
  return known ? [known, false] : [required?.PUSH || 0, !!required?.PUSH];
}

/** kg */
export const getLapFuelConsumption = (lap: ReadLap, manual?: LapData, layout?: Partial<Required>) =>
  consumption(manual?.mFuelConsumptionThisLap, lap.fuelConsumptionThisLap, lap.lapType, layout?.fuelRequired);

/** As a share of the battery. */
export const getLapSoCConsumption = (lap: ReadLap, manual?: LapData, layout?: Partial<Required>) =>
  consumption(manual?.rSOCConsumptionThisLap, lap.rSOCConsumptionThisLap, lap.lapType, layout?.SoCRequired);

export const getLapEnergyConsumption = (lap: ReadLap, manual?: LapData, layout?: Partial<Required>) =>
  consumption(manual?.rEnergyConsumptionThisLap, lap.rEnergyConsumptionThisLap, lap.lapType, layout?.energyRequired);

/** kg, a share of the battery, and energy as it is stored. Not-a-number stands for what nobody knows. */
interface Amounts {
  fuel: number;
  charge: number;
  energy: number;
}

/** What a lap leaves of what was there before it, and whether it was taken for a push lap. */
export function afterLap(before: Amounts, lap: ReadLap, layout?: Partial<Required>) {
  const manual = manualDataOf(lap);
  const [fuel, usePushLapFuel] = getLapFuelConsumption(lap, manual, layout);
  const [charge, usePushLapSoC] = getLapSoCConsumption(lap, manual, layout);
  const [energy, usePushLapEnergy] = getLapEnergyConsumption(lap, manual, layout);
  return {
    // May be negative: a wrong consumption shows by this.
    fuel: manual?.mFuelLapEnd ?? before.fuel - fuel,
    charge: Math.max(0, manual?.rSOCLapEnd ?? before.charge - charge),
    energy: Math.max(0, manual?.rEnergyLapEnd ?? before.energy - energy),
    usePushLapFuel,
    usePushLapSoC,
    usePushLapEnergy,
  };
}
