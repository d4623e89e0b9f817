/*
 * Shows one loaded run as a list item with buttons to deselect it, colour it, simulate it, plot
 * its results and unfold them. The run and its state come from the store by id. Two views of its
 * simulations matter: those plotted in this tab's data group steer the plot button, while those
 * plotted in any group count when the run is deselected. Clicks call store actions, and the row
 * redraws from the updated store.
 */
import { useState } from 'react';
import { useShallow } from 'zustand/react/shallow';
import { DispatchSimulation } from '../../setup/simulation/DispatchSimulation.tsx';
import { IconButton } from '../../ui/Button.tsx';
import { CustomTooltipWrapper } from '../../ui/CustomTooltipWrapper.tsx';
import { cn } from '../../ui/cn.ts';
import { ModalConfirm } from '../../ui/dialog/ModalConfirm.tsx';
import { ChartLine, ChevronDown, ChevronRight, Play, X } from '../../ui/icons.ts';
import { useTabConfig } from '../../workspace/TabNodeContext.ts';
import type { OverviewRunSheet } from '../data/overview-data.ts';
import { RunTreeSimResultList } from './RunTreeSimResultList.tsx';
import { dataGroupOf, runTreeSettingsSchema } from './run-tree-settings.ts';
import { textColor } from './TraceColor.tsx';
import { TraceColorButton } from './TraceColorButton.tsx';
import { useFloating } from './useFloating.ts';
import { useSimResultFilterForTab } from './useSimResultFilterForTab.ts';
import { useTreeOverview } from './useTreeOverview.ts';

type RunEntryProps = {
  runSheetID: string;
  /** For the page's main runs, which aren't chosen in the tree */
  selectedAs?: 'Primary' | 'Secondary';
};

/**
 * Missing parts leave their place blank, and an empty short name falls back to the full one. Event
 * Spa, session Q1, car 7, timing run 3 and run 2 give `Spa - Q1 - #7 - Run: #3 (2)`.
 */
function labelOf({ contestant, NRun, NRunTiming, session }: OverviewRunSheet) {
  const name = session?.shortName || session?.name;
  const run = `Run: #${NRunTiming ?? ''} (${NRun ?? ''})`;
  return `${session?.event?.name ?? ''} - ${name ?? ''} - #${contestant?.startNumber ?? ''} - ${run}`;
}

