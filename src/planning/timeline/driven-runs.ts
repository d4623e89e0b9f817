import { hasBegun, type RecordedRun } from '../../domain/driven-laps.ts';
import { progressOf } from '../../domain/run-plan.ts';
import { type Instant, millisecondsOf } from '../../domain/zones.ts';
import type { TimelineRun } from './timeline.ts';

type RunSheet = RecordedRun & Pick<TimelineRun, 'endTime' | 'runDescription'> & { NRun?: number | null };

/** What the timeline draws of a car's run sheets in a session: those that have begun, with all laps that may still come. */
export function drivenRuns(runSheets: readonly RunSheet[], tSessionEnd: Instant, now = Date.now()): TimelineRun[] {
  return runSheets
    .map((run, index) => {
      const { isDone, laps } = progressOf(run, runSheets, millisecondsOf(tSessionEnd), now);
      return { ...run, NRun: run.NRun ?? index + 1, lapCount: (isDone ? laps : (run.laps ?? [])).length };
    })
    .filter((run) => hasBegun(run, now));
}
