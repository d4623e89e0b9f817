import type { RunSheetVarsForLinking } from '../../api/generated/types.ts';

/** How a run is called in the lists of runs of an event. */
export function runSheetLinkLabel({ session, NRunTiming, NRun, lapCount, startTime }: RunSheetVarsForLinking): string {
  const start = new Date(startTime ?? '');
  const time = startTime ? `${start.toLocaleTimeString()}, ${start.toLocaleDateString()}` : 'Unknown';
  const name = session?.shortName || session?.name;
  return `Session: ${name} - Run ${NRunTiming} (${NRun}) - Laps: ${lapCount} - Start: ${time}`;
}
