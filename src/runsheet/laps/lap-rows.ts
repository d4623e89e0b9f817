import { lapsOfDistance, type RecordedRun } from '../../domain/driven-laps.ts';
import {
  afterLap,
  consumptionOfLayout,
  mergeLayoutConsumptions,
  type WithConsumptions,
} from '../../domain/lap-consumption.ts';
import type { Lap, RunSheet } from '../../runs/data/run-sheet.ts';
import { getLapEndTime, getLapStartTime, getLapTime, runStart } from './lap-times.ts';

/** A lap of the run, or an empty row after them, which has no `_id`. */
export type ShownLap = Partial<Lap>;

/** Masses in kg, charges as shares; the quotients are exact, see `wholePushLaps`. */
export interface LapTableRow extends ShownLap {
  mFuelLapStartCalculated: number;
  rSoCLapStartCalculated: number;
  rEnergyLapStartCalculated: number;
  /** May be negative: a wrong consumption shows by this. */
  mFuelLapEndCalculated: number;
  rSoCLapEndCalculated: number;
  rEnergyLapEndCalculated: number;
  pushLapsRemainingFuel: number;
  pushLapsRemainingSoC: number;
  pushLapsRemainingEnergy: number;
  /** The lap was taken for a push lap. */
  usePushLapFuel: boolean;
  usePushLapSoC: boolean;
  usePushLapEnergy: boolean;
  lapStartsAfterSessionEnd: boolean;
  lapEndsAfterSessionEnd: boolean;
}

/** A quotient of 2.9999999 counts as 3; nothing for one that is not finite. */
export const wholePushLaps = (laps: number | null | undefined): number | undefined =>
  Number.isFinite(laps) ? Math.floor(Number((laps as number).toFixed(6))) : undefined;

interface RowsToShow {
  laps: readonly Lap[];
  event?: WithConsumptions | null;
  runSheet?: (WithConsumptions & Pick<RunSheet, 'mFuelRunStart'>) | null;
  /** Rows to type laps in, with what was typed and has not arrived. */
  entries: readonly { typed?: ShownLap }[];
  /** Also shows the laps that the fuel still allows. */
  showGhostLaps?: boolean;
}

/** The laps, and empty rows after them that are numbered on and carry the last lap's layout. */
export function appendGhostLaps({ laps, event, runSheet, entries, showGhostLaps }: RowsToShow): ShownLap[] {
  const last = laps.at(-1);
  const highest = laps.length ? Math.max(...laps.map(({ NLapRun }) => NLapRun || -1)) : 0;
  const layout = { trackLayout: last?.trackLayout ?? null, trackLayoutID: last?.trackLayoutID ?? null };
  let count = entries.length;
  if (showGhostLaps) {
    const perLap = consumptionOfLayout(mergeLayoutConsumptions(event, runSheet), layout.trackLayoutID)?.fuelRequired;
    const allowed = wholePushLaps((runSheet?.mFuelRunStart ?? 0) / (perLap?.PUSH ?? Number.NaN)) ?? 0;
    count = Math.max(entries.length, Math.min(allowed - laps.length, MAX_GHOSTS));
  }
  const empty = Array.from({ length: count }, (_, place) => {
    const NLapRun = highest + place + 1;
    const typed = entries[place]?.typed;
    // A lap that waits for the connection was added by hand, whatever was typed of it.
    const added = typed && { ...typed, NLapRunManual: NLapRun };
    return { NLapRun, lapType: null, BPitIn: false, BPitOut: false, ...layout, ...added };
  });
  return [...laps, ...empty];
}

/** A consumption typed with its point in the wrong place must not fill the page. */
const MAX_GHOSTS = 200;

const nothingTaken = { usePushLapFuel: false, usePushLapSoC: false, usePushLapEnergy: false };

type RunOfRows = WithConsumptions &
  Pick<RecordedRun, 'startTime'> &
  Pick<RunSheet, 'mFuelRunStart' | 'rSOCRunStart' | 'rEnergyRunStart' | 'startTimeLTS' | 'startTimeManual'> & {
    session?: { tSessionEnd?: string | null } | null;
  };

/** How many of the rows, from the first on, are laps that were driven. Those that nobody has typed in yet are none. */
function countDriven(rows: readonly ShownLap[], startTime: RecordedRun['startTime']): number {
  const laps = rows.filter(({ _id, NLapRunManual }) => _id || NLapRunManual);
  return lapsOfDistance({ startTime, laps }).length;
}

/**
 * Works from the run's start through all laps, so a value typed for the end of one carries on into the next. Once the run
 * `isClosed`, laps that nobody drove take nothing.
 */
export function calculateLapEnergyRows(
  event: WithConsumptions | null | undefined,
  rows: readonly ShownLap[],
  runSheet?: Partial<RunOfRows> | null,
  isClosed = false,
): LapTableRow[] {
  const consumptions = mergeLayoutConsumptions(event, runSheet);
  const sessionEnd = Date.parse(runSheet?.session?.tSessionEnd ?? '');
  const taking = isClosed ? countDriven(rows, runSheet?.startTime) : rows.length;
  let left = {
    fuel: runSheet?.mFuelRunStart ?? 0,
    charge: runSheet?.rSOCRunStart ?? 0,
    energy: runSheet?.rEnergyRunStart ?? 0,
  };
  let previousEnd = runStart(runSheet as RunOfRows);

  return rows.map((lap, index) => {
    const start = getLapStartTime(lap, previousEnd);
    const end = lap.tDay ? Date.parse(lap.tDay) : start + getLapTime(lap) * 1000;
    previousEnd = getLapEndTime(lap, previousEnd);

    const layout = consumptionOfLayout(consumptions, lap.trackLayoutID);
    const before = left;
    const after = index < taking ? afterLap(before, lap, layout) : { ...before, ...nothingTaken };
    const { fuel, charge, energy, ...usedPush } = after;
    left = after;

    return {
      ...lap,
      mFuelLapStartCalculated: before.fuel,
      rSoCLapStartCalculated: before.charge,
      rEnergyLapStartCalculated: before.energy,
      mFuelLapEndCalculated: fuel,
      rSoCLapEndCalculated: charge,
      rEnergyLapEndCalculated: energy,
      pushLapsRemainingFuel: fuel / (layout?.fuelRequired.PUSH ?? Number.NaN),
      pushLapsRemainingSoC: charge / (layout?.SoCRequired.PUSH ?? Number.NaN),
      pushLapsRemainingEnergy: energy / (layout?.energyRequired.PUSH ?? Number.NaN),
      ...usedPush,
      lapStartsAfterSessionEnd: start > sessionEnd,
      lapEndsAfterSessionEnd: end > sessionEnd,
    };
  });
}
