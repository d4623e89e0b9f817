import type { Store, Stored } from '../store.ts';

/** How many laps the car has done in a run. Runs that were stored before planned laps were told apart count all. */
export const drivenCount = ({ drivenLapCount, lapCount }: Stored): number => drivenLapCount ?? lapCount ?? 0;

/** What is stored with a run tells that it was driven. */
export const isStoredAsDriven = (run: Stored): boolean => !!run.mileage || drivenCount(run) > 0;

/** What the car was built of in a run. */
export const buildOf = (store: Store, { setupID }: Stored): Stored | undefined =>
  store.get('AnyAssembly', store.get('CarSetup', setupID)?.chassisAssemblyID);

/**
 * Whether anybody has driven in this run. Until then it is a plan, and nothing that is changed there was on the car. Older
 * runs don't know what was typed for their car.
 */
export const hasDriven = (store: Store, run: Stored): boolean =>
  isStoredAsDriven(run) || Object.values(buildOf(store, run)?.manualTracking ?? {}).some(Boolean);

/**
 * When a run counts among what else happens to its parts: at its end, or as far as that is known. One that nobody has
 * timed counts from when its first lap was noted, in its place among the others; older ones from the start of the session.
 */
export const countsAt = (store: Store, run: Stored): string =>
  upToTimed(store, run)
    .map((one) => ownDate(store, one))
    .reduceRight((before, date) => (!before || date > before ? date : shifted(before, 1)));

const shifted = (instant: string, milliseconds: number) => new Date(Date.parse(instant) + milliseconds).toISOString();
const isTimed = ({ endTime, startTime }: Stored): boolean => !!(endTime ?? startTime);

/** This run and those driven before it, up to one whose time is known. */
function upToTimed(store: Store, run: Stored): Stored[] {
  const runs: Stored[] = [];
  for (const one of linked(store, run, 'prevRunSheetID')) {
    // What is only planned comes at any time.
    if (one !== run && !hasDriven(store, one)) continue;
    runs.push(one);
    if (isTimed(one) || !one.countsFrom || one.sessionID !== run.sessionID) break;
  }
  return runs;
}

function ownDate(store: Store, run: Stored): string {
  const { endTime, startTime, countsFrom, sessionID, createdAt } = run;
  if (endTime ?? startTime) return endTime ?? startTime;
  const session = store.get('Session', sessionID);
  if (!countsFrom) return session?.tSessionStart ?? createdAt ?? '';
  // Laps may be noted long after they were driven.
  const over = nextStart(store, run) ?? session?.tSessionEnd;
  return over && over < countsFrom ? over : countsFrom;
}

/** Just before the next run of the session that has started, with room for those between them. */
function nextStart(store: Store, run: Stored): string | undefined {
  let ahead = 0;
  for (const { sessionID, startTime } of linked(store, run, 'nextRunSheetID')) {
    if (sessionID !== run.sessionID) break;
    if (startTime) return shifted(startTime, -ahead);
    ahead++;
  }
  return undefined;
}

/** A run and those that follow it one way or the other. They may be linked in a circle. */
export function* linked(store: Store, run: Stored, link: 'nextRunSheetID' | 'prevRunSheetID') {
  const seen = new Set<Stored>();
  for (let one: Stored | undefined = run; one && !seen.has(one); one = store.get('RunSheet', one[link])) {
    seen.add(one);
    yield one;
  }
}