/** A run with what can be done with all of its simulation results at once */
export function RunTreeRunEntry({ runSheetID, selectedAs }: RunEntryProps) {
  const group = dataGroupOf(useTabConfig(runTreeSettingsSchema));
  const run = useTreeOverview((data) => data.loadedRunSheets[runSheetID]);
  const isInherited = useTreeOverview((data) => data.simColoringMethod === 'INHERIT_FROM_RUN');
  // Kept in the store under a prefixed key, so a run that is listed twice, as primary and in the
  // tree selection, folds and unfolds in both places together.
  const isOpen = useTreeOverview((data) => !!data.treeExpandedState[`run:${runSheetID}`]);
  // The selector builds a new object each time; comparing its fields keeps that from causing a
  // render at every store update.
  const { loadSimulation, setTreeExpanded, unloadSimulation } = useTreeOverview(
    useShallow(({ loadSimulation, setTreeExpanded, unloadSimulation }) => ({
      loadSimulation,
      setTreeExpanded,
      unloadSimulation,
    })),
  );
  const selected = useTreeOverview((data) => data.selectedSimulations);
  const { valid, shown, info } = useSimResultFilterForTab(run?.runSheet.simResults);
  const dispatch = useFloating();
  // Has to stay below all the hooks, which is why the filter above accepts a run that may be
  // undefined.
  if (!run) return null;

  const { setupID, simResults } = run.runSheet;
  // A group without an entry gives an empty set. With `s1` selected in group A and `s2` in group
  // B, a tab of group A has `s1` in `here` and both in `anywhere`.
  const here = new Set(selected[group]);
  const anywhere = new Set(Object.values(selected).flat());
  // Limited to what this tab shows in its own group, so the plot button reacts to nothing else.
  const plottedHere = shown.filter(({ _id }) => here.has(_id));
  const plotted = valid.filter(({ _id }) => anywhere.has(_id));
  const hasResults = !!simResults?.length;
  const isPlottedHere = plottedHere.length > 0;

  // A single plotted result is enough to make the click hide. With one of three plotted, the first
  // click unloads that one and the next loads all three. The loads are started without waiting for
  // them.
  const toggleAll = () => {
    if (isPlottedHere) for (const { _id } of plottedHere) unloadSimulation(_id);
    else for (const result of shown) void loadSimulation(result, true, group);
  };
  // Without results the state is always set to folded, so results that arrive later don't spring
  // open because of an earlier click.
  const fold = () => setTreeExpanded(`run:${runSheetID}`, hasResults && !isOpen);
  const plotHint = isPlottedHere ? 'At least one sim is plotted - click to hide all' : 'Plot all sims for this run';
  const foldHint = isOpen ? 'Hide sim results' : 'Show sim results';

  // The label button folds just as the chevron does, so it is left out of the tab order and
  // keyboard users meet the action once. With inherited colours the label takes the run's colour
  // as soon as a result is plotted in any group. The simulation menu is mounted while
  // `dispatch.place` holds a position.
  return (
    <li>
      <div className="flex min-h-6 min-w-0 items-center">
        {selectedAs ? (
          <CustomTooltipWrapper
            content={`${selectedAs} Selection`}
            className="grid size-6 shrink-0 place-items-center text-xs font-semibold text-accent"
          >
            {selectedAs[0]}
          </CustomTooltipWrapper>
        ) : (
          <DeselectRun runSheetID={runSheetID} plotted={plotted.map(({ _id }) => _id)} />
        )}
        {isInherited && <RunColor runSheetID={runSheetID} color={run.color} />}
        <IconButton icon={Play} label="Run simulation for this run" disabled={!setupID} onClick={dispatch.toggle} />
        <IconButton
          icon={ChartLine}
          label={shown.length > 0 ? plotHint : 'No sim results to plot for this run'}
          aria-pressed={isPlottedHere}
          className={cn(isPlottedHere && 'text-accent')}
          disabled={shown.length === 0}
          onClick={toggleAll}
        />
        <IconButton
          icon={isOpen ? ChevronDown : ChevronRight}
          label={hasResults ? foldHint : 'No sim results for this run'}
          aria-expanded={isOpen}
          onClick={fold}
        />
        <button
          type="button"
          tabIndex={-1}
          onClick={fold}
          style={isInherited && plotted.length > 0 ? textColor(run.color) : undefined}
          // Car and run stand at its end, so it isn't cut off.
          className={cn(
            'min-w-0 py-0.5 text-left leading-tight wrap-anywhere',
            shown.length === 0 && 'text-muted',
            isPlottedHere && 'underline',
          )}
        >
          {labelOf(run.runSheet)}
        </button>
      </div>
      {isOpen && hasResults && <RunTreeSimResultList run={run} results={shown} info={info} />}
      {dispatch.place && (
        <DispatchSimulation
          setupID={setupID}
          posX={dispatch.place.x}
          posY={dispatch.place.y}
          setShowMenu={dispatch.close}
        />
      )}
    </li>
  );
}

/**
 * Asks for confirmation when plotted simulations would go too; with none, the run is deselected at
 * once.
 */
function DeselectRun({ runSheetID, plotted }: { runSheetID: string; plotted: readonly string[] }) {
  const setSelectedRuns = useTreeOverview((data) => data.setSelectedRuns);
  const unloadSimulation = useTreeOverview((data) => data.unloadSimulation);
  const [isAsking, setIsAsking] = useState(false);
  const count = plotted.length;
  // Unloads the given simulations, whichever group they are plotted in, and then takes the run out
  // of the selection. The updater works on the current list, so other runs stay selected.
  const deselect = () => {
    for (const id of plotted) unloadSimulation(id);
    setSelectedRuns((runs) => runs.filter(({ value }) => value !== runSheetID));
  };
  return (
    <>
      <IconButton icon={X} label="Deselect this run" onClick={() => (count > 0 ? setIsAsking(true) : deselect())} />
      <ModalConfirm
        title="Deselect this run?"
        open={isAsking}
        setOpen={setIsAsking}
        confirmButtonLabel="Deselect"
        onConfirm={deselect}
      >
        Deselecting this run will also remove its {count} plotted simulation{count === 1 ? '' : 's'} from the plot.
      </ModalConfirm>
    </>
  );
}

/** Results take the colour of their run, so it can be chosen here. */
function RunColor({ runSheetID, color }: { runSheetID: string; color?: string }) {
  // An override stored for this run marks the colour as manual; otherwise `color` comes from
  // elsewhere in the store.
  const isManual = useTreeOverview((data) => !!data.colorSettings?.runOverrides?.[runSheetID]);
  const updateRunColor = useTreeOverview((data) => data.updateRunColor);
  const clearRunColor = useTreeOverview((data) => data.clearRunColor);
  // Choosing without a colour removes the override instead of storing an empty one.
  const choose = (hex?: string) => (hex ? updateRunColor(runSheetID, hex) : clearRunColor(runSheetID));
  return <TraceColorButton what="run color" color={color} isManual={isManual} onChoose={choose} />;
}
