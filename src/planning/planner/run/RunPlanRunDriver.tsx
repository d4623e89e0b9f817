/*
 * Shows the planned driver of a run, as a select or as plain text, with a warning beside it when
 * the run sheet names somebody else. The drivers on offer come from the planner context, the
 * planned one also from the run itself, and both forms use the second source when the first lacks
 * the driver. The edit goes out through the run's save function with the label of the choice.
 */
import { sortBy } from 'es-toolkit';
import { type Ref, useMemo } from 'react';
import { driverName } from '../../../domain/names.ts';
import { CustomTooltipWrapper } from '../../../ui/CustomTooltipWrapper.tsx';
import { PlainCustomSelect } from '../../../ui/form/PlainCustomSelect.tsx';
import { TriangleAlert } from '../../../ui/icons.ts';
import { useIsEditable, usePlannedRun, useRunPlannerContext } from '../RunPlannerContext.tsx';
import { useChosen } from './useChosen.ts';
import { useSaveRun } from './useSaveRun.ts';

/**
 * The text serves as tooltip and as accessible name, so the icon tells the same to those who
 * cannot see it.
 */
export const RunWarning = ({ text }: { text: string }) => (
  <CustomTooltipWrapper content={text}>
    <TriangleAlert
      size={14}
      role="img"
      aria-label={text}
      className="shrink-0 rounded-sm bg-warning-soft text-warning"
    />
  </CustomTooltipWrapper>
);

/** Who drives, if not the one that was planned. */
export function DriverWarning({ runID }: { runID: string }) {
  const planned = usePlannedRun(runID, ({ selectedDriverID }) => selectedDriverID);
  const driven = usePlannedRun(runID, ({ resolvedRunSheet }) => resolvedRunSheet?.driverID);
  const name = usePlannedRun(runID, ({ resolvedRunSheet }) => driverName(resolvedRunSheet?.driver));
  // Needs both IDs: without a planned driver or a driver on the run sheet there is nothing that
  // could disagree.
  if (!planned || !driven || planned === driven) return null;
  return <RunWarning text={`Selected driver does not match run (${name})`} />;
}

/** Those on offer, and the planned one in any case. */
function useDriverOptions(runID: string) {
  const drivers = useRunPlannerContext(({ drivers }) => drivers);
  const planned = usePlannedRun(runID, ({ selectedDriver }) => selectedDriver);
  return useMemo(() => {
    // An empty list passes this test too, so the planned driver is still an option when no others
    // are on offer.
    const isMissing = planned?._id && drivers.every(({ _id }) => _id !== planned._id);
    // Sorts by name even where the label shows the acronym. The appended driver gets a null colour
    // to have the same shape as the others.
    const all = sortBy([...drivers, ...(isMissing ? [{ ...planned, displayColor: null }] : [])], ['name']);
    return [
      { label: 'No Driver', value: null },
      ...all.map(({ _id, acronym, name, displayColor }) => ({
        label: acronym || name || '',
        value: _id,
        backgroundColor: displayColor,
      })),
    ];
  }, [drivers, planned]);
}

export function RunPlanRunDriverSelect({ runID, ref }: { runID: string; ref?: Ref<HTMLButtonElement> }) {
  const driverID = usePlannedRun(runID, ({ selectedDriverID }) => selectedDriverID);
  // The list has at least the entry for no driver, so a length of 1 means that nobody is on offer,
  // and the tooltip then asks for drivers to be added.
  const options = useDriverOptions(runID);
  const isEditable = useIsEditable();
  const save = useSaveRun(runID);
  const chosen = useChosen(runID, 'selectedDriverID', driverID);
  return (
    <div className="flex items-center gap-1">
      <PlainCustomSelect<string | null>
        ref={ref}
        select="single"
        nullable
        size="sm"
        spacing="tight"
        aria-label="Driver"
        disabled={!isEditable}
        toolTipText={options.length > 1 ? undefined : 'Please add drivers to your contestant'}
        status={chosen.status}
        error={chosen.refusal}
        options={options}
        value={chosen.value ?? null}
        onChoose={(selectedDriverID) => {
          const text = options.find(({ value }) => value === selectedDriverID)?.label;
          save({ selectedDriverID }, { label: 'Driver', text });
        }}
      />
      <DriverWarning runID={runID} />
    </div>
  );
}

/** The planned driver in a folded run. */
export function DriverName({ runID }: { runID: string }) {
  const driverID = usePlannedRun(runID, ({ selectedDriverID }) => selectedDriverID);
  const known = usePlannedRun(runID, ({ selectedDriver }) => selectedDriver);
  const offered = useRunPlannerContext(({ drivers }) => drivers.find(({ _id }) => _id === driverID));
  // The record on the run counts only if its ID is the selected one. With the ID b and a record
  // for a, the name of a would be wrong, so unless b is on offer the run shows no driver.
  const driver = offered ?? (known?._id === driverID ? known : undefined);
  const name = driverName(driver);
  return (
    <span className="flex items-center gap-1">
      {name ? <span className="text-md font-semibold">{name}</span> : <i>No Driver</i>}
      <DriverWarning runID={runID} />
    </span>
  );
}
