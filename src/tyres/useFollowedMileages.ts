import { debounce } from 'es-toolkit';
import { RunDrivenInSessionsDocument } from '../api/generated/operations/RunDrivenInSessions.ts';
import { RunSheetInSessionsRemovedForRunPlannerDocument } from '../api/generated/operations/RunSheetInSessionsRemovedForRunPlanner.ts';
import { queryClient } from '../api/queryClient.ts';
import { useSubscription } from '../api/subscriptions.ts';
import { present } from '../domain/guards.ts';

/** Milliseconds: laps of several runs arrive in bursts. */
const BURST = 500;

const readMileages = debounce(() => {
  for (const name of ['GetDataForTyresForEventTyreTable', 'GetTyreMileageGraph'])
    void queryClient.invalidateQueries({ queryKey: [name] });
}, BURST);

/** While its car drives in these sessions, the tyres on the screen grow older with each lap. */
export function useFollowedMileages(
  contestantID: string | null | undefined,
  sessionIDs: readonly (string | null | undefined)[] | null | undefined,
) {
  const variables = { contestantID: contestantID ?? '', sessionIDs: present(sessionIDs) };
  const one = { variables, pause: !contestantID || !variables.sessionIDs.length };
  useSubscription(
    { query: RunDrivenInSessionsDocument, ...one },
    (before: Readonly<Record<string, string>> = {}, { runSheetInSessionsUpdated: run }) => {
      const driven = JSON.stringify(run);
      // Most of what is written into a run sheet moves no tyre.
      if (!run || before[run._id] === driven) return before;
      readMileages();
      return { ...before, [run._id]: driven };
    },
  );
  useSubscription({ query: RunSheetInSessionsRemovedForRunPlannerDocument, ...one }, () => {
    readMileages();
    return undefined;
  });
}
