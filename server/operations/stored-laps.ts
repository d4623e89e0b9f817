import { isSent, lapsOfDistance, type RecordedLap } from '../../src/domain/driven-laps.ts';
import { onceFor } from '../../src/domain/onceFor.ts';
import type { Reader } from '../limits.ts';
import { inOrder } from '../list.ts';
import type { Fields, Stored } from '../store.ts';

/**
 * A lap that is only planned. It is marked with the time that it is planned with, if any: any other time is its own. The
 * mark is the server's own and stays with the lap wherever that goes, so that the lap is planned again when its time is
 * taken back.
 */
export const draftOf = (lap: Fields): Fields => ({ ...lap, draft: { tLapManual: lap.tLapManual } });

/** Nobody has timed this lap or typed its time yet. */
export const isPlanned = (lap: Fields): boolean =>
  !!lap.draft && !isSent(lap) && (lap.tLapManual == null || lap.tLapManual === lap.draft.tLapManual);

/** By this number pages and rules tell planned laps from driven ones. */
export const numberIfDriven = (lap: Fields): number => (isPlanned(lap) ? 0 : (lap.NLapRun ?? 1));

export type StoredLap = Stored & RecordedLap;

/** Whenever a lap changes, those of all runs around it are read several times. */
const recorded = onceFor((lap: Stored): StoredLap => ({ ...lap, NLapRunManual: numberIfDriven(lap) }));

/** The laps of a run in their order, as the rules read them. */
export const recordedLaps = (store: Reader, runSheetID: string): StoredLap[] =>
  inOrder(store.where('Lap', 'runSheetID', runSheetID), 'NLapRun').map(recorded);

/** The laps that the car has done in a run. */
export const lapsDriven = (store: Reader, run: Stored): StoredLap[] =>
  lapsOfDistance({ ...run, laps: recordedLaps(store, run._id) });
