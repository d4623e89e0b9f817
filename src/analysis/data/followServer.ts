/*
 * Turns what the server reports into changes of the page's runs, setups and simulation results.
 * Additions and removals have one subscription each from start to stop, while updates are followed
 * per record or per contestant and sessions, through followEach. After start, followLoaded has to
 * be called at each store change to fit those lists to the state, and followRecords also when
 * something is asked for. The reactions then receive the data.
 */
import { Overview_CarSetupUpdatedDocument } from '../../api/generated/operations/Overview_CarSetupUpdated.ts';
import { Overview_RunSheetAddedDocument } from '../../api/generated/operations/Overview_RunSheetAdded.ts';
import { Overview_RunSheetRemovedDocument } from '../../api/generated/operations/Overview_RunSheetRemoved.ts';
import { Overview_RunSheetUpdatedDocument } from '../../api/generated/operations/Overview_RunSheetUpdated.ts';
import { Overview_SimResultAddedDocument } from '../../api/generated/operations/Overview_SimResultAdded.ts';
import { Overview_SimResultRemovedDocument } from '../../api/generated/operations/Overview_SimResultRemoved.ts';
import { Overview_SimResultUpdatedDocument } from '../../api/generated/operations/Overview_SimResultUpdated.ts';
import { RunInfoInSessionsForDashboardDocument } from '../../api/generated/operations/RunInfoInSessionsForDashboard.ts';
import { SetupChangedInSessionsForDashboardDocument } from '../../api/generated/operations/SetupChangedInSessionsForDashboard.ts';
import { SetupInfoInSessionsForDashboardDocument } from '../../api/generated/operations/SetupInfoInSessionsForDashboard.ts';
import { subscriptionClient } from '../../api/subscriptions.ts';
import { followEach, groupSessionsByContestant } from './followEach.ts';
import type { OverviewPage, PageState } from './page.ts';
import { runReactions } from './run-reactions.ts';
import { setupReactions } from './setup-reactions.ts';
import { showTypedSetups } from './showTypedSetups.ts';
import { simReactions } from './sim-reactions.ts';

/** The setups of the main run and of the one that it is compared with, which arrive whole. */
function comparedSetups({ loadedRunSheets, primarySelection, secondarySelection, secondarySelectionOn }: PageState) {
  // The second run counts only while comparison is on. Runs that aren't loaded give undefined,
  // which is filtered out below, and two runs with the same setup give one id.
  const runs = [primarySelection, ...(secondarySelectionOn ? [secondarySelection] : [])];
  const ids = runs.map(({ runSheetID }) => loadedRunSheets[runSheetID ?? '']?.runSheet.setupID);
  return [...new Set(ids)].filter((id) => !!id) as string[];
}

const withID = (id: string) => ({ id });

/** Keeps what a page has loaded as it is on the server. */
export function followServer(page: OverviewPage, readLists: () => void) {
  const { asked, store } = page;
  const runs = runReactions(page, readLists);
  const setups = setupReactions(page);
  const sims = simReactions(page);

  const followRuns = followEach('runSheet', Overview_RunSheetUpdatedDocument, (data) =>
    runs.updated(data.runSheetUpdated),
  );
  const followRunInfo = followEach('runInfoScope', RunInfoInSessionsForDashboardDocument, (data) =>
    runs.info(data.runSheetInfoInSessionsUpdated),
  );
  const followSetupInfo = followEach('setupInfoScope', SetupInfoInSessionsForDashboardDocument, (data) =>
    runs.setupInfo(data.carSetupInfoInSessionsUpdated),
  );
  // The compared setups are read from the store when a change arrives, not when the subscription
  // begins, as the selection may have moved since.
  const followSetupChanges = followEach('setupChangedScope', SetupChangedInSessionsForDashboardDocument, (data) =>
    setups.changed(data.carSetupChangedInSessions, comparedSetups(store.getState())),
  );
  const followSetups = followEach('carSetup', Overview_CarSetupUpdatedDocument, (data) =>
    setups.updated(data.carSetupUpdated),
  );
  const followSims = followEach('simResult', Overview_SimResultUpdatedDocument, (data) =>
    sims.updated(data.simResultUpdated),
  );

  let ends: { unsubscribe: () => void }[] = [];

  /** They are followed before they are asked for, so that no change falls in between. */
  function followRecords() {
    const { loadedRunSheets, ownSimResults } = store.getState();
    // Loaded r1 and r2 with r2 and r3 asked for give r1, r2 and r3. Without the asked ones, a call
    // caused by another run's arrival would end the subscriptions of runs still on their way.
    followRuns([...new Set([...Object.keys(loadedRunSheets), ...asked.runs])].map(withID));
    followSims([...new Set([...Object.keys(ownSimResults), ...asked.sims])].map(withID));
  }

  function followLoaded(state: PageState, before?: PageState) {
    // Without an earlier state each list that exists counts as changed, which is how start sets up
    // everything at once.
    const isSame = (name: keyof PageState) => state[name] === before?.[name];
    const { availableRunsForTree, loadedRunSheets } = state;
    if (!isSame('availableRunsForTree')) {
      // Taken from the available runs, loaded or not, whereas setup changes further down are
      // followed only for sessions of loaded runs.
      const scopes = groupSessionsByContestant(availableRunsForTree);
      followRunInfo(scopes);
      followSetupInfo(scopes);
    }
    if (!isSame('ownSimResults') || !isSame('loadedRunSheets')) followRecords();
    // Needs no check for changes: the result hangs on both selections, the comparison switch and
    // the loaded runs, and followEach returns early when the keys are the same.
    followSetups(comparedSetups(state).map(withID));
    if (!isSame('loadedRunSheets'))
      followSetupChanges(groupSessionsByContestant(Object.values(loadedRunSheets).map(({ runSheet }) => runSheet)));
  }

  return {
    followLoaded,
    followRecords,
    // Call stop before starting again, because the list of ends is replaced here and the former
    // subscriptions could no longer be ended.
    start() {
      ends = [
        subscriptionClient
          .subscription(Overview_RunSheetAddedDocument)
          .subscribe(({ data }) => data && void runs.added(data.runSheetAdded)),
        subscriptionClient
          .subscription(Overview_RunSheetRemovedDocument)
          .subscribe(({ data }) => data && runs.removed(data.runSheetRemoved)),
        subscriptionClient
          .subscription(Overview_SimResultAddedDocument)
          .subscribe(({ data }) => data && sims.added(data.simResultAdded)),
        subscriptionClient
          .subscription(Overview_SimResultRemovedDocument)
          .subscribe(({ data }) => data && sims.removed(data.simResultRemoved)),
        { unsubscribe: showTypedSetups(page, (_id) => setups.changed({ _id, updatedAt: null }, [])) },
      ];
      followLoaded(store.getState());
    },
    stop() {
      for (const { unsubscribe } of ends) unsubscribe();
      // An empty list ends each subscription and leaves followEach with no keys, so the next start
      // subscribes to everything afresh.
      for (const follow of [followRuns, followSetups, followSims]) follow([]);
      for (const follow of [followRunInfo, followSetupInfo, followSetupChanges]) follow([]);
    },
  };
}
