/*
 * Shows the simulation results of one run as collapsible groups by simulation type, followed by
 * notes on what the tree leaves out. The list receives results already filtered and only groups
 * them. Open groups, plotted simulations and colours live in the shared overview data, which
 * groups and rows read with small selectors and change through its actions. A click on a row loads
 * the result into the data group of the surrounding tab, or unloads it if it is plotted there.
 * Colour and deletion have small components of their own, so the open state of the dialog stays
 * with one row.
 */
import { groupBy, sortBy } from 'es-toolkit';
import type { EnumSimResultSimType } from '../../api/generated/enumerations/EnumSimResultSimType.ts';
import { useRemoveSimResultMutation } from '../../api/generated/operations/RemoveSimResult.ts';
import { useWrite } from '../../api/useWrite.ts';
import { returnSimNameFromSimResult, simTypeString } from '../../domain/names.ts';
import { convertUtcToLocalTime } from '../../domain/zones.ts';
import { IconButton } from '../../ui/Button.tsx';
import { CustomTooltipWrapper } from '../../ui/CustomTooltipWrapper.tsx';
import { cn } from '../../ui/cn.ts';
import { ModalConfirm } from '../../ui/dialog/ModalConfirm.tsx';
import { useOpening } from '../../ui/dialog/useOpening.ts';
import { useClock } from '../../ui/domain/useClock.ts';
import { ChevronDown, ChevronRight, Eye, EyeOff, Trash2 } from '../../ui/icons.ts';
import { useTabConfig } from '../../workspace/TabNodeContext.ts';
import { effectiveSimResultColor } from '../data/colouring.ts';
import type { LoadedRunSheet, RunSimResult } from '../data/overview-data.ts';
import type { TreeInfo } from './classifySimResults.ts';
import { mayDeleteSimResult } from './mayDeleteSimResult.ts';
import { dataGroupOf, runTreeSettingsSchema } from './run-tree-settings.ts';
import { SpacedTreeRow, simResultRowIndent, TreeInfoEntry } from './SpacedTreeRow.tsx';
import { textColor } from './TraceColor.tsx';
import { TraceColorButton } from './TraceColorButton.tsx';
import { useTreeOverview } from './useTreeOverview.ts';

type ResultListProps = { run: LoadedRunSheet; results: readonly RunSimResult[]; info: readonly TreeInfo[] };

/** The results of a run by type */
export const RunTreeSimResultList = ({ run, results, info }: ResultListProps) => (
  <div className="pl-2">
    {Object.entries(groupBy(results, ({ simType }) => simType ?? '')).map(([type, ofType]) => (
      <RunTreeSimTypeGroup key={type} type={type as EnumSimResultSimType | ''} run={run} results={ofType} />
    ))}
    {info.map((entry) => (
      <TreeInfoEntry key={entry.id} {...entry} />
    ))}
  </div>
);

/**
 * An empty type stands for results without a simulation type. It keeps them in one group, which is
 * labelled "Other".
 */
type TypeGroupProps = { type: EnumSimResultSimType | ''; run: LoadedRunSheet; results: readonly RunSimResult[] };

function RunTreeSimTypeGroup({ type, run, results }: TypeGroupProps) {
  // Run and type together make the key, so the same type under two runs opens and closes
  // separately.
  const key = `group:${run.runSheet._id}:${type}`;
  // A key that the store doesn't know yet counts as closed.
  const isOpen = useTreeOverview((data) => !!data.treeExpandedState[key]);
  const setTreeExpanded = useTreeOverview((data) => data.setTreeExpanded);
  const isInherited = useTreeOverview((data) => data.simColoringMethod === 'INHERIT_FROM_RUN');
  // Looks through the selections of every data group, not just that of this tab, so one plotted
  // result anywhere is enough to give the heading the colour of the run. The selector returns a
  // boolean, as a Set built anew on each call would never equal the one before.
  const isPlotted = useTreeOverview(({ selectedSimulations }) => {
    const ids = new Set(Object.values(selectedSimulations).flat());
    return results.some(({ _id }) => ids.has(_id));
  });
  const toggle = () => setTreeExpanded(key, !isOpen);
  // Results of the same drive file stand next to each other, and those without one come first
  // because an empty text sorts before others. Sorting makes a new array and leaves the prop as it
  // is.
  const inOrder = sortBy(results, [({ simulationDriveFileID }) => simulationDriveFileID ?? '']);
  // The heading stands one step left of its results in both modes: 4 spacers against 5 where
  // colours are inherited, otherwise 3 against 4.
  return (
    <>
      <SpacedTreeRow spacers={isInherited ? simResultRowIndent : simResultRowIndent - 1}>
        <IconButton
          icon={isOpen ? ChevronDown : ChevronRight}
          label="Expand or collapse this sim type group"
          aria-expanded={isOpen}
          onClick={toggle}
        />
        <button
          type="button"
          tabIndex={-1}
          onClick={toggle}
          style={isInherited && isPlotted ? textColor(run.color) : undefined}
          className="truncate"
        >
          {type ? simTypeString(type) : 'Other'}
        </button>
      </SpacedTreeRow>
      {isOpen && inOrder.map((result) => <RunTreeSimResultItem key={result._id} result={result} />)}
    </>
  );
}

