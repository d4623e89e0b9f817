/*
 * Sets the plan against what was driven in two tables, one for start, end and time left, the other
 * for totals. The figures arrive finished from the planner's context, and the code here only gives
 * them their wording and look through a few small cell helpers.
 */
import type { ReactNode } from 'react';
import { timeStringFromSeconds } from '../../../domain/time.ts';
import { GridStyledTable } from '../../../ui/grid/GridStyledTable.tsx';
import { useRunPlannerContext } from '../RunPlannerContext.tsx';
import { formatSignedDuration } from './formatSignedDuration.tsx';
import { PlannerClock } from './PlannerClock.tsx';

const right = 'text-right';
const figure = (value: ReactNode) => ({ value, cellStyle: right });

/** When the car runs, and what is left of the session then. */
export function RunPlanTimingTable() {
  const data = useRunPlannerContext(({ sessionData }) => sessionData);
  // The name also makes the test id, so "Session" gives "timing-session" and a new wording changes
  // both. The length is coloured by its sign: above 0 as a success, otherwise as an error.
  const row = (name: string, start: number | undefined, end: number | undefined, length: number) => [
    { value: name },
    figure(<PlannerClock time={start} />),
    figure(<PlannerClock time={end} />),
    { value: formatSignedDuration(length, `timing-${name.toLowerCase()}`) },
  ];
  return (
    <GridStyledTable
      headerItems={[
        { label: 'Timing' },
        { label: 'Start', align: right },
        { label: 'End', align: right },
        { label: 'Length/Left', align: right },
      ]}
      rowItems={[
        row('Session', data.sessionStart, data.sessionEnd, data.sessionLength),
        row('Planned', data.plannedStart, data.plannedEnd, data.plannedSessionTimeLeft),
        row('Actual', data.actualStart, data.actualEnd, data.actualSessionTimeLeft),
      ]}
    />
  );
}

/**
 * The number decides only the look, with 0 muted, while the text is what is displayed.
 */
const value = (number: number, text: string) =>
  figure(<span className={number ? undefined : 'text-muted'}>{text}</span>);
/**
 * The zero test uses the plain seconds, since the formatted text would count as true even for no
 * time.
 */
const length = (seconds: number) => value(seconds, timeStringFromSeconds(seconds));
const count = (laps: number) => value(laps, String(laps));
/**
 * Rounds before the test for zero, so whatever reads "0.0" is muted: 0.04 becomes "0.0" and then
 * 0. A missing mass is a muted dash, which keeps it apart from a true zero.
 */
const fuel = (mass: number | undefined) => value(Number(mass?.toFixed(1) ?? 0), mass?.toFixed(1) ?? '-');

/** What is planned beside what was driven. */
export function RunPlanSessionInfoTable() {
  const data = useRunPlannerContext(({ summaryData }) => summaryData);
  return (
    <GridStyledTable
      headerItems={[{ label: 'Session Info' }, { label: 'Planned', align: right }, { label: 'Actual', align: right }]}
      rowItems={[
        [{ value: 'Total laps' }, count(data.plannedTotalLaps), count(data.actualTotalLaps)],
        [{ value: 'Time on track' }, length(data.plannedTimeOnTrack), length(data.actualTimeOnTrack)],
        [{ value: 'Time in garage' }, length(data.plannedTimeInGarage), length(data.actualTimeInGarage)],
        [{ value: 'Fuel Consumption' }, fuel(data.plannedTotalFuel), fuel(data.actualTotalFuel)],
      ]}
    />
  );
}
