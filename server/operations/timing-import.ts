import { lapTypesByPit } from '../../src/domain/lap-types.ts';
import type { Operations } from '../context.ts';
import { mayEditRunSheet } from '../rights.ts';
import type { Fields, Stored } from '../store.ts';
import { find, newId, remove, update } from '../write.ts';
import { timeOf } from './lap-times.ts';
import { appendLaps, lapsOf } from './laps.ts';
import { startRun } from './run-sheets.ts';
import { runsBeside } from './runs-of-car.ts';
import { isPlanned } from './stored-laps.ts';

/** Of one car in one session. A run looks at those before it, so thousands would keep everybody waiting. */
const MOST_RUNS = 500;

export const operations: Operations = {
  /** Laps keep their comments: those of a run that is known get new times, by their place in it. */
  applyTimingImport({ sessionID, contestantID, runs }, context) {
    const { store } = context;
    if (runs.length > MOST_RUNS) throw new Error(`No car has more than ${MOST_RUNS} runs in a session`);
    const teamID = find(context, 'Contestant', contestantID).teamID;
    find(context, 'Session', sessionID);
    const known = runsBeside(store, { sessionID, contestantID });
    const updatedRunSheetIDs: string[] = [];
    const createdRunSheetIDs: string[] = [];
    let removedLapCount = 0;
    for (const { NRun, laps: imported } of runs as { NRun: number; laps?: Fields[] | null }[]) {
      const laps = imported ?? [];
      let runSheet = known.find((run) => run.NRun === NRun);
      if (runSheet?.isLocked) throw new Error(`Run ${NRun} is locked`);
      if (runSheet && !mayEditRunSheet(context, runSheet)) throw new Error(`You may not edit run ${NRun}`);
      if (runSheet) updatedRunSheetIDs.push(runSheet._id);
      else {
        runSheet = startRun(context, { sessionID, contestantID, teamID, NRun, NRunTiming: NRun });
        createdRunSheetIDs.push(runSheet._id);
      }
      const before = lapsOf(context, runSheet._id);
      laps.slice(0, before.length).forEach((lap, index) => {
        update(context, 'Lap', before[index]._id, timed(before[index], lap));
      });
      for (const lap of before.slice(laps.length)) remove(context, 'Lap', lap._id);
      removedLapCount += Math.max(0, before.length - laps.length);
      appendLaps(
        context,
        runSheet._id,
        laps.slice(before.length).map((lap) => timed(undefined, lap)),
      );
      update(context, 'RunSheet', runSheet._id, spanOf(laps));
    }
    return { success: true, updatedRunSheetIDs, createdRunSheetIDs, removedLapCount };
  },
};

/** When the run began and ended. `tDay` is the end of a lap. */
function spanOf(laps: Fields[]): Fields {
  const [first, last] = [laps[0], laps.at(-1)];
  const begun = first?.tDay && Date.parse(first.tDay) - 1000 * (timeOf(first) ?? 0);
  return { startTimeLTS: begun ? new Date(begun).toISOString() : null, endTimeLTS: last?.tDay ?? null };
}

/** The imported values, also as what the lap-time service says of this lap. It is planned no longer. */
function timed(before: Stored | undefined, lap: Fields): Fields {
  const { tDay, tLapMax, tSectorsTiming, BPitIn, BPitOut } = lap;
  const pitType = BPitIn && BPitOut ? 'OUTIN' : BPitIn ? 'IN' : BPitOut ? 'OUT' : null;
  const isNoPitLap = BPitIn === false && BPitOut === false;
  const isTyped = pitType || (isNoPitLap && lapTypesByPit.includes(before?.lapType));
  const others = (before?.data ?? []).filter(({ source }: Fields) => source !== 'LAPTIME_SERVICE');
  const data = [...others, { _id: newId(), source: 'LAPTIME_SERVICE', tDay, tLapMax, tSectors: tSectorsTiming }];
  return {
    ...lap,
    draft: null,
    // Where the service has missed the time, that of the plan must not stand for it.
    ...(before && isPlanned(before) && { tLapManual: null }),
    tDayPitIn: null,
    tDayPitOut: null,
    ...(isTyped && { lapType: pitType }),
    data,
  };
}
