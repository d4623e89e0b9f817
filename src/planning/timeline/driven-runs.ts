import { hasBegun, lapsOfUse, type RecordedRun } from '../../domain/driven-laps.ts';
import type { TimelineRun } from './timeline.ts';

type RunSheet = RecordedRun & Pick<TimelineRun, 'endTime' | 'runDescription'> & { NRun?: number | null };

/** What the timeline draws of a car's run sheets in a session: those that have begun. */
export const drivenRuns = (runSheets: readonly RunSheet[], now = Date.now()): TimelineRun[] =>
  runSheets
    .map((run, index) => ({ ...run, NRun: run.NRun ?? index + 1, lapCount: lapsOfUse(run, runSheets, now).length }))
    .filter((run) => hasBegun(run, now));
