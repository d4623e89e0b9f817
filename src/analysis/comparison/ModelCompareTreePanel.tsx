/*
 * Turns the loaded runs and the configured tree into the rows of the comparison table. The runs
 * are ordered, those hidden by the person are taken out, and the tree is flattened with the open
 * state and the two display switches. Values come through a reader that remembers them for each
 * run, so folding a node does not read them again. Choosing copy on a run only stores its id, from
 * which the source of the dialog is looked up on each render.
 */
import { isEqual } from 'es-toolkit';
import { memo, useCallback, useDeferredValue, useMemo, useState } from 'react';
import { useShallow } from 'zustand/react/shallow';
import { runSheetName } from '../../domain/names.ts';
import { onceFor } from '../../domain/onceFor.ts';
import { useLocalStorage } from '../../frame/base/storage.ts';
import { Empty } from '../../ui/Empty.tsx';
import { FoldButton } from '../../ui/FoldButton.tsx';
import { LabelledToggle } from '../../ui/form/LabelledToggle.tsx';
import { ToolbarSeparator } from '../../ui/form/ToolbarSeparator.tsx';
import { StyledCheckBox } from '../../ui/StyledCheckBox.tsx';
import { useUnlessEqual } from '../../ui/useUnlessEqual.ts';
import { UnconfiguredTabNotice } from '../../workspace/panel-notices.tsx';
import { useTabConfig } from '../../workspace/TabNodeContext.ts';
import type { LoadedRunSheet, OverviewData } from '../data/overview-data.ts';
import { useWhileShown } from '../plots/useWhileShown.ts';
import { useTreeOverview } from '../tree/useTreeOverview.ts';
import {
  allNodes,
  type CompareTreeNode,
  compareTreeRows,
  compareTreeSchema,
  orderCompareRuns,
} from './compare-tree.ts';
import { ModelCompareCopyDialog } from './ModelCompareCopyDialog.tsx';
import { ModelCompareTable } from './ModelCompareTable.tsx';
import { readCompareTreeValue } from './readCompareTreeValue.ts';

/** The setups of several runs as a tree, from which values are copied into other setups. */
export const ModelCompareTreePanel = memo(function ModelCompareTreePanel() {
  // A tab without a tree, or with an empty one, gets the notice; the inner component can count on
  // at least one node.
  const tree = useTabConfig(compareTreeSchema);
  return tree?.length ? <ModelCompareTree tree={tree} /> : <UnconfiguredTabNotice />;
});

/**
 * The secondary run counts only while its selection is switched on; otherwise undefined is passed,
 * even if an id is still stored.
 */
const orderedRuns = (data: OverviewData) =>
  orderCompareRuns(
    data.loadedRunSheets,
    data.primarySelection.runSheetID,
    data.secondarySelectionOn ? data.secondarySelection.runSheetID : undefined,
    data.selectedRuns.map(({ value }) => value),
  );

/** The values of a run are read once, and again when something in it has changed. */
const createReader = () => {
  const valuesOf = onceFor((_: LoadedRunSheet) => new Map<string, unknown>());
  return (run: LoadedRunSheet, path: string) => {
    // The cache is asked with has, not by its value, so that a path which yields undefined is also
    // read only once.
    const values = valuesOf(run);
    if (!values.has(path)) values.set(path, readCompareTreeValue(run, path));
    return values.get(path);
  };
};

