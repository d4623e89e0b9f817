/*
 * Lists the loaded runs whose simulation results can be plotted, with buttons to clear all
 * simulations and all manual colours. The primary and secondary run come first, followed by the
 * runs ticked in the tree. Selectors reduce the store to ids, and each `RunTreeRunEntry` looks up
 * its own run by that id.
 */
import type { ReactNode } from 'react';
import { useShallow } from 'zustand/react/shallow';
import { IconButton } from '../../ui/Button.tsx';
import { CustomTooltipWrapper } from '../../ui/CustomTooltipWrapper.tsx';
import { Info, Pipette, Trash2 } from '../../ui/icons.ts';
import { RunTreeRunEntry } from './RunTreeRunEntry.tsx';
import type { RunTreeSettings } from './run-tree-settings.ts';
import { useTreeOverview } from './useTreeOverview.ts';

/** The simulation results of the runs that the page shows, to plot or hide them */
export function RunTreeExistingSimulations({ settings }: { settings: RunTreeSettings }) {
  const clearSimulations = useTreeOverview((data) => data.clearSimulations);
  const clearManualColors = useTreeOverview((data) => data.clearManualColors);
  // An id whose run isn't loaded yet counts as no primary run, so the heading doesn't appear above
  // an empty list. The selector returns a plain string, which needs no shallow comparison.
  const primary = useTreeOverview(({ loadedRunSheets, primarySelection: { runSheetID } }) =>
    runSheetID && loadedRunSheets[runSheetID] ? runSheetID : undefined,
  );
  // The id may still be set while the secondary selection is switched off, so the switch is tested
  // too.
  const secondary = useTreeOverview(({ loadedRunSheets, secondarySelection: { runSheetID }, secondarySelectionOn }) =>
    secondarySelectionOn && runSheetID && loadedRunSheets[runSheetID] ? runSheetID : undefined,
  );
  // Keeps the order of the selection and leaves out runs until they are loaded. `map` and `filter`
  // make new arrays each time, hence the shallow comparison.
  const chosen = useTreeOverview(
    useShallow(({ loadedRunSheets, selectedRuns }) =>
      selectedRuns.map(({ value }) => value).filter((id) => loadedRunSheets[id]),
    ),
  );
  // Puts one type on each line of the tooltip. `||` covers both cases without a filter: a missing
  // list gives undefined and an empty one joins to an empty string, and either way the text is
  // `All`.
  const types = settings.simResultFilter?.map(({ value }) => value).join('\r\n') || 'All';

  // A run that is both primary and ticked in the tree appears in both lists.
  return (
    <section aria-label="Existing Simulations" className="flex flex-col">
      <div className="flex items-center">
        <h2 className="flex-1 text-xs text-muted">Existing Simulations</h2>
        <CustomTooltipWrapper
          content={`Showing Simulation results of type ${types}`}
          className="grid size-6 place-items-center"
        >
          <Info size={14} aria-label="Shown types" className="text-muted" />
        </CustomTooltipWrapper>
        <IconButton icon={Trash2} label="Deselect all simulations and clear cache" onClick={clearSimulations} />
        <IconButton
          icon={Pipette}
          label="Clear all manual run and sim colors (revert to the coloring method)"
          onClick={clearManualColors}
        />
      </div>
      {(primary || secondary) && (
        <RunList title="Primary/Secondary Selection:">
          {primary && <RunTreeRunEntry runSheetID={primary} selectedAs="Primary" />}
          {secondary && <RunTreeRunEntry runSheetID={secondary} selectedAs="Secondary" />}
        </RunList>
      )}
      <RunList title="Tree Selection:">
        {chosen.map((id) => (
          <RunTreeRunEntry key={id} runSheetID={id} />
        ))}
      </RunList>
    </section>
  );
}

/**
 * The children go straight into a `ul`, so they must render list items or nothing, as
 * `RunTreeRunEntry` does.
 */
const RunList = ({ title, children }: { title: string; children: ReactNode }) => (
  <>
    <h3 className="mt-1 text-xs text-muted">{title}</h3>
    <ul>{children}</ul>
  </>
);
