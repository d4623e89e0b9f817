import type { RunSheetVarsForLinking } from '../api/generated/types.ts';

type LabelledRun = Pick<RunSheetVarsForLinking, 'session' | 'NRunTiming' | 'NRun' | 'lapCount' | 'startTime'>;

/** How a run is called in the lists of runs of an event. */
export function runSheetLinkLabel({ session, NRunTiming, NRun, lapCount, startTime }: LabelledRun): string {
  const start = new Date(startTime ?? '');
  const time = startTime ? `${start.toLocaleTimeString()}, ${start.toLocaleDateString()}` : 'Unknown';
  const name = session?.shortName || session?.name;
  return `Session: ${name} - Run ${NRunTiming} (${NRun}) - Laps: ${lapCount} - Start: ${time}`;
}
