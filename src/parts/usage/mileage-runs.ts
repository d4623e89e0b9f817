import { maxBy, sortBy } from 'es-toolkit';
import { roundDecimal } from '../../domain/numbers.ts';
import { millisecondsOf } from '../../domain/zones.ts';
import type { UsageGroup, UsageRun } from './usage-tree.ts';

/** Somebody has set what the part has run, or started anew: from then on it goes on from there. */
export interface Correction {
  date: string;
  /** metres */
  value: number;
}

interface Counted {
  chassisAssemblyID?: string | null;
  cumulativeValue?: number | null;
  dateResolved?: string | null;
  reset?: boolean | null;
  type?: string | null;
}

/** Also by runs that the person may not see: the part has run them all the same. `cars` are those of the others. */
export function correctionsOf(history: readonly Counted[], cars: readonly { _id: string }[]): Correction[] {
  const shown = new Set<string | null | undefined>(cars.map(({ _id }) => _id));
  return history.flatMap(({ chassisAssemblyID, cumulativeValue, dateResolved: date, reset, type }) => {
    const isHidden = !!chassisAssemblyID && !shown.has(chassisAssemblyID) && cumulativeValue != null;
    if (!date || (!reset && type !== 'OVERRIDE' && !isHidden)) return [];
    return [{ date, value: reset ? 0 : (cumulativeValue ?? 0) }];
  });
}

interface EventRun extends UsageRun {
  eventID: string;
  eventName: string;
}

interface PlottedRun extends EventRun {
  date: string;
  /** from 1 */
  number: number;
  /** What the part had run by then, in metres. */
  cumulative: number;
}

export interface MileageRuns {
  runs: PlottedRun[];
  /** What it has run by now: a correction may have come after the last run. */
  now: number;
  /** What it runs at an event. */
  latestEventMileage: number;
}

const eventsIn = (groups: readonly UsageGroup[]): UsageGroup[] =>
  groups.flatMap((group) => (group.level === 'event' ? [group] : eventsIn(group.groups)));

/** All runs of a part in their order, and the event that it was at last. */
export function collectUsageRuns(tree: readonly UsageGroup[]) {
  const events = eventsIn(tree);
  const driven = events.filter(({ tEventStart, mileage }) => tEventStart && mileage > 0);
  const latest = maxBy(driven, ({ tEventStart }) => millisecondsOf(tEventStart));
  const runs = events.flatMap((event) =>
    event.groups.flatMap((session) =>
      session.runs.map((run): EventRun => ({ ...run, eventID: event.id, eventName: event.name })),
    ),
  );
  return { runs, latestEventMileage: latest?.mileage ?? 0 };
}

/** What a part has run after each of its runs. `now` is what the server says of it. */
export function mileageRuns(
  tree: readonly UsageGroup[],
  corrections: readonly Correction[],
  now?: number | null,
): MileageRuns {
  const { runs, latestEventMileage } = collectUsageRuns(tree);
  const driven = sortBy(
    runs.filter((run): run is EventRun & { date: string } => !!run.date && run.mileage > 0),
    ['date'],
  );
  const inOrder = sortBy(corrections, ['date']);
  let next = 0;
  let cumulative = 0;
  const correct = (until?: string) => {
    for (; next < inOrder.length && (!until || inOrder[next].date <= until); next++) cumulative = inOrder[next].value;
  };
  const plotted = driven.map((run, index): PlottedRun => {
    correct(run.date);
    cumulative += run.mileage;
    return { ...run, number: index + 1, cumulative };
  });
  correct();
  return { runs: plotted, now: now ?? cumulative, latestEventMileage };
}

interface EventMileage {
  id: string;
  name: string;
  date: string;
  total: number;
  cumulative: number;
}

/** Runs of one event that follow each other count together. */
export function eventMileages(runs: readonly PlottedRun[]): EventMileage[] {
  const events: EventMileage[] = [];
  for (const { eventID, eventName, date, mileage, cumulative } of runs) {
    const last = events.at(-1);
    if (last?.id === eventID) Object.assign(last, { total: last.total + mileage, cumulative });
    else events.push({ id: eventID, name: eventName, date: date.slice(0, 10), total: mileage, cumulative });
  }
  return events;
}

export const rounded = (value: number) => roundDecimal(value, 2);
