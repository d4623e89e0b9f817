/*
 * Loads a season and hands out its events as a list without gaps, sorted by start. The query waits
 * until there is a season ID.
 */
import { useGetSeasonInfoQuery } from '../../api/generated/operations/GetSeasonInfo.ts';
import type { EventInSeasonVars, GetSeasonInfoQuery } from '../../api/generated/types.ts';
import { notNullish } from '../../domain/guards.ts';

export type EventRow = EventInSeasonVars;

/**
 * Compares the dates as text, which suits ISO dates in one format; an event without a start comes
 * first.
 */
const byStart = (a: EventRow, b: EventRow) => (a.tEventStart ?? '').localeCompare(b.tEventStart ?? '');

/**
 * filter makes a new array, so the sort leaves the loaded season's own list in its order.
 */
const withEvents = ({ season }: GetSeasonInfoQuery) => ({
  season,
  events: (season?.events ?? []).filter(notNullish).sort(byStart),
});

/** A season and its events, the earliest first. */
export const useSeasonEvents = (id: string) => useGetSeasonInfoQuery({ id }, { enabled: !!id, select: withEvents });
