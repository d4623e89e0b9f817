import { inOrder } from '../list.ts';
import type { Fields, Store, Stored } from '../store.ts';
import { seenAt, timeOf } from './lap-times.ts';

/**
 * A lap that is only planned. It is marked with the time that it is planned with, which says nothing of what was driven. The
 * mark is the server's own and stays with the lap wherever that goes.
 */
export const draftOf = (lap: Fields): Fields => ({ ...lap, draft: { tLapManual: lap.tLapManual } });

/** Somebody has timed this lap, or typed its time: it was driven. */
export const hasOwnTime = (lap: Fields): boolean =>
  lap.tLapMax != null || !!seenAt(lap) || (timeOf(lap) != null && timeOf(lap) !== lap.draft?.tLapManual);

/**
 * The laps of a run that the car has done. Drafted ones are driven up to the last lap with a time of its own, and where no
 * lap has one, all at once when the run starts.
 */
export function drivenLaps(store: Store, { _id, startTime }: Stored): Stored[] {
  const laps = inOrder(store.where('Lap', 'runSheetID', _id), 'NLapRun');
  const last = laps.findLastIndex(hasOwnTime);
  const areAllDriven = last < 0 && startTime;
  return laps.filter(({ draft }, place) => !draft || areAllDriven || place <= last);
}
