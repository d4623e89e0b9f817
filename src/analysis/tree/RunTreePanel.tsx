/*
 * Decides whether the panel can show anything, then lets the user pick events, runs and
 * simulations. `RunTreePanel` handles the layouts without runs, the loading state and missing
 * settings, and `RunTree` does the rest. There the available runs pass through a fixed chain:
 * hidden contestants are dropped, then the contestant filter applies, then the runs are grouped by
 * level. The selection lives in the store, while levels and contestant filter are local and are
 * lost when `RunTree` unmounts.
 */
import { useMemo, useState } from 'react';
import { carNames } from '../../domain/session-names.ts';
import { groupSheetsForTree } from '../../runs/run-tree.ts';
import { Button } from '../../ui/Button.tsx';
import { EventTreeView } from '../../ui/domain/EventTreeView.tsx';
import { Empty } from '../../ui/Empty.tsx';
import { PlainCustomSelect } from '../../ui/form/PlainCustomSelect.tsx';
import { LoadingIndicator } from '../../ui/LoadingIndicator.tsx';
import { WarningMessage } from '../../ui/WarningMessage.tsx';
import { useFlexLayoutContext } from '../../workspace/FlexLayoutContext.ts';
import { PanelNotice, TabSettingsButton } from '../../workspace/panel-notices.tsx';
import { useTabConfig } from '../../workspace/TabNodeContext.ts';
import { RunSelectionTree } from './RunSelectionTree.tsx';
import { RunTreeExistingSimulations } from './RunTreeExistingSimulations.tsx';
import { RunTreeGroupControls, type RunTreeLevel, runTreeLevels } from './RunTreeGroupControls.tsx';
import { type RunTreeSettings, runTreeSettingsSchema } from './run-tree-settings.ts';
import { useTreeOverview } from './useTreeOverview.ts';

/** Pages that load no runs */
const withoutRuns: readonly string[] = ['BOP', 'SETUPSANDBOX', 'SETUPSHEET'];

/** Chooses what the other panels of the page show: events, runs, and simulations of the runs. */
export function RunTreePanel() {
  const settings = useTabConfig(runTreeSettingsSchema);
  const intendedFor = useFlexLayoutContext((layout) => layout.intendedFor);
  // Runs that are already there stay visible while more data is initialised; the indicator is for
  // an empty list.
  const isLoading = useTreeOverview((data) => data.dataInitializing && data.availableRunsForTree.length === 0);
  if (withoutRuns.includes(intendedFor)) return <Empty text="Context not defined or not allowed, one of the two" />;
  if (isLoading)
    return (
      <div className="p-4">
        <LoadingIndicator text="Loading..." />
      </div>
    );
  // The settings may be missing, and destructuring undefined would throw, hence the empty object.
  const { showEventSelection, showRunSelection, showSimulationSelection } = settings ?? {};
  // The contestant filter doesn't count as a section: with that alone switched on, the notice
  // still appears.
  if (!settings || !(showEventSelection || showRunSelection || showSimulationSelection))
    return (
      <PanelNotice text="Please adjust the configuration to display events, runs and simulations">
        <TabSettingsButton />
      </PanelNotice>
    );
  // A component of its own, so its hooks can rely on settings being present and needn't run before
  // the returns above.
  return <RunTree settings={settings} />;
}

