/*
 * Translates a race series between the API's shape and the edit form's. toFormValues fills gaps so
 * that the form has an entry for every lap type, switchedOn completes one that gets enabled, and
 * toRecord trims the texts and turns disabled lap types into null. A disabled type's texts
 * therefore survive in the form, but not a save.
 */
import { EnumLapType } from '../../api/generated/enumerations/EnumLapType.ts';
import type { GetSeriesInfoForEditPageQuery, UpdateByIdRaceSeriesInput } from '../../api/generated/types.ts';
import { defaultLapTypeIconMap, orderLapTypes } from '../../runs/lap-types/lap-type-config.ts';

interface LapTypeValues {
  enabled: boolean;
  name: string;
  displayString: string;
  lapTypeColor: string | null;
}

export interface RaceSeriesFormValues {
  name: string;
  shortName: string;
  groupName: string;
  sortingIndex: number | null;
  /**
   * Order is kept apart from the settings below, as a record keyed by lap type is not meant to
   * carry it.
   */
  lapTypeOrder: EnumLapType[];
  lapTypes: Record<EnumLapType, LapTypeValues>;
}

const lapTypes = Object.values(EnumLapType);

/**
 * The cast is needed because Object.fromEntries types its keys as plain strings. It holds since
 * lapTypes has every value of the enum.
 */
const forEachLapType = <Value>(entryOf: (lapType: EnumLapType) => Value) =>
  Object.fromEntries(lapTypes.map((lapType) => [lapType, entryOf(lapType)])) as Record<EnumLapType, Value>;

type RaceSeries = NonNullable<GetSeriesInfoForEditPageQuery['raceSeries']>;

export function toFormValues(series: RaceSeries): RaceSeriesFormValues {
  const { name, shortName, groupName, sortingIndex, lapTypeConfig, lapTypeOrder } = series;
  return {
    name: name ?? '',
    shortName: shortName ?? '',
    groupName: groupName ?? '',
    sortingIndex,
    lapTypeOrder: orderLapTypes(lapTypes, lapTypeOrder),
    lapTypes: forEachLapType((lapType) => {
      // Enabled is not stored but derived: both texts must be more than blanks. A name of 'Out'
      // with a display string of ' ' loads as disabled, with both texts kept.
      const entry = lapTypeConfig?.[lapType];
      return {
        enabled: !!entry?.name?.trim() && !!entry.displayString?.trim(),
        name: entry?.name ?? '',
        displayString: entry?.displayString ?? '',
        lapTypeColor: entry?.lapTypeColor ?? null,
      };
    }),
  };
}

/** An emptied text goes as null: left out, the old one would stay. */
export const toRecord = (values: RaceSeriesFormValues): UpdateByIdRaceSeriesInput => ({
  name: values.name.trim(),
  shortName: values.shortName.trim() || null,
  groupName: values.groupName.trim() || null,
  sortingIndex: values.sortingIndex,
  lapTypeConfig: forEachLapType((lapType) => {
    const { enabled, name, displayString, lapTypeColor } = values.lapTypes[lapType];
    return enabled ? { name: name.trim(), displayString: displayString.trim(), lapTypeColor } : null;
  }),
  lapTypeOrder: values.lapTypeOrder,
});

/** Switched on, a lap type has what its badge needs; what was typed before stays. */
export function switchedOn(lapType: EnumLapType, { name, displayString, lapTypeColor }: LapTypeValues): LapTypeValues {
  // Blank texts and a null colour take the standard; other texts are kept untrimmed, as toRecord
  // trims them.
  const standard = defaultLapTypeIconMap[lapType];
  return {
    enabled: true,
    name: name.trim() ? name : standard.name,
    displayString: displayString.trim() ? displayString : standard.displayString,
    lapTypeColor: lapTypeColor ?? standard.lapTypeColor,
  };
}
