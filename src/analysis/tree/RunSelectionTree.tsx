/*
 * Draws the run tree with the store's current selection ticked and passes changes on to
 * `useChooseRuns`. Leaves are runs and end in a swatch of their plot colour, if they have one. The
 * number of leaves decides whether the groups start unfolded.
 */
import type { RunTreeEntry } from '../../runs/run-tree.ts';
import { TreeView } from '../../ui/form/TreeView.tsx';
import { leavesOf } from '../../ui/form/treeSelection.ts';
import type { TreeViewItemData } from '../../ui/form/treeViewSelection.ts';
import { Swatch } from './TraceColor.tsx';
import { useChooseRuns } from './useChooseRuns.ts';
import { useTreeOverview } from './useTreeOverview.ts';

/** Up to here all runs are in sight at once. */
const FEW = 40;

/**
 * Collects the values of all entries that have `children`, parents before their descendants. An
 * event `e` holding a session `s` holding a run `r` gives `e, s`.
 */
function groupsOf(entries: readonly RunTreeEntry[]): string[] {
  return entries.flatMap(({ value, children }) => (children ? [value, ...groupsOf(children)] : []));
}

/**
 * Groups yield `false`, which React renders as nothing.
 */
const runColor = ({ value, children }: TreeViewItemData) => !children && <RunColor runSheetID={value} />;

/** Tells which trace of the plots is this run's. */
function RunColor({ runSheetID }: { runSheetID: string }) {
  const color = useTreeOverview((data) => data.loadedRunSheets[runSheetID]?.color);
  return (
    color && (
      <span className="ml-auto">
        <Swatch color={color} />
      </span>
    )
  );
}

/** The runs that the page's plots and tables show */
export function RunSelectionTree({ tree }: { tree: readonly RunTreeEntry[] }) {
  const selectedRuns = useTreeOverview((data) => data.selectedRuns);
  const hasEvents = useTreeOverview((data) => data.selectedEvents.length > 0);
  const choose = useChooseRuns();

  // Runs are counted as leaves at any depth, so groups don't add to the number: 40 runs start with
  // every group open, 41 with none.
  const isFew = tree.flatMap((entry) => leavesOf(entry)).length <= FEW;
  const openNodes = isFew ? groupsOf(tree) : [];

  return (
    <TreeView
      data={tree}
      value={selectedRuns}
      onChange={choose}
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
