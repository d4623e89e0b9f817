/*
 * Brings the data a page holds up to date in two requests. The first sends the ids of its events,
 * runs and simulation results and gets their timestamps back; what the answer lacks is dropped.
 * The second asks only for what has a later timestamp, and for the runs of the sessions in use.
 * The store can change during each wait, so the state is read again after each request and updates
 * are functions of the current state.
 */
import { fetcher } from '../../api/fetcher.ts';
import { CheckDataUpdatedAtForOverviewPageDocument } from '../../api/generated/operations/CheckDataUpdatedAtForOverviewPage.ts';
import { GetUpdatedDataForInitializationForOverviewPageDocument } from '../../api/generated/operations/GetUpdatedDataForInitializationForOverviewPage.ts';
import { present } from '../../domain/guards.ts';
import { putAvailableRuns } from './available-runs.ts';
import { loadChassisSpecsByStamp } from './chassis-specs.ts';
import { followChassisSpecs } from './followChassisSpecs.ts';
import { isLater } from './isLater.ts';
import type { AvailableRun, OverviewInitStep } from './overview-data.ts';
import type { OverviewPage } from './page.ts';
import { readSimResult } from './reads.ts';
import { renamed } from './renamed.ts';
import { forgetRuns, removeSims, without } from './runs.ts';
import { takeInRuns } from './takeInRuns.ts';
import { withChanges } from './withChanges.ts';

/**
 * Drops repeats, nulls and empty strings, so that ['a', null, 'a', ''] becomes ['a'] and the
 * length can serve as a page size.
 */
const ids = (list: readonly (string | null | undefined)[]) => [...new Set(list)].filter((id) => !!id) as string[];
const byId = <T extends { _id: string }>(list: readonly T[]) => new Map(list.map((one) => [one._id, one]));

/**
 * Asks the server what has changed in all that the page holds, and takes only that. Whatever comes over the socket or is
 * chosen meanwhile is newer than its answers and stays.
 */
