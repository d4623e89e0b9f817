/*
 * Shows the fuel of a run at its start and end, and in an open run also the change, the refuelling
 * and the use. The masses are read from the planned run as they are; only the use is worked out
 * here. Editing lies in the refuelling row, which saves a choice and an amount separately.
 */
import { memo, type ReactNode } from 'react';
import { plannedRunPath } from '../../../api/edits/run-plans.ts';
import { cn } from '../../../ui/cn.ts';
import { StyledSelectSmall } from '../../../ui/StyledSelectSmall.tsx';
import { RunPlanField } from '../RunPlanField.tsx';
import { useIsEditable, usePlannedRun } from '../RunPlannerContext.tsx';
import { useChosen } from './useChosen.ts';
import { useSaveRun } from './useSaveRun.ts';

/**
 * Rounds to one decimal: 2.46 becomes 24.6, then 25, then 2.5. A mass of -0.04 rounds to negative
 * zero, which the last part turns into plain 0, as it does with NaN.
 */
const rounded = (mass: number) => Math.round(mass * 10) / 10 || 0;
/** (+2.5), (+0), (-3) */
const changeText = (mass: number) => `(${rounded(mass) < 0 ? '' : '+'}${rounded(mass)})`;
/** Nobody knows what a run burns without a figure for any of its laps, nor what it leaves to the next one. */
const massText = (mass: number | undefined) => mass?.toFixed(1) ?? '-';

/** Fuel in kilograms from the garage to the end of the run. */
export const RunPlanRunFuel = memo(({ runID, isOpen }: { runID: string; isOpen: boolean }) => {
  const start = usePlannedRun(runID, ({ mFuelRunStart }) => mFuelRunStart);
  const end = usePlannedRun(runID, ({ mFuelRunEnd }) => mFuelRunEnd);
  const change = usePlannedRun(runID, ({ mFuelChange }) => mFuelChange);
  const planned = usePlannedRun(runID, ({ consumption }) => consumption);
  // Start less end once both are known, so 60 and 42.5 give 17.5; otherwise the run's own
  // consumption figure. The tests are for undefined, so a mass of 0 counts as known.
  const use = start === undefined || end === undefined ? planned : start - end;
  // An end below zero is marked, as the run would use more than the car holds. An unknown end
  // counts as 0 here and stays unmarked.
  const endValue = (
    <span className={cn('px-1', (end ?? 0) < 0 && 'rounded-sm bg-error-fill text-white')}>{massText(end)}</span>
  );
  if (!isOpen)
    return (
      <>
        <Line label="Start">{massText(start)}</Line>
        <Line label="End">{endValue}</Line>
      </>
    );
  return (
    <div className="flex flex-col gap-1">
      <Line label="Start">
        {massText(start)} {change !== undefined && <span className="text-muted">{changeText(change)}</span>}
      </Line>
      <Refuel runID={runID} />
      <Line label="Use">{massText(use)}</Line>
      <Line label="End">{endValue}</Line>
    </div>
  );
});

const Line = ({ label, children }: { label: string; children: ReactNode }) => (
  <div className="flex justify-between gap-1.5 whitespace-nowrap">
    <span className="text-xs text-muted">{label}</span>
    <span className="text-right">{children}</span>
  </div>
);

function Refuel({ runID }: { runID: string }) {
  const isDrained = usePlannedRun(runID, ({ fuelDrainedBeforeRun }) => fuelDrainedBeforeRun);
  // Read only to mark the field as changed: an amount above 0 does so, a missing one does not. The
  // field itself loads and saves by its path.
  const refuel = usePlannedRun(runID, ({ mFuelRefuel }) => mFuelRefuel);
  const isEditable = useIsEditable();
  const save = useSaveRun(runID);
  // The flag appears as two words: true is "Start", false or missing is "Add". Choosing a word
  // saves the matching boolean, so the option texts and the comparison in the handler must stay
  // the same.
  const drained = useChosen(runID, 'fuelDrainedBeforeRun', isDrained);
  return (
    <div className="flex gap-1">
      <StyledSelectSmall
        aria-label="Fuel is"
        disabled={!isEditable}
        state={drained.state}
        tooltip={drained.refusal}
        value={drained.value ? 'Start' : 'Add'}
        onChange={() => {}}
        onChoose={(choice) => save({ fuelDrainedBeforeRun: choice === 'Start' }, { label: 'Fuel is', text: choice })}
      >
        <option>Start</option>
        <option>Add</option>
      </StyledSelectSmall>
      <RunPlanField
        name="mFuelRefuel"
        path={plannedRunPath(runID, 'mFuelRefuel')}
        aria-label="Refuel"
        type="number"
        unit="kg"
        placeholder="0"
        textAlign="right"
        hasChanged={(refuel ?? 0) > 0}
        className="min-w-0 flex-1"
      />
    </div>
  );
}
