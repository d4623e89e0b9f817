/*
 * Describes how the choices of a place depend on each other, and finds what can be chosen at each
 * step. `placeChain` names the fields with their empty values and the fields below each, and
 * `placeOptions` walks down the loaded race series by the ids chosen so far.
 */
import type { ChoiceChain } from '../../domain/choice-chain.ts';
import { present } from '../../domain/guards.ts';
import { sortByEventStartTime } from '../../domain/sorting.ts';
import type { IssueValues } from '../issue.ts';
import type { RaceSeries } from './useIssueChoices.ts';

type Place = Pick<
  IssueValues,
  'raceSeriesID' | 'seasonID' | 'eventID' | 'sessionID' | 'contestantIDs' | 'runSheetID' | 'partID' | 'carSetupID'
>;

/** Each choice offers the next one. The setup is that of the run, which no field shows. */
export const placeChain: ChoiceChain<Place> = {
  nothing: {
    raceSeriesID: null,
    seasonID: null,
    eventID: null,
    sessionID: null,
    contestantIDs: null,
    runSheetID: null,
    partID: null,
    carSetupID: null,
  },
  below: {
    raceSeriesID: ['seasonID'],
    seasonID: ['eventID'],
    eventID: ['sessionID'],
    sessionID: ['contestantIDs'],
    contestantIDs: ['runSheetID'],
    runSheetID: ['partID', 'carSetupID'],
  },
};

/**
 * Callers go on with `?.`, because the result may be undefined or null: without an id, a null
 * entry counts as a match.
 */
const withID = <T extends { _id: string }>(list: readonly (T | null)[] | null | undefined, id?: string | null) =>
  list?.find((entry) => entry?._id === id);

/** What the selects offer for the choices so far. */
export function placeOptions(all: readonly RaceSeries[], { raceSeriesID, seasonID, eventID }: Place) {
  const seasons = present(withID(all, raceSeriesID)?.seasons);
  // Searched only within the chosen series, so a season id from another series finds nothing, and
  // events, sessions and contestants stay empty.
  const season = withID(seasons, seasonID);
  const events = present(season?.events).sort(sortByEventStartTime('asc'));
  const sessions = present(withID(events, eventID)?.sessions);
  return { seasons, events, sessions, contestants: present(season?.contestants) };
}
