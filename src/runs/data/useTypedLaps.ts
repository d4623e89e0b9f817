import { useCallback, useSyncExternalStore } from 'react';
import { editQueue } from '../../api/edits/edits.ts';
import type { RecordedLap } from '../../domain/driven-laps.ts';

/**
 * The times that this person has typed into the laps of a run and the server may not have yet: "lap=69.5", with blanks
 * between. What a planned lap gets with another type has no `text`.
 */
const typedIn = (runSheetID: string): string =>
  editQueue.edits
    .flatMap(({ kind, id, path, value, text, refusal }) => {
      const isTime = kind === 'UpdateRunsheetMutation' && id === runSheetID && path[3] === 'tLapManual';
      return isTime && value !== null && text && !refusal ? `${path[2].replace('_id=', '')}=${value}` : [];
    })
    .join(' ');

export const useTypedLaps = (runSheetID: string): string =>
  useSyncExternalStore(
    editQueue.subscribe,
    useCallback(() => typedIn(runSheetID), [runSheetID]),
  );

/** Only the server knows that such a lap isn't planned any more, and a list of runs has still the time of the plan. */
export function withTypedLaps<Lap extends RecordedLap & { _id: string }>(laps: readonly Lap[], typed: string) {
  if (!typed) return laps;
  const times = new Map(typed.split(' ').map((one) => one.split('=') as [string, string]));
  return laps.map((lap, place) => {
    const time = times.get(lap._id);
    return time ? { ...lap, NLapRunManual: place + 1, tLapManual: Number(time) } : lap;
  });
}
