/*
 * Draws a legend in which each loaded result of one type can be switched on or off for a data
 * group and given a colour. The panel takes type and group from the settings of its tab and picks
 * the results from the tree overview store. The entries read their state from that store and write
 * back through its operations, so they hold no copy that could differ from it.
 */
import { useShallow } from 'zustand/react/shallow';
import { effectiveSimResultColor } from '../../analysis/data/colouring.ts';
import { composeRunLabel } from '../../analysis/data/composeRunLabel.ts';
import type { LoadedSimResult } from '../../analysis/data/overview-data.ts';
import { TraceColorButton } from '../../analysis/tree/TraceColorButton.tsx';
import { useTreeOverview } from '../../analysis/tree/useTreeOverview.ts';
import { returnSimNameFromSimResult } from '../../domain/names.ts';
import { cn } from '../../ui/cn.ts';
import { useClock } from '../../ui/domain/useClock.ts';
import { Empty } from '../../ui/Empty.tsx';
import { Eye, EyeOff } from '../../ui/icons.ts';
import { WarningMessage } from '../../ui/WarningMessage.tsx';
import { useTabConfig } from '../../workspace/TabNodeContext.ts';
import { airText } from '../data/airText.ts';
import { legendSettingsSchema } from './legend-settings.ts';

/** The loaded simulation results of one type: whether the plots of a data group show them, and in which colour */
export function SimulationPlotLegendPanel() {
  const { dataGroup, simResultFilter } = useTabConfig(legendSettingsSchema) ?? {};
  // The filter builds a new array each time. useShallow compares the elements, so the panel
  // renders again when a result is added, removed or replaced; without it, every pass of the
  // selector would look like a change.
  const results = useTreeOverview(
    useShallow(({ loadedSimResults }) =>
      Object.values(loadedSimResults).filter(({ simType }) => simType === simResultFilter),
    ),
  );
  // Stands below the hooks, since React needs them called in the same order at each render.
  if (!dataGroup) return <WarningMessage level="neutral" classNames="m-2" text="Please select a data group." />;
  if (results.length === 0)
    return (
      <Empty text="No simulation results of this type are loaded" hint="Open the eye of a result in the run tree." />
    );
  return (
    <ul className="flex flex-wrap gap-x-4 p-2">
      {results.map((result) => (
        <SimulationPlotLegendEntry key={result._id} result={result} dataGroup={dataGroup} />
      ))}
    </ul>
  );
}

type EntryProps = { result: LoadedSimResult; dataGroup: string };

function SimulationPlotLegendEntry({ result, dataGroup }: EntryProps) {
  useClock();
  const { _id, manualColor, runSheetID, simType } = result;
  // Without a name of their own, those of several runs are called the same.
  const run = useTreeOverview((data) => composeRunLabel(data.loadedRunSheets, runSheetID));
  // A group in which nothing was ever switched on may have no list yet, and counts as not shown.
  const isShown = useTreeOverview((data) => !!data.selectedSimulations[dataGroup]?.includes(_id));
  const setSelectedSimulations = useTreeOverview((data) => data.setSelectedSimulations);
  const updateSimulationColorById = useTreeOverview((data) => data.updateSimulationColorById);
  const clearSimColor = useTreeOverview((data) => data.clearSimColor);
  const color = effectiveSimResultColor(result);
  const Icon = isShown ? Eye : EyeOff;
  // Other groups are carried over untouched. With [a, b] in this group, toggling the shown b
  // leaves [a]; toggling it again gives [a, b].
  const toggle = () =>
    setSelectedSimulations((selection) => {
      // The ID is taken out first in both cases, so adding it can't list it twice.
      const others = (selection[dataGroup] ?? []).filter((id) => id !== _id);
      return { ...selection, [dataGroup]: isShown ? others : [...others, _id] };
    });
  // Choosing no colour clears the manual one instead of storing an empty value. A result without a
  // type is called by its name, or else 'Simulation'; run and air text follow, and an empty one
  // leaves no stray comma.
  return (
    <li className="flex min-h-6 max-w-full min-w-0 items-center">
      <TraceColorButton
        color={color}
        isManual={!!manualColor}
        onChoose={(hex) => (hex ? updateSimulationColorById(_id, hex) : clearSimColor(_id))}
      />
      <button
        type="button"
        aria-pressed={isShown}
        onClick={toggle}
        className={cn('flex min-w-0 items-center gap-1 rounded-sm px-1 hover:bg-hover', !isShown && 'text-muted')}
      >
        <Icon size={14} aria-hidden className="shrink-0" style={{ color }} />
        <span className="truncate">
          {simType ? returnSimNameFromSimResult({ ...result, simType }) : result.name || 'Simulation'}
          <span className="text-muted"> {[run, airText(result)].filter(Boolean).join(', ')}</span>
        </span>
      </button>
    </li>
  );
}
