/*
 * Builds a run's label from its session's name, start number and run numbers, leaving blank what
 * is missing.
 */
import { onceFor } from '../../domain/onceFor.ts';
import { sessionNames } from '../../domain/session-names.ts';
import type { OverviewData } from './overview-data.ts';

type Loaded = OverviewData['loadedRunSheets'];

/**
 * Names are worked out for all loaded sessions together and kept for each `loaded` object.
 */
const namesOf = onceFor((loaded: Loaded) =>
  sessionNames(Object.values(loaded).map(({ runSheet }) => runSheet.session)),
);

/** Of a loaded run, such as "FP1 - #7 - Run 3 (4)" */
export function composeRunLabel(loaded: Loaded, runSheetID: string | null | undefined): string {
  const run = loaded[runSheetID ?? '']?.runSheet;
  if (!run) return '';
  const session = namesOf(loaded).get(run.session?._id ?? '') ?? '';
  return `${session} - #${run.contestant?.startNumber ?? ''} - Run ${run.NRunTiming ?? ''} (${run.NRun ?? ''})`;
}
