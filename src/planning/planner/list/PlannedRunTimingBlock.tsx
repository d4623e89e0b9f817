/*
 * Shows four times of a run, each in a planned and a live version. A folded run shows one version,
 * chosen by `isLive`; an open one shows both in columns, and above them a field for the wait
 * before the run. Both layouts go through the same `rows`, so an entry added there appears in
 * each.
 */
import { Fragment, memo } from 'react';
import { plannedRunPath } from '../../../api/edits/run-plans.ts';
import { RunPlanField } from '../RunPlanField.tsx';
import { usePlannedRun } from '../RunPlannerContext.tsx';
import { RunPlanRunTimingValue, type TimingEntry } from '../run/RunPlanRunTimingValue.tsx';

/**
 * The order here is the order on screen, and the labels serve as React keys, so they must differ
 * from each other.
 */
const rows: [label: string, plan: TimingEntry, live: TimingEntry][] = [
  ['Start', 'plannedRunStart', 'resolvedRunStart'],
  ['Dur', 'plannedDuration', 'resolvedDuration'],
  ['End', 'plannedRunEnd', 'resolvedRunEnd'],
  ['Left', 'plannedSessionTimeLeft', 'resolvedSessionTimeLeft'],
];

interface PlannedRunTimingBlockProps {
  runID: string;
  isOpen: boolean;
  /** Of a folded run, which shows one of both */
  isLive: boolean;
}

/** When the run begins and ends, as planned and as it turns out. */
export const PlannedRunTimingBlock = memo(({ runID, isOpen, isLive }: PlannedRunTimingBlockProps) => {
  // Four columns hold two pairs of label and value, so Start and Dur share the first line, End and
  // Left the second.
  if (!isOpen)
    return (
      <div className="grid grid-cols-[auto_1fr_auto_1fr] items-center gap-x-1.5 whitespace-nowrap">
        {rows.map(([label, plan, live]) => (
          <Fragment key={label}>
            <span className="text-xs text-muted">{label}</span>
            <RunPlanRunTimingValue runID={runID} entry={isLive ? live : plan} />
          </Fragment>
        ))}
      </div>
    );
  // Three columns here: label, plan, live. The empty span fills the corner above the labels;
  // without it PLAN would stand over them and every later cell would move by one.
  return (
    <div className="flex flex-col gap-1">
      <Wait runID={runID} />
      <div className="grid grid-cols-[auto_1fr_1fr] gap-x-2 *:border-b *:border-line-soft">
        <span />
        <span className="text-right text-2xs font-semibold text-muted">PLAN</span>
        <span className="text-right text-2xs font-semibold text-muted">LIVE</span>
        {rows.map(([label, plan, live]) => (
          <Fragment key={label}>
            <span className="text-xs text-muted">{label}</span>
            <RunPlanRunTimingValue runID={runID} entry={plan} />
            <RunPlanRunTimingValue runID={runID} entry={live} />
          </Fragment>
        ))}
      </div>
    </div>
  );
});

/**
 * Edits the same value for every run; only the label differs, "Wait" for run number 1 and "Garage"
 * for the others.
 */
function Wait({ runID }: { runID: string }) {
  const isFirst = usePlannedRun(runID, ({ NRun }) => NRun === 1);
  const label = isFirst ? 'Wait' : 'Garage';
  return (
    <div className="flex items-center gap-2">
      <span className="text-xs text-muted">{label}:</span>
      <RunPlanField
        name="tWaitBeforeRun"
        path={plannedRunPath(runID, 'tWaitBeforeRun')}
        aria-label={label}
        type="time"
        maxDecimals={0}
        placeholder={0}
        textAlign="right"
        className="min-w-0 flex-1"
      />
    </div>
  );
}
