/*
 * Shows the laps of one run in a single line, with small labels for the actions before and after
 * it and for the waiting time. The laps can be edited only if the run is open and the plan
 * editable; in the other cases a plain strip takes their place. Each part reads its own values by
 * `runID`, so the parent passes no run data down.
 */
import { memo } from 'react';
import { timeStringFromSeconds } from '../../../domain/time.ts';
import { CustomTooltipWrapper } from '../../../ui/CustomTooltipWrapper.tsx';
import { Hourglass, Info, type LucideIcon } from '../../../ui/icons.ts';
import { PlannedRunLapSequenceEditable } from '../laps/PlannedRunLapSequenceEditable.tsx';
import { PlannedRunLapSequenceStrip } from '../laps/PlannedRunLapSequenceStrip.tsx';
import { useIsEditable, usePlannedRun } from '../RunPlannerContext.tsx';

interface PlannedRunSequenceRowProps {
  runID: string;
  isOpen: boolean;
  /** There is room for laps that are edited in place. */
  isWide: boolean;
}

/** The second row of a run: its laps between what is done before and after them. */
export const PlannedRunSequenceRow = memo(({ runID, isOpen, isWide }: PlannedRunSequenceRowProps) => {
  const isEditable = useIsEditable();
  // Without a wait, be it 0 or missing, no pill is shown. The `!!` below matters, as React would
  // print a bare 0 as text.
  const wait = usePlannedRun(runID, ({ tWaitBeforeRun }) => tWaitBeforeRun);
  return (
    <div className="flex min-h-8 min-w-0 items-center gap-1.5 py-0.5">
      <Actions runID={runID} name="actionItemsPreRun" text="Pre" />
      {!!wait && <Pill icon={Hourglass} text={timeStringFromSeconds(wait)} toolTip="Waiting time / garage time" />}
      {isOpen && isEditable ? (
        <PlannedRunLapSequenceEditable runID={runID} isWide={isWide} />
      ) : (
        <PlannedRunLapSequenceStrip runID={runID} />
      )}
      <Actions runID={runID} name="actionItemsPostRun" text="Post" />
    </div>
  );
});

interface ActionsProps {
  runID: string;
  name: 'actionItemsPreRun' | 'actionItemsPostRun';
  text: string;
}

/**
 * Shows nothing when the run has no such list or an empty one: `names` is then undefined or '',
 * and neither draws anything. Otherwise the names are joined, such as "Fuel, Tyres", and appear as
 * the tooltip.
 */
function Actions({ runID, name, text }: ActionsProps) {
  const names = usePlannedRun(runID, (run) => run[name]?.map((item) => item?.name).join(', '));
  return names && <Pill icon={Info} text={text} toolTip={names} />;
}

const Pill = ({ icon: Glyph, text, toolTip }: { icon: LucideIcon; text: string; toolTip: string }) => (
  <CustomTooltipWrapper
    content={toolTip}
    className="inline-flex shrink-0 items-center gap-1 rounded-sm border border-line bg-page px-1.5 text-xs text-text"
  >
    <Glyph size={12} aria-hidden />
    {text}
  </CustomTooltipWrapper>
);