function RunTreeSimResultItem({ result }: { result: RunSimResult }) {
  useClock();
  const { _id, createdAt, simType, simulationDriveFile } = result;
  // Falls back to group "A" where the tab has no settings or an empty group name.
  const group = dataGroupOf(useTabConfig(runTreeSettingsSchema));
  // A data group in which nothing has been chosen yet may have no list at all, which counts as not
  // plotted.
  const isPlotted = useTreeOverview((data) => !!data.selectedSimulations[group]?.includes(_id));
  const loaded = useTreeOverview((data) => data.loadedSimResults[_id]);
  const isInherited = useTreeOverview((data) => data.simColoringMethod === 'INHERIT_FROM_RUN');
  const loadSimulation = useTreeOverview((data) => data.loadSimulation);
  const unloadSimulation = useTreeOverview((data) => data.unloadSimulation);
  // Without loaded data there is no colour: the swatch is then an empty frame and the name keeps
  // the normal text colour.
  const color = loaded && effectiveSimResultColor(loaded);
  // Eye button and name share this handler, so both do the same. What loadSimulation returns is
  // dropped on purpose with void.
  const toggle = () => (isPlotted ? unloadSimulation(_id) : void loadSimulation(result, true, group));
  // The first 16 characters of an ISO time end after the minutes, so seconds are cut off, and the
  // T between day and time becomes a space.
  const details = [
    `type: ${simType} `,
    `time: ${convertUtcToLocalTime(createdAt).slice(0, 16).replace('T', ' ')} `,
    `drive file: ${simulationDriveFile?.name ?? ''}`,
  ];

  // Without a type the name comes from the result itself, or is "Simulation" if that is empty too.
  // The type is passed again beside the spread because the check narrows only the local variable,
  // not the property of the result.
  return (
    <SpacedTreeRow spacers={isInherited ? simResultRowIndent + 1 : simResultRowIndent}>
      <SimColor id={_id} color={color} isManual={!!loaded?.manualColor} isPlotted={isPlotted} />
      <DeleteSim result={result} />
      <IconButton
        icon={isPlotted ? Eye : EyeOff}
        label="Click to show/hide sim results for this run"
        aria-pressed={isPlotted}
        className={cn(isPlotted && 'text-accent')}
        onClick={toggle}
      />
      <CustomTooltipWrapper content={details.join('\r\n')} className="flex min-w-0">
        <button type="button" tabIndex={-1} onClick={toggle} style={textColor(color)} className="truncate text-left">
          {simType ? returnSimNameFromSimResult({ ...result, simType }) : result.name || 'Simulation'}
        </button>
      </CustomTooltipWrapper>
    </SpacedTreeRow>
  );
}

type SimColorProps = { id: string; color?: string; isManual: boolean; isPlotted: boolean };

function SimColor({ id, color, isManual, isPlotted }: SimColorProps) {
  const updateSimulationColorById = useTreeOverview((data) => data.updateSimulationColorById);
  const clearSimColor = useTreeOverview((data) => data.clearSimColor);
  // The picker calls this without a colour when somebody resets it, and that clears the manual
  // choice instead of storing an empty one.
  const choose = (hex?: string) => (hex ? updateSimulationColorById(id, hex) : clearSimColor(id));
  return <TraceColorButton color={color} isManual={isManual} disabled={!isPlotted} onChoose={choose} />;
}

/** The live updates take it off the page. */
function DeleteSim({ result }: { result: RunSimResult }) {
  const { isOpen: isAsking, setOpen: setIsAsking } = useOpening();
  const remove = useWrite({
    useMutation: useRemoveSimResultMutation,
    failed: 'Unable to delete the simulation',
  });
  // The dialog is mounted only while it asks. It closes after the promise of the removal is
  // fulfilled, so a rejected one leaves it open.
  return (
    <>
      <IconButton
        icon={Trash2}
        label="Click to delete this sim result"
        disabled={!mayDeleteSimResult(result)}
        className="disabled:cursor-not-allowed"
        onClick={() => setIsAsking(true)}
      />
      {isAsking && (
        <ModalConfirm
          open={isAsking}
          setOpen={setIsAsking}
          confirmButtonLabel="Delete"
          onConfirm={() => remove({ id: result._id }).then(() => setIsAsking(false))}
        >
          Are you sure you want to delete this simulation?
        </ModalConfirm>
      )}
    </>
  );
}
