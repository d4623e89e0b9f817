/*
 * Offers check boxes for the grouping levels of the run tree and buttons that act on all runs at
 * once. The levels belong to the caller, which rebuilds `tree` from them. The selection belongs to
 * the store: selecting goes through `useChooseRuns`, as in the tree itself, while deselecting
 * writes an empty list directly.
 */
import type { ReactNode } from 'react';
import type { RunTreeEntry } from '../../runs/run-tree.ts';
import { Button } from '../../ui/Button.tsx';
import { leavesOf } from '../../ui/form/treeSelection.ts';
import { StyledCheckBox } from '../../ui/StyledCheckBox.tsx';
import { useFlexLayoutContext } from '../../workspace/FlexLayoutContext.ts';
import { runSelectionLimit } from './run-tree-settings.ts';
import { useChooseRuns } from './useChooseRuns.ts';
import { useTreeOverview } from './useTreeOverview.ts';

/** The levels of the run tree from the top */
export const runTreeLevels = ['session.event', 'session', 'contestant'] as const;
export type RunTreeLevel = (typeof runTreeLevels)[number];
/**
 * The level type is derived from the array above, so a level added there needs a label here too,
 * or `names[level]` no longer type-checks.
 */
const names = { 'session.event': 'Event', session: 'Session', contestant: 'Contestant' };

type GroupControlsProps = {
  tree: readonly RunTreeEntry[];
  /**
   * The order matters: it is the order of nesting, with the top level first.
   */
  levels: readonly RunTreeLevel[];
  /**
   * Receives the whole new list. Unticking a level and ticking it again doesn't restore its place:
   * from event, session, contestant, unticking session leaves event, contestant, and ticking it
   * gives session, event, contestant. The check boxes themselves stay in the fixed order.
   */
  setLevels: (levels: readonly RunTreeLevel[]) => void;
  /** More buttons */
  children?: ReactNode;
};

/** How the runs are grouped, and all of them at once. */
export function RunTreeGroupControls({ tree, levels, setLevels, children }: GroupControlsProps) {
  const intendedFor = useFlexLayoutContext((layout) => layout.intendedFor);
  const setSelectedRuns = useTreeOverview((data) => data.setSelectedRuns);
  const count = useTreeOverview((data) => data.selectedRuns.length);
  const isEmpty = tree.length === 0;
  // The number of runs that may be selected depends on the layout the panel sits in.
  const limit = runSelectionLimit(intendedFor);

  const choose = useChooseRuns();
  // Takes the leaves of the tree as given, so runs that the caller has filtered out aren't
  // selected. Leaves are cut down to label and value, the two fields `choose` gets here.
  const selectAll = () =>
    choose(tree.flatMap((entry) => leavesOf(entry)).map(({ label, value }) => ({ label, value })));

  return (
    <>
      <fieldset className="flex flex-wrap items-center gap-x-3">
        <legend className="float-left mr-3 leading-6 text-muted">Group:</legend>
        {runTreeLevels.map((level) => (
          <StyledCheckBox
            key={level}
            label={names[level]}
            disabled={isEmpty}
            checked={levels.includes(level)}
            // The level that is ticked last comes to the top.
            onChange={({ target }) =>
              setLevels(target.checked ? [level, ...levels] : levels.filter((other) => other !== level))
            }
          />
        ))}
      </fieldset>
      <div className="flex flex-wrap gap-1">
        <Button condensed disabled={isEmpty || count === 0 || count >= limit} onClick={selectAll}>
          Select all
        </Button>
        <Button condensed disabled={isEmpty || count === 0} onClick={() => setSelectedRuns([])}>
          Deselect all
        </Button>
        {children}
      </div>
    </>
  );
}
