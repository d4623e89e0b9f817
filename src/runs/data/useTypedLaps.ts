import { useCallback, useSyncExternalStore } from 'react';
import { editQueue } from '../../api/edits/edits.ts';
import type { RecordedLap } from '../../domain/driven-laps.ts';

/**
 * The laps of a run into which this person has typed a time that the server may not have yet, by their ids with blanks
 * between. What a planned lap gets with another type has no `text`.
 */
const typedIn = (runSheetID: string): string =>
  editQueue.edits
    .flatMap(({ kind, id, path, value, text, refusal }) => {
      const isTime = kind === 'UpdateRunsheetMutation' && id === runSheetID && path[3] === 'tLapManual';
      return isTime && value !== null && text && !refusal ? path[2].replace('_id=', '') : [];
    })
    .join(' ');

export const useTypedLaps = (runSheetID: string): string =>
  useSyncExternalStore(
    editQueue.subscribe,
    useCallback(() => typedIn(runSheetID), [runSheetID]),
  );

/** Only the server knows that such a lap isn't planned any more. */
export const withTypedLaps = <Lap extends RecordedLap & { _id: string }>(laps: readonly Lap[], typed: string) =>
  typed ? laps.map((lap, place) => (typed.includes(lap._id) ? { ...lap, NLapRunManual: place + 1 } : lap)) : laps;
