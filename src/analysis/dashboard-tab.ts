import { z } from 'zod';
import { useProtocolDashboardContext } from './data/contexts.tsx';
import type { OverviewData } from './data/overview-data.ts';

/** Of which selection of the dashboard a tab shows the run */
export type SelectionScope = 'primary' | 'secondary';

/** What the tabs of a run have in common. An emptied choice is the empty text. */
export const dashboardTabSchema = z.looseObject({
  scope: z.enum(['primary', 'secondary']).optional().catch(undefined),
  hideHeader: z.boolean().nullish(),
});

const selectionOf = (data: OverviewData, scope: SelectionScope) =>
  scope === 'secondary' ? data.secondarySelection : data.primarySelection;

/** The run that a tab shows, and what it is compared with. */
export function useScopedRun(scope: SelectionScope) {
  const isCompared = useProtocolDashboardContext((data) => data.secondarySelectionOn);
  const other = scope === 'secondary' ? 'primary' : 'secondary';
  return {
    selectionScope: scope,
    runSheetID: useProtocolDashboardContext((data) => selectionOf(data, scope).runSheetID),
    sessionID: useProtocolDashboardContext((data) => selectionOf(data, scope).sessionID),
    contestantID: useProtocolDashboardContext((data) => selectionOf(data, scope).contestantID),
    isCompared,
    /** That of the other side, while both are shown */
    compareRunSheetID: useProtocolDashboardContext((data) => (isCompared ? selectionOf(data, other).runSheetID : null)),
    deltaViewOn: useProtocolDashboardContext((data) => isCompared && data.deltaViewOn),
  };
}