export async function checkWithServer(page: OverviewPage, tell: (step: OverviewInitStep) => void) {
  const { store, update, gone } = page;
  gone.clear();
  const held = store.getState();
  const selections = [held.primarySelection, held.secondarySelection];
  const eventIDs = ids([...held.selectedEvents.map(({ value }) => value), ...selections.map(({ eventID }) => eventID)]);
  const runSheetIDs = ids([
    ...held.selectedRuns.map(({ value }) => value),
    ...Object.keys(held.loadedRunSheets),
    ...selections.map(({ runSheetID }) => runSheetID),
  ]);
  const simResultIDs = ids([
    ...Object.values(held.loadedRunSheets).flatMap((run) => Object.values(run.simResults).map((one) => one?._id)),
    ...Object.keys(held.ownSimResults),
    ...Object.values(held.selectedSimulations).flat(),
  ]);
  // With nothing held, neither request is sent and no step is told.
  if (eventIDs.length + runSheetIDs.length + simResultIDs.length === 0) return;

  tell('checkServerChanges');
  // Each page is as large as its list of ids. An id cut off by a smaller page would look deleted
  // below.
  const answer = await fetcher(CheckDataUpdatedAtForOverviewPageDocument, {
    eventIDs,
    runSheetIDs,
    runSheetPageSize: runSheetIDs.length,
    simResultIDs,
    simResultPageSize: simResultIDs.length,
  })();
  const sessions = present(answer.sessions?.items);
  const runSheets = byId(present(answer.runSheets?.items));
  const simResults = byId(present(answer.simResults?.items));
  // Runs that are still being loaded wait for theirs.
  void loadChassisSpecsByStamp([...runSheets.values()].map(({ setup }) => setup?.chassisSpec)).catch(() => {});

  // An event counts as empty if no session in the answer names it: with e1 and e2 asked and
  // sessions of e1 alone, e2 is empty.
  const eventsWithSessions = new Set(sessions.map(({ eventID }) => eventID));
  const emptyEvents = new Set(eventIDs.filter((id) => !eventsWithSessions.has(id)));
  const lostSims = new Set(simResultIDs.filter((id) => !simResults.has(id)));
  for (const id of lostSims) gone.add(id);
  update((state) => ({
    // One that somebody has just ticked stays, even if it has no session yet.
    ...(held.dataInitializing && {
      selectedEvents: without(state.selectedEvents, ({ value }) => emptyEvents.has(value)),
    }),
    ...removeSims(state, lostSims),
  }));
  forgetRuns(
    page,
    runSheetIDs.filter((id) => !runSheets.has(id)),
  );

  // The update above, and anything that came in during the request, may have changed the state
  // since `held`.
  const { loadedRunSheets, ownSimResults, selectedEvents } = store.getState();
  const outdated = Object.values(loadedRunSheets)
    .map(({ runSheet }) => runSheet)
    .filter(({ _id, setup, updatedAt }) => {
      const now = runSheets.get(_id);
      // A setup can have a later time than the one held while its run's time has not moved, so
      // both are compared.
      return isLater(now?.updatedAt, updatedAt) || isLater(now?.setup?.updatedAt, setup?.updatedAt);
    })
    .map(({ _id }) => _id);
  const outdatedSims = Object.values(ownSimResults)
    .filter((sim) => isLater(simResults.get(sim._id)?.updatedAt, sim.updatedAt))
    .map(({ _id }) => _id);

  const selected = new Set(selectedEvents.map(({ value }) => value));
  const ofSelections = ids(selections.map(({ sessionID }) => sessionID));
  // A session is kept if its event is still selected or one of the two selections named it at the
  // start.
  const sessionIDs = sessions
    .filter(({ _id, eventID }) => selected.has(eventID ?? '') || ofSelections.includes(_id))
    .map(({ _id }) => _id);
  const available = store.getState().availableRunsForTree;
  tell('loadUpdatedData');
  const updated = await fetcher(GetUpdatedDataForInitializationForOverviewPageDocument, {
    sessionIDs,
    runSheetIDs: outdated,
    runSheetPageSize: outdated.length,
    simResultIDs: outdatedSims,
    simResultPageSize: outdatedSims.length,
  })();
  const listed: AvailableRun[] = present(updated.allowedRunSheetsForSelectedSessions?.items);
  // One that was chosen since is being listed by itself.
  putAvailableRuns(page, listed, { eventIDs: eventIDs.filter((id) => selected.has(id)), before: available });

  // A run dropped during the second request must not come back with its answer.
  const { loadedRunSheets: stillHeld } = store.getState();
  const newRuns = present(updated.updatedRunSheets?.items).filter(({ _id }) => stillHeld[_id]);
  takeInRuns(page, newRuns, loadedRunSheets);
  // One failed read becomes null instead of ending the whole check; the result held for it stays
  // as it is.
  const sims = await Promise.all(outdatedSims.map((id) => readSimResult(id).catch(() => null)));
  const newSims = byId(present(sims));
  update((state) => ({
    ...renamed(
      state,
      sessions.map((session) => ({ session })),
    ),
    ownSimResults: withChanges(state.ownSimResults, (sim, id) => {
      // Compared with the result held now, not the one held at the time of asking, so a newer one
      // from meanwhile stays. The held colours are carried over to the new object.
      const newest = newSims.get(id);
      const { color, manualColor } = sim;
      return newest && isLater(newest.updatedAt, sim.updatedAt) ? { ...newest, color, manualColor } : sim;
    }),
  }));

  tell('loadChassisSpecs');
  const stamps = [...runSheets.values(), ...newRuns];
  await followChassisSpecs(
    page,
    stamps.map(({ _id, setup }) => ({ runSheetID: _id, stamp: setup?.chassisSpec })),
  );
}
