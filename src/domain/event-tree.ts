/*
 * Turns race series with their seasons and events into nested entries of value, label and
 * children, or into one flat list of events. Both ways order the events of a season through the
 * same helper, and both skip null lists and null members.
 */
import { notNullish } from './guards.ts';

type List<T> = readonly (T | null)[] | null;
type Event = { _id?: string | null; name?: string | null; tEventStart?: string | null };
type Season<E extends Event> = { _id?: string | null; name?: string | null; events?: List<E> };
type RaceSeries<E extends Event> = { _id?: string | null; name?: string | null; seasons?: List<Season<E>> };

type EventTreeEntry = { value: string; label: string; children?: EventTreeEntry[] };

/**
 * Compares plain text without a locale; a missing value counts as the empty text and comes first.
 */
const compare = (a: string | null | undefined, b: string | null | undefined) =>
  (a ?? '') < (b ?? '') ? -1 : (a ?? '') > (b ?? '') ? 1 : 0;

/**
 * filter makes a new array, so sort leaves the caller's season as it was.
 */
const eventsOf = <E extends Event>(season: Season<E>) =>
  (season.events ?? []).filter(notNullish).sort((a, b) => compare(a.tEventStart, b.tEventStart)) as E[];

const entry = ({ _id, name }: Event, children: EventTreeEntry[]): EventTreeEntry => ({
  value: _id ?? '',
  label: name ?? '',
  ...(children.length > 0 && { children }),
});

/** Race series, their seasons by name and the events of these by start; what is empty is a leaf. */
export const eventTree = <E extends Event>(allSeries: List<RaceSeries<E>>): EventTreeEntry[] =>
  (allSeries ?? []).filter(notNullish).map((series) => {
    const seasons = (series.seasons ?? []).filter(notNullish);
    const children = seasons.map((season) =>
      entry(
        season,
        eventsOf(season).map((event) => entry(event, [])),
      ),
    );
    return entry(
      series,
      children.sort((a, b) => compare(a.label, b.label)),
    );
  });

/**
 * Seasons keep the order they are given in here, unlike in the tree; only the events within each
 * are sorted.
 */
export const flatEvents = <E extends Event>(allSeries: List<RaceSeries<E>>): E[] =>
  (allSeries ?? []).flatMap((series) => (series?.seasons ?? []).flatMap((season) => (season ? eventsOf(season) : [])));
