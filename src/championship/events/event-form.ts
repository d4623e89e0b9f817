import { EnumLapType } from '../../api/generated/enumerations/EnumLapType.ts';
import type {
  AllRunEnergyVars,
  GetEventQuery,
  tyreDefaultFragment,
  UpdateByIdEventInput,
} from '../../api/generated/types.ts';
import { notNullish } from '../../domain/guards.ts';
import type { Versions } from '../../domain/mergeRecord.ts';
import { emptyAsNull } from '../../records/write.ts';
import { payloadOf, payloadText } from '../sessions/payload.ts';

export type LoadedEvent = NonNullable<GetEventQuery['event']>;

const corners = ['FL', 'FR', 'RL', 'RR', 'WetFL', 'WetFR', 'WetRL', 'WetRR'] as const;
type TyreDefaults = Record<`tyreDefaults${(typeof corners)[number]}`, tyreDefaultFragment>;

const energies = ['fuelRequired', 'SoCRequired', 'energyRequired'] as const;
/** s */
type LapTimes = Record<EnumLapType, number | null>;

/** What a car needs on one layout, and how fast it laps there, by lap type. */
type LayoutReferences = Record<(typeof energies)[number], AllRunEnergyVars> & { laptimes: LapTimes };

/** Layouts by their key: an id of digits alone would read as a place in a list. */
type LayoutKey = `layout_${string}`;
export const layoutKey = (layoutID: string): LayoutKey => `layout_${layoutID}`;

export type EventFormValues = TyreDefaults & {
  name: string | null;
  eventType: string | null;
  NEventSeason: number | null;
  tEventStart: string | null;
  tEventEnd: string | null;
  participantIDs: string[];
  /** JSON text, empty without a payload. */
  customSimulationPayload: string;
  trackLayoutIDs: string[];
  /** s */
  tLapAverage: number | null;
  DFuel: number | null;
  /** Kept while the form is open, also for layouts that are taken out and put back. */
  references: Record<LayoutKey, LayoutReferences>;
};

const ofEachLapType = Object.fromEntries(Object.values(EnumLapType).map((lapType) => [lapType, null])) as LapTimes;
const noTyreDefaults: tyreDefaultFragment = { pTyreMin: null, pTyreTarget: null, pTyreStartRun: null };

function referencesOf({ consumptions, referenceLaptimes }: LoadedEvent, layoutID: string): LayoutReferences {
  const ofLayout = (entry: { trackLayoutID: string | null } | null) => entry?.trackLayoutID === layoutID;
  const consumption = consumptions?.find(ofLayout);
  const laptimes = referenceLaptimes?.find(ofLayout);
  const energy = (name: (typeof energies)[number]) =>
    ({ ...ofEachLapType, ...consumption?.[name] }) as AllRunEnergyVars;
  return {
    fuelRequired: energy('fuelRequired'),
    SoCRequired: energy('SoCRequired'),
    energyRequired: energy('energyRequired'),
    laptimes: Object.fromEntries(
      Object.values(EnumLapType).map((lapType) => [lapType, laptimes?.[lapType] ?? null]),
    ) as LapTimes,
  };
}

export function toFormValues(event: LoadedEvent): EventFormValues {
  const layoutIDs = (event.trackLayoutIDs ?? []).filter(notNullish);
  const tyreDefaults = Object.fromEntries(
    corners.map((corner) => [`tyreDefaults${corner}`, { ...noTyreDefaults, ...event[`tyreDefaults${corner}`] }]),
  ) as TyreDefaults;
  return {
    ...tyreDefaults,
    name: event.name,
    eventType: event.eventType ?? '',
    NEventSeason: event.NEventSeason,
    tEventStart: event.tEventStart,
    tEventEnd: event.tEventEnd,
    participantIDs: (event.participantIDs ?? []).filter(notNullish),
    customSimulationPayload: payloadText(event.customSimulationPayload),
    trackLayoutIDs: layoutIDs,
    tLapAverage: event.tLapAverage,
    DFuel: event.DFuel,
    references: Object.fromEntries(layoutIDs.map((id) => [layoutKey(id), referencesOf(event, id)])),
  };
}

/**
 * Somebody has taken a layout out of the event while this person was writing what a car needs there. Whoever saves that all
 * the same means the layout, too.
 */
export function withEditedLayouts(merged: EventFormValues, { opened, stored, edited }: Versions<EventFormValues>) {
  const wasGivenUp = (id: string) => opened.trackLayoutIDs.includes(id) && !edited.trackLayoutIDs.includes(id);
  const missing = (Object.keys(opened.references) as LayoutKey[])
    .filter((key) => !stored.references[key] && merged.references[key])
    .map((key) => key.slice(layoutKey('').length))
    .filter((id) => !merged.trackLayoutIDs.includes(id) && !wasGivenUp(id));
  return missing.length ? { ...merged, trackLayoutIDs: [...merged.trackLayoutIDs, ...missing] } : merged;
}

/** Every chosen layout keeps what is known of it, whatever track it belongs to. */
export function toRecord(values: EventFormValues, trackID?: string): UpdateByIdEventInput {
  const { references, customSimulationPayload, ...fields } = values;
  const layouts = values.trackLayoutIDs.map((trackLayoutID) => ({
    trackLayoutID,
    ...references[layoutKey(trackLayoutID)],
  }));
  return {
    ...emptyAsNull(fields),
    trackID,
    customSimulationPayload: payloadOf(customSimulationPayload),
    consumptions: layouts.map(({ laptimes, ...consumption }) => consumption),
    referenceLaptimes: layouts.map(({ trackLayoutID, laptimes }) => ({ trackLayoutID, ...laptimes })),
  };
}