function RunTree({ settings }: { settings: RunTreeSettings }) {
  const { showHiddenContestants, showSimulationSelection } = settings;
  const intendedFor = useFlexLayoutContext((layout) => layout.intendedFor);
  const available = useTreeOverview((data) => data.availableRunsForTree);
  const setSelectedRuns = useTreeOverview((data) => data.setSelectedRuns);
  const hasLoadedRuns = useTreeOverview((data) => Object.keys(data.loadedRunSheets).length > 0);
  const [levels, setLevels] = useState<readonly RunTreeLevel[]>(runTreeLevels);
  // An empty list means no restriction, so all cars are shown at first.
  const [contestants, setContestants] = useState<readonly string[]>([]);

  // Runs without a contestant are kept, since there is nothing that marks them as hidden.
  const shown = useMemo(
    () => available.filter(({ contestant }) => showHiddenContestants || !contestant?.hidden),
    [available, showHiddenContestants],
  );
  // Built from the runs before the contestant filter applies, so the cars that are filtered out
  // remain on offer. Runs without a contestant give no option.
  const options = useMemo(() => {
    const names = carNames(shown.filter(({ contestant }) => contestant));
    return [...names].map(([value, label]) => ({ label, value }));
  }, [shown]);
  const tree = useMemo(() => {
    // A run without a contestant is tested as an empty id. It is shown while no car is chosen and
    // drops out as soon as one is.
    const isChosen = (id = '') => contestants.length === 0 || contestants.includes(id);
    return groupSheetsForTree(
      shown.filter(({ contestant }) => isChosen(contestant?._id)),
      levels,
      true,
    );
  }, [shown, levels, contestants]);

  /** The runs of other cars would otherwise stay in the plots, and nobody could untick them. */
  const narrow = (next: readonly string[]) => {
    setContestants(next);
    // Clearing the filter shows every car again, so nothing has to leave the selection. Going on
    // would treat every run as another car's and deselect them all.
    if (next.length === 0) return;
    // Uses the same rule as `isChosen`, so what leaves the tree also leaves the selection. It
    // reads `next`, because `contestants` still has the old value during this call. With `r1` of
    // car `c1` and `r2` of car `c2` selected, choosing `c1` puts `r2` in `ids` and keeps `r1`.
    const others = shown.filter(({ contestant }) => !next.includes(contestant?._id ?? ''));
    const ids = new Set(others.map(({ _id }) => _id));
    // Filters the selection by what to remove, not by what to keep, so selected runs that aren't
    // in `shown` are left alone.
    setSelectedRuns((runs) => runs.filter(({ value }) => !ids.has(value)));
  };

  // The key of the run tree joins the levels with whether there are runs, as in
  // `session,contestant true`. A change of either mounts a new tree, which is what makes its
  // initially open nodes apply again. Narrowing the contestants leaves the key as it is while runs
  // remain, so the user's folding is kept.
  return (
    <div className="@container flex h-full flex-col gap-3 overflow-auto p-2 *:min-w-38 *:shrink-0">
      {settings.showEventSelection && <Events />}
      {settings.showContestantFilter && (
        <PlainCustomSelect
          select="multiple"
          label="Filter Contestants (empty = all):"
          options={options}
          value={contestants}
          onChange={narrow}
        />
      )}
      {settings.showRunSelection && (
        <section aria-label="Runs" className="flex flex-col gap-1">
          <h2 className="text-xs text-muted">Runs:</h2>
          <RunTreeGroupControls tree={tree} levels={levels} setLevels={setLevels}>
            {showSimulationSelection && <DeselectAll />}
          </RunTreeGroupControls>
          {intendedFor === 'SIMULATION' && (
            <WarningMessage
              level="neutral"
              condensed
              isFixed
              text="Only runs with setup IDs assigned will be displayed"
            />
          )}
          {/* Other groups, and the first runs, begin open. */}
          <RunSelectionTree key={`${levels} ${tree.length > 0}`} tree={tree} />
        </section>
      )}
      {showSimulationSelection && hasLoadedRuns && <RunTreeExistingSimulations settings={settings} />}
    </div>
  );
}

/**
 * Connects the event tree to the store's selection, the one that the run tree reads for its empty
 * message.
 */
function Events() {
  const selectedEvents = useTreeOverview((data) => data.selectedEvents);
  const setSelectedEvents = useTreeOverview((data) => data.setSelectedEvents);
  return (
    <section aria-label="Events" className="flex flex-col gap-1">
      <h2 className="text-xs text-muted">Events:</h2>
      <EventTreeView context={{ selectedEvents, setSelectedEvents }} />
    </section>
  );
}

function DeselectAll() {
  const setSelectedRuns = useTreeOverview((data) => data.setSelectedRuns);
  const clearSimulations = useTreeOverview((data) => data.clearSimulations);
  // Loaded results alone are enough to enable the button, so simulations can be cleared when no
  // run is selected.
  const isEmpty = useTreeOverview(
    (data) => data.selectedRuns.length === 0 && Object.keys(data.loadedSimResults).length === 0,
  );
  const deselect = () => {
    setSelectedRuns([]);
    clearSimulations();
  };
  return (
    <Button condensed disabled={isEmpty} onClick={deselect}>
      Deselect all Runs & Sims
    </Button>
  );
}
