import type { ApplyTimingImportRunInput } from '../../api/generated/types.ts';
import { isSkipped, type RecordedRun } from '../../domain/driven-laps.ts';
import type { ImportedRun } from './imported-cars.ts';

type Runs = readonly ImportedRun[];

/** Laps that are stored now and have none to take their place. */
export const countLapsToBeRemoved = (
  runs: Runs,
  runSheets: readonly { NRun?: number | null; laps?: readonly unknown[] | null }[],
) =>
  runs.reduce((sum, { NRun, laps }) => {
    const stored = runSheets.find((runSheet) => runSheet.NRun === NRun)?.laps?.length ?? 0;
    return sum + Math.max(0, stored - laps.length);
  }, 0);

/** Runs that get laps though the car has left them out. The file counts on without them: its laps may be a later run's. */
export const skippedRuns = <Run extends RecordedRun & { NRun?: number | null }>(
  runs: Runs,
  runSheets: readonly Run[],
) =>
  runSheets.filter(
    (runSheet) =>
      runs.some(({ NRun, laps }) => NRun === runSheet.NRun && laps.length > 0) && isSkipped(runSheet, runSheets),
  );

export const toApplyTimingImportRuns = (runs: Runs): ApplyTimingImportRunInput[] =>
  runs.map(({ NRun, laps }) => ({
    NRun,
    laps: laps.map(({ tLapMax, tSectorsTiming, tDay, BPitIn, BPitOut }, index) => ({
      NLapRun: index + 1,
      tLapMax,
      tSectorsTiming,
      tDay: Number.isNaN(tDay.getTime()) ? null : tDay.toISOString(),
      BPitIn,
      BPitOut,
    })),
  }));
