/*
 * Reads what the choice above the run sheets needs, in two steps of a download. `keepContestants`
 * runs for each session and returns the contestants whose runs are then read; `keepChoices` runs
 * once at the end and walks through the whole hierarchy. Both ask for seasons and events with the
 * same documents, and `Keeper` answers a query key it has kept from this machine.
 */
import { GetEventForContextMenuDocument } from '../../../api/generated/operations/GetEventForContextMenu.ts';
import { GetRaceSeriesListForContextMenuDocument } from '../../../api/generated/operations/GetRaceSeriesListForContextMenu.ts';
import { GetSeasonForContextMenuDocument } from '../../../api/generated/operations/GetSeasonForContextMenu.ts';
import { GetSeasonsFromRaceSeriesDocument } from '../../../api/generated/operations/GetSeasonsFromRaceSeries.ts';
import { GetVisibleContestantsForContestantHookDocument } from '../../../api/generated/operations/GetVisibleContestantsForContestantHook.ts';
import { readOf } from '../../../api/readForLater.ts';
import { getUserID } from '../../../frame/base/loginChecks.ts';
import { contestantOptions } from '../../../runs/selection/contestant-options.ts';
import type { Series } from '../downloadable.ts';
import type { Keep } from '../Keeper.ts';

/** The contestants that the choice above the run sheets offers at an event, with those that are hidden at first. */
export async function keepContestants(keep: Keep, seasonID: string, eventID: string) {
  const id = getUserID() ?? '';
  const visible = await keep('your contestants', readOf(GetVisibleContestantsForContestantHookDocument, { id }));
  const season = await keep('season', readOf(GetSeasonForContextMenuDocument, { seasonID }));
  const event = await keep('event', readOf(GetEventForContextMenuDocument, { eventID }));
  // A refused read arrives here as undefined, so the options are made from what remains.
  return contestantOptions({
    ofSeason: season?.season?.contestants,
    ofEvent: event?.event?.contestants,
    visibleIDs: visible?.person?.visibleContestantIDs,
    showsHidden: true,
  });
}

/** The choice of race series, season, event and session, whatever of it was downloaded. */
export async function keepChoices(keep: Keep, series: readonly Series[]) {
  await keep('race series', readOf(GetRaceSeriesListForContextMenuDocument, {}));
  // Goes through all series, not just those of the chosen sessions, and one read at a time.
  for (const { _id: raceSeriesID, seasons } of series) {
    await keep('seasons', readOf(GetSeasonsFromRaceSeriesDocument, { raceSeriesID }));
    for (const { _id: seasonID, events } of seasons) {
      await keep('season', readOf(GetSeasonForContextMenuDocument, { seasonID }));
      // Stops at the events: nothing is asked for by session here.
      for (const { _id: eventID } of events) await keep('event', readOf(GetEventForContextMenuDocument, { eventID }));
    }
  }
}
