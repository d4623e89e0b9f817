/*
 * Shows the priority of a run as coloured text when folded and as a select when open. One table
 * supplies labels, colours and options. A missing priority and a cleared select both count as
 * PRIO5_NONE, so what is saved here is never null.
 */
import type { EnumRunPlanRunPriority } from '../../../api/generated/enumerations/EnumRunPlanRunPriority.ts';
import { PlainCustomSelect } from '../../../ui/form/PlainCustomSelect.tsx';
import { useIsEditable, usePlannedRun } from '../RunPlannerContext.tsx';
import { DriverWarning } from './RunPlanRunDriver.tsx';
import { useChosen } from './useChosen.ts';
import { useSaveRun } from './useSaveRun.ts';

/**
 * The record type demands an entry for every value of the enumeration, so a new priority fails to
 * compile until it has a label and colour. The order of the entries is the order of the options.
 */
const priorities: Record<EnumRunPlanRunPriority, [label: string, colour: string]> = {
  PRIO1_MAXIMUM: ['1', 'font-semibold text-error'],
  PRIO2_HIGH: ['2', 'font-semibold text-warning'],
  PRIO3_MEDIUM: ['3', 'text-warning'],
  PRIO4_LOW: ['4', 'text-accent'],
  PRIO5_NONE: ['-', ''],
};

/**
 * Object.entries types its keys as plain strings, hence the cast back to the enumeration.
 */
const options = Object.entries(priorities).map(([value, [label]]) => ({
  label,
  value: value as EnumRunPlanRunPriority,
}));

export function RunPlanRunPriority({ runID, isOpen }: { runID: string; isOpen: boolean }) {
  const priority = usePlannedRun(runID, ({ priority }) => priority) ?? 'PRIO5_NONE';
  const isEditable = useIsEditable();
  const save = useSaveRun(runID);
  const chosen = useChosen(runID, 'priority', priority);
  const [label, colour] = priorities[priority];
  if (!isOpen)
    return (
      <span className="flex items-center gap-1">
        <span className={colour}>Priority: {label}</span>
        <DriverWarning runID={runID} />
      </span>
    );
  return (
    <PlainCustomSelect
      select="single"
      nullable
      size="sm"
      spacing="tight"
      label="Priority"
      disabled={!isEditable}
      toolTipText="Select Run Priority"
      status={chosen.status}
      error={chosen.refusal}
      options={options}
      value={chosen.value}
      inputWrapperClassName={colour}
      onChoose={(next) => {
        const priority = next ?? 'PRIO5_NONE';
        save({ priority }, { label: 'Priority', text: priorities[priority][0] });
      }}
    />
  );
}
