import { noise, round } from './add.ts';
import { consumptionOf, lapTimesOf } from './championship.ts';

interface Run {
  /** Differs from run to run, so that no two are alike. */
  seed: number;
  start: Date;
  /** A push lap on fresh tyres, s. */
  tPush: number;
  isElectric: boolean;
  /** Fuel mass (kg) or state of charge when the car leaves the pits. */
  energy: number;
  /** What was driven on these tyres before. */
  tyreAge: number;
  /** Laps of the session before this run. */
  lapsBefore: number;
  trackLayoutID: string;
}

const LAPS = 20;
const SECTORS = [0.304, 0.391, 0.305];

/** A run out of the pits and back, with a lap to cool down or a slow zone in the middle. */
function lapTypeOf(lap: number, seed: number): string {
  if (lap === 1) return 'OUT';
  if (lap === 2) return 'PREP';
  if (lap === LAPS) return 'IN';
  if (seed % 4 === 3 && (lap === 12 || lap === 13)) return 'FCY';
  return lap === 9 && seed % 2 === 0 ? 'COOL' : 'PUSH';
}

export function lapsOf({ seed, start, tPush, isElectric, energy, tyreAge, lapsBefore, trackLayoutID }: Run) {
  const required = consumptionOf(isElectric);
  const expectedOf = lapTimesOf(tPush);
  let time = start.getTime();
  let left = energy;
  return Array.from({ length: LAPS }, (_, index) => {
    const NLapRun = index + 1;
    const lapType = lapTypeOf(NLapRun, seed);
    const luck = (place: number) => noise(seed * 1000 + index * 10 + place);
    const age = tyreAge + index;
    // Tyres lose a little more with every lap; a lighter car wins some of it back.
    const worn = 0.03 * age + 0.0006 * age ** 2;
    const lighter = isElectric ? 0 : 0.028 * (energy - left);
    const expected = expectedOf[lapType] + worn - lighter;
    const tSectors = SECTORS.map((part, sector) => round(expected * part + 0.09 * luck(sector), 3));
    const tLap = round(
      tSectors.reduce((sum, sector) => sum + sector, 0),
      3,
    );
    const used = round(required[lapType] * (1 + 0.015 * luck(4)), isElectric ? 4 : 3);
    const [before, after] = [left, round(left - used, isElectric ? 4 : 3)];
    time += tLap * 1000;
    const tDay = new Date(time).toISOString();
    left = after;
    const vCarLapMax = round((isElectric ? 62 : 74.5) + 0.6 * luck(5) - (expectedOf[lapType] > tPush + 10 ? 9 : 0), 2);
    const pTyreFL = round(175_000 + 1600 * Math.min(index, 9) + 400 * luck(9), 0);
    return {
      NLapRun,
      NLapSession: lapsBefore + NLapRun,
      NLapStint: NLapRun,
      lapType,
      trackLayoutID,
      BPitOut: lapType === 'OUT',
      BPitIn: lapType === 'IN',
      tDay,
      ...(lapType === 'IN' && { tDayPitIn: tDay }),
      tLapMax: tLap,
      tSectorsTiming: tSectors,
      vCarLapMax,
      vCarSectors: [0.86, 1, 0.91].map((part) => round(vCarLapMax * part, 2)),
      ...(lapType === 'FCY' && { raceControlMessage: 'Full course yellow' }),
      ...(lapType === 'COOL' && { lapComment: 'Cool down, then one more' }),
      ...(isElectric
        ? { rSOCLapStart: before, rSOCLapEnd: after, rSOCConsumptionThisLap: used, TCell: round(305 + 0.8 * index, 1) }
        : {
            mFuelLapStart: before,
            mFuelLapEnd: after,
            mFuelConsumptionThisLap: used,
            fuelConsumptionThisLap: used,
          }),
      lapKPI: {
        vCar: { Lap: { Max: vCarLapMax } },
        pTyreFL: { Lap: { Mean: round(pTyreFL / 100_000, 3) } },
        TBrakeDiscFMax: round(790 + 6 * index + 20 * luck(6), 0),
        rThrottleFull: round(0.58 + 0.02 * luck(7), 3),
        aUndersteer: round(0.021 + 0.0009 * index + 0.002 * luck(8), 4),
        pTyreFLAvg: pTyreFL,
      },
      data: [{ source: 'LAPTIME_SERVICE', tLapMax: tLap, tSectors, tDay }],
    };
  });
}
