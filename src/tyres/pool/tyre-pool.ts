import type {
  GetContestantTyresAtEventsQuery,
  GetDataForTyrePoolTableQuery,
  GetSeasonInfoQuery,
} from '../../api/generated/types.ts';
import { notNullish } from '../../domain/guards.ts';
import { sortByIsInEventAndName } from '../../domain/sorting.ts';
import { looseTyresOf } from '../fields/looseTyresOf.ts';

interface CalendarSession {
  _id: string;
  shortName: string;
}

export interface CalendarEvent {
  _id: string;
  name: string;
  sessions: CalendarSession[];
}

/** The season's events that have sessions, in the season's order. */
export const calendarOf = (answer?: GetSeasonInfoQuery): CalendarEvent[] =>
  (answer?.season?.events ?? []).filter(notNullish).flatMap(({ _id, name, sessions }) => {
    const own = (sessions ?? []).filter(notNullish);
    if (!own.length) return [];
    return [{ _id, name: name ?? '', sessions: own.map((one) => ({ _id: one._id, shortName: one.shortName ?? '' })) }];
  });

/** The tyres and sets of a contestant for the season. Those in no set come with the ones of the chosen event first. */
export function poolOf(answer: GetDataForTyrePoolTableQuery | undefined, tyresAtEvent: readonly { _id: string }[]) {
  const tyres = (answer?.contestant?.tyres ?? []).filter(notNullish);
  const tyreSets = (answer?.contestant?.tyreSets ?? []).filter(notNullish);
  const atEvent = new Set(tyresAtEvent.map(({ _id }) => _id));
  const looseTyres = looseTyresOf(tyres, tyreSets)
    .map((tyre) => ({ tyre, name: tyre.name, isInEvent: atEvent.has(tyre._id) }))
    .sort(sortByIsInEventAndName)
    .map(({ tyre }) => tyre);
  return { tyres, tyreSets, looseTyres };
}

const none: readonly string[] = [];

/** At which events the contestant has a tyre or a set, by its id. */
export function assignmentsOf(answer: GetContestantTyresAtEventsQuery | undefined, contestantID?: string | null) {
  const events = new Map<string, string[]>();
  for (const event of answer?.events?.items ?? []) {
    const entry = event?.contestants?.find((one) => one?._id === contestantID);
    for (const id of [...(entry?.tyreIDs ?? []), ...(entry?.tyreSetIDs ?? [])])
      if (event && id) events.set(id, [...(events.get(id) ?? []), event._id]);
  }
  return (id: string): readonly string[] => events.get(id) ?? none;
}
