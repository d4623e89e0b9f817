import { onceFor } from './onceFor.ts';
import { type Instant, millisecondsOf } from './zones.ts';

type OrderedRun = {
  startTime?: Instant;
  NRun?: number | null;
  NRunTiming?: number | null;
  session?: { tSessionStart?: Instant } | null;
};

const timeOf = (instant: Instant) => {
  const time = millisecondsOf(instant);
  return Number.isNaN(time) ? Number.POSITIVE_INFINITY : time;
};

/** Reading a time takes longer than comparing it, and the analysis pages sort their runs again with each lap. */
const placeOf = onceFor(({ NRun, NRunTiming, session, startTime }: OrderedRun) => [
  timeOf(startTime),
  timeOf(session?.tSessionStart),
  NRunTiming ?? NRun ?? 0,
]);

/** For runs in the order in which they take place. Those that haven't started come last, by session and number. */
export function compareRuns(a: OrderedRun, b: OrderedRun): number {
  const [first, second] = [placeOf(a), placeOf(b)];
  const at = first.findIndex((value, index) => value !== second[index]);
  return at < 0 ? 0 : first[at] < second[at] ? -1 : 1;
}
