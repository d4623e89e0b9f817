/*
 * Flattens the tracks of a query into one list of rows, in which each track is followed at once by
 * its layouts. Layout rows carry the track's id as their parent, and lap lengths are written in
 * the unit of the person, or in kilometres if none is set.
 */
import type { EnumLengthUnit } from '../../api/generated/enumerations/EnumLengthUnit.ts';
import type { GetTracksPageInfoQuery } from '../../api/generated/types.ts';
import { suffixForLength } from '../../domain/display-units.ts';
import { notNullish } from '../../domain/guards.ts';
import { sortByName } from '../../domain/sorting.ts';
import { convertServerValueToDisplayString } from '../../domain/values.ts';

/** A track, or one of its layouts below it. */
export interface TrackListRow {
  _id: string;
  /** the track's, also for a layout */
  name: string;
  acronym?: string | null;
  location?: string | null;
  /** how many there are */
  layouts?: number;
  hasNoChildren?: boolean;
  /** the track's id, for a layout */
  parentGroupID?: string;
  layoutName?: string | null;
  sectors?: number | null;
  lapLength?: string;
}

/**
 * Going through Number drops closing zeros, so 7.50 becomes 7.5. An empty text is returned as it
 * is, because Number would make a length of 0 out of it.
 */
function lengthText(metres: number | null, unit: EnumLengthUnit): string {
  const typedUnit = { type: 'LENGTH', unit } as const;
  const text = convertServerValueToDisplayString({ value: metres, typedUnit, limitDecimals: 2 });
  return text && Number(text) + suffixForLength(unit);
}

export function trackRows({ person, tracks }: GetTracksPageInfoQuery): TrackListRow[] {
  const unit = person?.mileageUnit ?? 'KILOMETRES';
  // The filter makes a new array, so the sort, which works in place, leaves the data of the query
  // alone.
  return (tracks?.items ?? [])
    .filter(notNullish)
    .sort(sortByName)
    .flatMap(({ _id, name, acronym, timeZone, layoutIDs, layouts }) => [
      {
        _id,
        name: name ?? '',
        acronym,
        location: timeZone,
        layouts: layoutIDs?.length ?? 0,
        hasNoChildren: !layouts?.length,
      },
      ...(layouts ?? []).filter(notNullish).map((layout) => ({
        _id: layout._id,
        name: name ?? '',
        parentGroupID: _id,
        layoutName: layout.name,
        sectors: layout.NSectorsTiming,
        lapLength: lengthText(layout.lapLengthOfficial, unit),
      })),
    ]);
}
