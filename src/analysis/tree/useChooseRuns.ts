/*
 * Gives a function that replaces the selected runs of the current page, cut to its limit, with a
 * notification if some were left out. Simulation pages count the runs already selected towards
 * that limit, others only the new ones.
 */
import { showErrorNotification } from '../../frame/base/notifications.tsx';
import type { SelectedEntry } from '../../ui/form/treeViewSelection.ts';
import { useFlexLayoutContext } from '../../workspace/FlexLayoutContext.ts';
import { useOverviewStoreByIntention } from '../useOverviewDataByIntention.ts';
import { limitSelection } from './limitSelection.ts';
import { runSelectionLimit } from './run-tree-settings.ts';

/** Ticks these runs and no others, as far as they may be loaded at once. */
export function useChooseRuns() {
  const intendedFor = useFlexLayoutContext((layout) => layout.intendedFor);
  const store = useOverviewStoreByIntention(intendedFor);
  return (next: readonly SelectedEntry[]) => {
    // Read at the moment of the choice, so the limit is measured against the current selection and
    // not that of the last render.
    const { selectedRuns, setSelectedRuns } = store.getState();
    const limit = runSelectionLimit(intendedFor);
    const { runs, isCut } = limitSelection(next, selectedRuns, limit, intendedFor === 'SIMULATION');
    if (isCut)
      showErrorNotification(
        `A maximum of ${limit} items can be selected. The first ${limit} items from your selection have been taken.`,
      );
    setSelectedRuns(runs);
  };
}
