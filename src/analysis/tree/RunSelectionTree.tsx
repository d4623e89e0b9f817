import type { RunTreeEntry } from '../../runs/run-tree.ts';
import { TreeView } from '../../ui/form/TreeView.tsx';
import { leavesOf } from '../../ui/form/treeSelection.ts';
import type { SelectedEntry, TreeViewItemData } from '../../ui/form/treeViewSelection.ts';
import { useFlexLayoutContext } from '../../workspace/FlexLayoutContext.ts';
import { limitSelection } from './limitSelection.ts';
import { runSelectionLimit } from './run-tree-settings.ts';
import { showSelectionLimit } from './showSelectionLimit.ts';
import { Swatch } from './TraceColor.tsx';
import { useTreeOverview } from './useTreeOverview.ts';

/** Up to here all runs are in sight at once. */
const FEW = 40;

function groupsOf(entries: readonly RunTreeEntry[]): string[] {
  return entries.flatMap(({ value, children }) => (children ? [value, ...groupsOf(children)] : []));
}

const runColor = ({ value, children }: TreeViewItemData) => !children && <RunColor runSheetID={value} />;

/** Tells which trace of the plots is this run's. */
function RunColor({ runSheetID }: { runSheetID: string }) {
  const color = useTreeOverview((data) => data.loadedRunSheets[runSheetID]?.color);
  return (
    color && (
      <span className="ml-auto pl-2">
        <Swatch color={color} />
      </span>
    )
  );
}

/** The runs that the page's plots and tables show */
export function RunSelectionTree({ tree }: { tree: readonly RunTreeEntry[] }) {
  const intendedFor = useFlexLayoutContext((layout) => layout.intendedFor);
  const selectedRuns = useTreeOverview((data) => data.selectedRuns);
  const setSelectedRuns = useTreeOverview((data) => data.setSelectedRuns);
  const hasEvents = useTreeOverview((data) => data.selectedEvents.length > 0);
  const limit = runSelectionLimit(intendedFor);

  const isFew = tree.flatMap((entry) => leavesOf(entry)).length <= FEW;
  const openNodes = isFew ? groupsOf(tree) : [];

  const select = (next: SelectedEntry[]) => {
    const { runs, isCut } = limitSelection(next, selectedRuns, limit, intendedFor === 'SIMULATION');
    if (isCut) showSelectionLimit(limit);
    setSelectedRuns(runs);
  };

  return (
    <TreeView
      data={tree}
      value={selectedRuns}
      onChange={select}
      isAlwaysOpen
      overflowSelection
      endOf={runColor}
      initiallyOpenNodes={openNodes}
      label="Runs"
      testid="run"
      emptyMessage={hasEvents ? 'No Data from selection available.' : 'Please select Events first.'}
    />
  );
}
