/*
 * Shows one timing entry of a run, either as a length in seconds or as a time of day in the
 * track's time zone, with a colour for its state.
 */
import { timeStringFromSeconds } from '../../../domain/time.ts';
import { cn } from '../../../ui/cn.ts';
import { DisplayTime } from '../../../ui/domain/DisplayTime.tsx';
import type { MergedRunPlanRun } from '../data/run-plan.ts';
import { usePlannedRun, useRunPlannerContext } from '../RunPlannerContext.tsx';

export type TimingEntry = keyof MergedRunPlanRun['warning'];

interface RunPlanRunTimingValueProps {
  runID: string;
  entry: TimingEntry;
}

/**
 * The name of the entry decides the format, so a new entry that holds seconds needs "Duration" or
 * "Left" in its name; otherwise its number is taken for a date.
 */
const isLength = (entry: TimingEntry) => /Duration|Left/.test(entry);

/** One time of a run, red where it lies after the session. */
export function RunPlanRunTimingValue({ runID, entry }: RunPlanRunTimingValueProps) {
  // Turns dates into milliseconds, since two Date objects for the same moment are not equal but
  // their numbers are.
  const value = usePlannedRun(runID, (run) => {
    const time = run[entry];
    return time instanceof Date ? time.getTime() : time;
  });
  const isLate = usePlannedRun(runID, ({ warning }) => warning[entry]);
  const trackTimeZone = useRunPlannerContext(({ trackTimeZone }) => trackTimeZone);
  // The first match wins: a missing or zero value is muted even with a warning, and a late one is
  // red even if it is a resolved entry.
  const colour = cn(
    'block text-right tabular-nums',
    !value ? 'text-muted' : isLate ? 'font-semibold text-error' : entry.startsWith('resolved') && 'text-accent',
  );
  if (isLength(entry))
    return <span className={colour}>{Number.isFinite(value) ? timeStringFromSeconds(value) : '00:00:00'}</span>;
  return (
    <DisplayTime
      dateTime={Number.isFinite(value) ? new Date(value as number) : null}
      timeFormat="TIME"
      showSeconds
      useUserPreference
      trackTimeZone={trackTimeZone}
      classNames={colour}
    />
  );
}
