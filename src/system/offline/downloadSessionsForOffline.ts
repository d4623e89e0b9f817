/*
 * Runs one whole download as a chain of reads through `keep`. What the person's styles ask for and
 * the shared chassis reader come first, because each session needs them; then each session gets
 * the contestants and tyres of its event. A refused read leaves a gap and the chain goes on, while
 * any other failure ends it.
 */
import { GetActiveTimingServiceConfigsDocument } from '../../api/generated/operations/GetActiveTimingServiceConfigs.ts';
import { queryClient } from '../../api/queryClient.ts';
import { readOf } from '../../api/readForLater.ts';
import { readLapTypeConfig } from '../../runs/lap-types/useLapTypeConfig.ts';
import { placeOf, type Series } from './downloadable.ts';
import { type Keep, within } from './Keeper.ts';
import { openChassis } from './reads/keepChassis.ts';
import { keepChoices, keepContestants } from './reads/keepChoices.ts';
import { keepEvent } from './reads/keepEvent.ts';
import { keepPerson } from './reads/keepPerson.ts';
import { keepSession } from './reads/keepSession.ts';

/** In sessions; a part of one counts as such. */
export interface Progress {
  max: number;
  /**
   * Can be a fraction: halfway through the runs of the second session it is 1 + 0.5 = 1.5.
   */
  current: number;
}

/** Reads all that the run sheets of these sessions show, and the choice that leads to them. */
export async function downloadSessionsForOffline(
  series: readonly Series[],
  sessionIDs: readonly string[],
  setStatus: (progress: Progress) => void,
  keep: Keep,
) {
  const max = sessionIDs.length;
  const setCurrent = (current: number) => setStatus({ max, current });
  setCurrent(0);
  const kpis = await keepPerson(keep);
  // Opened once, so that all sessions share what it remembers.
  const chassisOf = openChassis(keep);
  await keep('timing service', readOf(GetActiveTimingServiceConfigsDocument));
  for (const [place, id] of sessionIDs.entries()) {
    const at = placeOf(series, id);
    // An id that isn't in the series is passed over, but still counts in `place`.
    if (!at) continue;
    // Names nest from the outside in: event, then session, then run, then the part that is
    // missing.
    const keepHere = within(at.event.name, keep);
    await keep('lap types', readLapTypeConfig(queryClient, { raceSeriesID: at.series._id }));
    const contestants = await keepContestants(keepHere, at.season._id, at.event._id);
    const tyres = await keepEvent(keepHere, at.event._id);
    const onProgress = (share: number) => setCurrent(place + share);
    await keepSession(within(at.session.name, keepHere), id, { contestants, tyres, kpis, chassisOf, onProgress });
    setCurrent(place + 1);
  }
  await keepChoices(keep, series);
}
