/** Hours of today. */
export const sessions = [
  { name: 'Free Practice 1', shortName: 'FP1', from: 7, to: 9.5 },
  { name: 'Free Practice 2', shortName: 'FP2', from: 10.5, to: 12 },
  { name: 'Free Practice 3', shortName: 'FP3', from: 13, to: 14 },
  { name: 'Qualifying', shortName: 'Q', from: 14.75, to: 15.5 },
  { name: 'Race', shortName: 'R', from: 16.25, to: 17.75 },
];

/**
 * The order within a run is fixed: one OUT, then PUSH laps, then one IN.
 */
type LapType = 'OUT' | 'PUSH' | 'IN';
type PerLapType = Record<LapType, number>;
/** m, s and kg */
export type Layout = { name: string; lapLength: number; lapTimes: PerLapType; fuel: PerLapType };

/**
 * In kg, like the fuel of a layout.
 */
const tankCapacity = 100;
/** Share by which a sector may be faster or slower than its reference. */
const spread = 0.015;

/**
 * Keeps three decimals, so times are exact to the millisecond and fuel to the gram.
 */
const rounded = (value: number) => Math.round(value * 1000) / 1000;
/**
 * Both ends can be drawn: the 1 added to the range makes `to` reachable.
 */
export const randomWhole = (from: number, to: number) => from + Math.floor(Math.random() * (to - from + 1));

function layout(name: string, lapLength: number): Layout {
  // 48 m/s and 0.7 kg per km: 5200 m give a push lap of 108.333 s and 3.64 kg.
  const time = lapLength / 48;
  const fuel = (lapLength / 1000) * 0.7;
  return {
    name,
    lapLength,
    lapTimes: { OUT: rounded(time * 1.15), PUSH: rounded(time), IN: rounded(time * 1.2) },
    fuel: { OUT: rounded(fuel * 0.6), PUSH: rounded(fuel), IN: rounded(fuel * 0.6) },
  };
}
export const layouts = [layout('Grand Prix', 5200), layout('National', 3600)];

/** An out lap, push laps and an in lap that end before the session and on one tank; nothing where ten don't fit. */
export function planRun(
  { lapLength, lapTimes, fuel }: Layout,
  trackLayoutID: string,
  from: number,
  sessionEnd: number,
  isFirst: boolean,
) {
  const wait = isFirst ? randomWhole(30, 180) : randomWhole(180, 600);
  const start = from + wait * 1000;
  // The out and in laps take 0.15 and 0.2 push laps longer, hence 0.35. The spread is taken off in
  // case all sectors are slow. With 3600 s left on 5200 m: 3546 / 108.333 - 0.35 = 32.38, so 32
  // laps.
  const inSession = Math.floor((((sessionEnd - start) / 1000) * (1 - spread)) / (lapLength / 48) - 0.35);
  // Holds back one push lap as reserve, the same one that `mFuelAdded` starts with. For 5200 m:
  // 91.992 / 3.64 gives 25 push laps, plus out and in lap 27.
  const onOneTank = Math.floor((tankCapacity - fuel.OUT - fuel.IN - fuel.PUSH) / fuel.PUSH) + 2;
  const count = Math.min(randomWhole(10, 30), inSession, onOneTank);
  // Also covers a start after the session's end, where `inSession` is negative. The caller's loop
  // stops on this result.
  if (count < 10) return undefined;

  const types = Array.from({ length: count }, (_, i): LapType => (i === 0 ? 'OUT' : i === count - 1 ? 'IN' : 'PUSH'));
  const laps = types.map((lapType, i) => {
    // Each sector draws its own factor from 0.985 to 1.015.
    const tSectors = [0, 1, 2].map(() => rounded((lapTimes[lapType] / 3) * (1 + (Math.random() * 2 - 1) * spread)));
    // Summed from the rounded sectors, so that lap and sectors agree.
    const tLap = rounded(tSectors.reduce((sum, sector) => sum + sector, 0));
    return {
      NLapRun: i + 1,
      lapType,
      BPitOut: i === 0,
      BPitIn: i === count - 1,
      trackLayoutID,
      tLapManual: tLap,
      tSectorsManual: tSectors,
      data: [{ source: 'LAPTIME_SERVICE' as const, lapType, tLapMax: tLap, tSectors }],
    };
  });
  const seconds = laps.reduce((sum, { tLapManual }) => sum + tLapManual, 0);
  return {
    end: start + seconds * 1000,
    record: {
      tWaitBeforeRun: wait,
      startTimeManual: new Date(start).toISOString(),
      laps,
      fuelDrainedBeforeRun: true,
      mFuelAdded: Math.ceil(types.reduce((sum, lapType) => sum + fuel[lapType], fuel.PUSH)),
    },
  };
}