function ModelCompareTree({ tree }: { tree: CompareTreeNode[] }) {
  // useShallow keeps the former array while it holds the same runs in the same order. The deferred
  // value lets React draw a new list at lower priority, so clicks and toggles are not held up by
  // it.
  const ordered = useDeferredValue(useWhileShown(useTreeOverview(useShallow(orderedRuns))));
  // Ids stay here when their run leaves the selection, so a run that comes back is still hidden.
  const [hidden, setHidden] = useState<readonly string[]>([]);
  const [changesOnly = true, setChangesOnly] = useLocalStorage('modelTree.showChanges', true);
  const [delta = false, setDelta] = useLocalStorage('modelTree.showDelta', false);
  /** What the person has opened and closed stays so while laps arrive. */
  const [toggled, setToggled] = useState<Readonly<Record<string, boolean>>>({});
  // An id rather than the run itself, so that the dialog gets the current data of that run.
  const [sourceID, setSourceID] = useState<string>();
  // createReader is passed uncalled: React runs it on mount and keeps the function it returns. A
  // new reader on each render would lose the cache and build the rows anew each time.
  const [read] = useState(createReader);

  // Everything below works on the visible runs; only the visibility list gets all of them.
  const runs = useMemo(() => ordered.filter(({ runSheet }) => !hidden.includes(runSheet._id)), [ordered, hidden]);
  const rows = useUnlessEqual(
    useMemo(() => {
      // The person's choice wins over the configuration, even when it is false: a node configured
      // as open but toggled to false stays closed. A node with neither is closed.
      const isOpen = ({ isOpen, path }: CompareTreeNode) => toggled[path] ?? isOpen === true;
      return compareTreeRows(tree, { runs, read, changesOnly, delta, isOpen });
    }, [tree, runs, read, changesOnly, delta, toggled]),
  );
  // Mapping gives a new array on each render, which would defeat the table's memo if it were
  // passed on directly.
  const heads = useUnlessEqual(runs.map(headOf));
  // The updater form needs no value from outside, so the function stays the same for as long as
  // the panel lives, as the memoised rows need.
  const toggle = useCallback(
    (path: string, isOpen: boolean) => setToggled((before) => ({ ...before, [path]: isOpen })),
    [],
  );
  // Replaces the whole record instead of merging, so each node of the tree, nested ones included,
  // gets the same explicit state.
  const toggleAll = useCallback(
    (isOpen: boolean) => setToggled(Object.fromEntries(allNodes(tree).map(({ path }) => [path, isOpen]))),
    [tree],
  );
  // One visible run with a setup is enough to show the table.
  const hasSetup = runs.some(({ runSheet }) => runSheet.setup);
  // Undefined when no copy is asked for, and also when the chosen run is hidden or gone; the
  // dialog is then not drawn.
  const source = runs.find(({ runSheet }) => runSheet._id === sourceID);

  return (
    <div className="flex h-full flex-col">
      <div className="flex flex-wrap items-center gap-y-1 border-b border-line-soft px-2 py-1">
        <LabelledToggle label="Changes Only" enabled={changesOnly} setEnabled={setChangesOnly} />
        <ToolbarSeparator />
        <LabelledToggle label="Delta" enabled={delta} setEnabled={setDelta} />
        <ToolbarSeparator />
        <RunVisibility runs={ordered} hidden={hidden} setHidden={setHidden} />
      </div>
      {runs.length === 0 && <Empty text="No runs to compare" hint="Select them in the run tree." />}
      {runs.length > 0 && !hasSetup && <Empty text="No setup assigned to these runs" />}
      {hasSetup && (
        <ModelCompareTable heads={heads} rows={rows} toggle={toggle} toggleAll={toggleAll} copy={setSourceID} />
      )}
      {source && (
        <ModelCompareCopyDialog source={source} tree={tree} runs={runs} close={() => setSourceID(undefined)} />
      )}
    </div>
  );
}

/**
 * Gives plain strings only, so that two heads can be compared by content.
 */
const headOf = ({ runSheet }: LoadedRunSheet) => ({
  id: runSheet._id,
  event: runSheet.session?.event?.name ?? '',
  name: runSheetName(runSheet),
});
export type RunHead = ReturnType<typeof headOf>;

type RunVisibilityProps = {
  /**
   * All ordered runs, hidden ones too; otherwise a hidden run would lose the checkbox that brings
   * it back.
   */
  runs: readonly LoadedRunSheet[];
  hidden: readonly string[];
  setHidden: (hidden: readonly string[]) => void;
};

const RunVisibility = memo(function RunVisibility({ runs, hidden, setHidden }: RunVisibilityProps) {
  const [isOpen, setOpen] = useState(false);
  return (
    <>
      <FoldButton isOpen={isOpen} setOpen={setOpen} className="h-6 px-1">
        Show Selection
      </FoldButton>
      {isOpen && (
        <fieldset className="flex w-full flex-wrap gap-x-4">
          <legend className="text-muted">Select / deselect runs you do not want to see in the list</legend>
          {runs.map(headOf).map(({ id, event, name }) => (
            <StyledCheckBox
              key={id}
              label={`${event} ${name}`}
              checked={!hidden.includes(id)}
              onChange={({ target }) =>
                setHidden(target.checked ? hidden.filter((one) => one !== id) : [...hidden, id])
              }
            />
          ))}
        </fieldset>
      )}
    </>
  );
}, isEqual);
