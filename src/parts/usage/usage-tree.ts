import { sortBy } from 'es-toolkit';
import type { ChassisAssemblyVarsForTrackingSourceRecordPage } from '../../api/generated/types.ts';
import { aliasValues, inForce } from '../../domain/alias-values.ts';
import { present } from '../../domain/guards.ts';
import { compareNaturally, sortByEventStartTime } from '../../domain/sorting.ts';

export type UsedAssembly = ChassisAssemblyVarsForTrackingSourceRecordPage;

export interface UsageRun {
  /** Of the car that was driven. */
  assemblyID: string;
  name: string;
  start?: string;
  /** When it counts: a run that nobody has timed was driven all the same. */
  date?: string;
  /** metres, as all mileages here */
  mileage: number;
}

/** Where a part has run, from the race series down to each run. Ids are those of the way down, so none is met twice. */
export interface UsageGroup {
  id: string;
  level: 'raceSeries' | 'season' | 'event' | 'session';
  name: string;
  tEventStart?: string | null;
  mileage: number;
  groups: UsageGroup[];
  runs: UsageRun[];
}

export function runDistanceOfAssembly({ trackingSourceRecords }: Pick<UsedAssembly, 'trackingSourceRecords'>): number {
  const record = present(trackingSourceRecords).find(({ trackingSource }) => trackingSource?.name === 'RunDistance');
  return inForce(aliasValues(record?.trackingSource, record?.sources))?.value ?? 0;
}

interface CountedRecord {
  chassisAssemblyID: string | null;
  dateResolved?: string | null;
}

/**
 * The cars that a part has run with. What they have run says the history of the part: a setup that its run has given up
 * for another one still has its car, with what was typed for it. Without a history every car counts.
 */
export function drivenCars(cars: readonly UsedAssembly[], history?: readonly CountedRecord[]): UsedAssembly[] {
  const counted = history && new Set(history.map(({ chassisAssemblyID }) => chassisAssemblyID));
  const hasRun = ({ _id }: UsedAssembly) => !counted || counted.has(_id);
  const runOf = ({ carSetup }: UsedAssembly) => carSetup?.runSheet?._id;
  const runIDs = new Set(cars.filter(hasRun).map(runOf));
  return cars.flatMap((car) => {
    // The setup of a run may be deleted, but what was driven with it stays.
    if (hasRun(car)) return runOf(car) || runDistanceOfAssembly(car) ? car : [];
    return runOf(car) && !runIDs.has(runOf(car)) ? { ...car, trackingSourceRecords: null } : [];
  });
}

const byName = (a: UsageGroup, b: UsageGroup) => compareNaturally(a.name, b.name);
const orders = { raceSeries: byName, season: byName, event: sortByEventStartTime(), session: byName };

/** What lacks a level stands in one group for all that lack it. */
function wayTo({ carSetup }: UsedAssembly) {
  const session = carSetup?.runSheet?.session;
  const event = session?.event;
  const season = event?.season;
  const series = season?.raceSeries;
  return [
    { level: 'raceSeries', id: series?._id, name: series?.name ?? 'unknown race series' },
    { level: 'season', id: season?._id, name: season?.name ?? 'unknown season' },
    { level: 'event', id: event?._id, name: event?.name ?? 'unknown event', tEventStart: event?.tEventStart },
    { level: 'session', id: session?._id, name: session?.shortName ?? 'unknown session' },
  ] as const;
}

export function buildUsageTree(
  assemblies: readonly UsedAssembly[],
  history: readonly CountedRecord[] = [],
): UsageGroup[] {
  const dates = new Map(history.map(({ chassisAssemblyID, dateResolved }) => [chassisAssemblyID, dateResolved]));
  const top: UsageGroup[] = [];
  for (const assembly of assemblies) {
    const { NRun, startTime, startTimeLTS, startTimeManual, session } = assembly.carSetup?.runSheet ?? {};
    const mileage = runDistanceOfAssembly(assembly);
    let [groups, path] = [top, ''];
    let last: UsageGroup | undefined;
    for (const { id, ...step } of wayTo(assembly)) {
      path += `/${id ?? 'unknown'}`;
      let group = groups.find((one) => one.id === path);
      if (!group) {
        group = { ...step, id: path, mileage: 0, groups: [], runs: [] };
        groups.push(group);
      }
      group.mileage += mileage;
      groups = group.groups;
      last = group;
    }
    const start = startTime ?? startTimeLTS ?? startTimeManual ?? undefined;
    last?.runs.push({
      assemblyID: assembly._id,
      name: `${session?.shortName ?? ''} - Run ${NRun ?? ''}`,
      start,
      date: start ?? dates.get(assembly._id) ?? session?.tSessionStart ?? session?.event?.tEventStart ?? undefined,
      mileage,
    });
  }
  return inOrder(top);
}

/** A run that nobody has timed stands behind the others. */
const inOrder = (groups: UsageGroup[]): UsageGroup[] =>
  groups
    .map((group) => ({
      ...group,
      groups: inOrder(group.groups),
      runs: sortBy(group.runs, [({ start }) => start ?? '~']),
    }))
    .sort((a, b) => orders[a.level](a, b));
