/*
 * Offers the planner's run sheets in a select and saves the chosen ID on the planned run, or null
 * for no override.
 */
import { useMemo } from 'react';
import { PlainCustomSelect } from '../../../ui/form/PlainCustomSelect.tsx';
import { useIsEditable, usePlannedRun, useRunPlannerContext } from '../RunPlannerContext.tsx';
import { useChosen } from './useChosen.ts';
import { useSaveRun } from './useSaveRun.ts';

/** Links the run with the run sheet that was driven for it, where their numbers don't tell. */
export function RunPlanRunAssignRunSelect({ runID }: { runID: string }) {
  const runSheetID = usePlannedRun(runID, ({ runSheetID }) => runSheetID);
  const linked = usePlannedRun(runID, ({ runSheet }) => runSheet?.NRunTiming);
  // Packs the sheets into one string, such as "a1 3,b2 -", because strings compare by value while
  // a mapped array is a new one each time and would defeat the memo below. This relies on IDs
  // without commas or spaces.
  const numbers = useRunPlannerContext(({ runSheets }) =>
    runSheets.map(({ _id, NRunTiming }) => `${_id} ${NRunTiming ?? '-'}`).join(),
  );
  const options = useMemo(() => {
    // Splitting an empty string yields one empty piece, which would become an option without a
    // sheet, hence the check.
    const runSheets = numbers ? numbers.split(',').map((text) => text.split(' ')) : [];
    // A linked sheet that is not in the list is appended with the number known from the run, so
    // that the select has an option for its value.
    const isMissing = runSheetID && runSheets.every(([id]) => id !== runSheetID);
    return [
      { label: 'No Override', value: null },
      ...[...runSheets, ...(isMissing ? [[runSheetID, `${linked ?? '-'}`]] : [])].map(([value, number]) => ({
        label: `Run ${number}`,
        value,
      })),
    ];
  }, [numbers, runSheetID, linked]);
  const isEditable = useIsEditable();
  const save = useSaveRun(runID);
  const chosen = useChosen(runID, 'runSheetID', runSheetID);
  return (
    <PlainCustomSelect<string | null>
      select="single"
      nullable
      size="sm"
      spacing="tight"
      label="Assign Run"
      disabled={!isEditable}
      toolTipText="Select the actual runsheet you want to link with this plan for updated timing"
      status={chosen.status}
      error={chosen.refusal}
      options={options}
      value={chosen.value ?? null}
      onChoose={(runSheetID) => {
        const text = options.find(({ value }) => value === runSheetID)?.label;
        save({ runSheetID }, { label: 'Assign Run', text });
      }}
    />
  );
}
