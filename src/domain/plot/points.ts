import { onceFor } from '../onceFor.ts';
import type { SetupReaders } from '../setup-values.ts';
import { lapValueReader, meanOf, runValueReader } from './channel-values.ts';
import { isLapMean } from './channels.ts';
import type { PreparedLap, PreparedRun } from './loaded-runs.ts';
import type { PlotChannel, PlotDataConfig, PlotValue } from './plot-config.ts';
import { type DisplayClocks, type ShiftedSession, wallClockText } from './time-axis.ts';

/** `x` is the text of a wall clock on axes of time; `size` is the value that sets the size of the marker. */
export type Point = { x: PlotValue | undefined; y: number | undefined; size: number | undefined };

/**
 * An axis over laps. `placeOf` gives what other runs decide about where a run stands, and `read` where its laps stand
 * from there.
 */
type LapAxis = {
  isTime: boolean;
  placeOf: (run: PreparedRun) => number;
  read: (run: PreparedRun, place: number) => (lap: PreparedLap, index: number) => PlotValue | undefined;
};

const add = (sums: Map<unknown, number>, key: unknown, count: number) => {
  const before = sums.get(key) ?? 0;
  sums.set(key, before + count);
  return before;
};

/** Laps of a contestant before each run, those that the plot leaves out too */
function lapsBefore(runs: readonly PreparedRun[]) {
  const counts = new Map<unknown, number>();
  return new Map(runs.map((run) => [run, add(counts, run.runSheet.contestantID, run.preFilterLapCount)]));
}

/** Where the first, second ... runs of all contestants begin when they stand side by side */
function startsOfRunNumbers(runs: readonly PreparedRun[]) {
  const longest: number[] = [];
  for (const { NRunConsecutive = 1, runSheet } of runs) {
    longest[NRunConsecutive] = Math.max(longest[NRunConsecutive] ?? 0, runSheet.laps.length);
  }
  let start = 0;
  return Array.from(longest, (laps = 0) => {
    start += laps;
    return start - laps;
  });
}

const day = 86_400_000;
const resetDay = Date.UTC(2015, 10, 21);

const alone = () => 0;

function lapAxis(
  runs: readonly PreparedRun[],
  { xAxisType, xChannel }: PlotDataConfig,
  clocks: DisplayClocks,
  sessions: readonly ShiftedSession[],
): LapAxis {
  const { name } = xChannel;
  if (name === 'NLapConsecutive') {
    const before = lapsBefore(runs);
    return {
      isTime: false,
      placeOf: (run) => before.get(run) ?? 0,
      read: (_, place) => (lap, index) => place + (lap.NLapRun ?? index + 1),
    };
  }
  if (name === 'NLapReset') {
    const starts = startsOfRunNumbers(runs);
    return {
      isTime: false,
      placeOf: (run) => starts[run.NRunConsecutive ?? 1],
      read: (_, place) => (_, index) => place + index,
    };
  }
  const isShifted = name === 'tDaySessionShift';
  if (!isShifted && xAxisType !== 'TIME') {
    const value = lapValueReader(xChannel);
    return { isTime: false, placeOf: alone, read: () => value };
  }
  const offsets = new Map(sessions.map(({ id, offset }) => [id, offset]));
  return {
    isTime: true,
    placeOf: ({ runSheet }) => (isShifted ? (offsets.get(runSheet.sessionID ?? '') ?? 0) : 0),
    read: ({ runSheet }, place) => {
      const clock = clocks(runSheet.session);
      if (isShifted && !runSheet.sessionID) return () => undefined;
      return ({ tDay }) => {
        const time = clock(tDay);
        if (time === undefined) return undefined;
        return name === 'tDayReset' ? resetDay + (((time % day) + day) % day) : time - place;
      };
    },
  };
}

/** What all channels of a run share is worked out once. */
type PointsOf = (channel: PlotChannel) => readonly Point[];
type PointBuilder = (run: PreparedRun) => PointsOf;

/**
 * The points of runs that haven't changed since the last time. One memory serves one plot, for as long as its settings
 * and its clock stay the same.
 */
export type PointMemory = WeakMap<PreparedRun, { place: number; offset?: number; pointsOf: PointsOf }>;

type Readers<Value> = Map<PlotChannel, Value>;

function readerOf<Value>(readers: Readers<Value>, channel: PlotChannel, create: (channel: PlotChannel) => Value) {
  const reader = readers.get(channel) ?? create(channel);
  readers.set(channel, reader);
  return reader;
}

const markerReader = ({ markerSizeConfig }: PlotDataConfig) =>
  markerSizeConfig?.referenceChannel ? lapValueReader({ name: markerSizeConfig.referenceChannel }) : () => undefined;

/** One point a lap */
export function lapPoints(
  runs: readonly PreparedRun[],
  config: PlotDataConfig,
  clocks: DisplayClocks,
  sessions: readonly ShiftedSession[],
  memory: PointMemory = new WeakMap(),
): PointBuilder {
  const { isTime, placeOf, read } = lapAxis(runs, config, clocks, sessions);
  const shown = (x: PlotValue) => (isTime ? wallClockText(x as number) : x);
  const sizeOf = markerReader(config);
  const readers: Readers<(lap: PreparedLap) => number | undefined> = new Map();

  const build = (run: PreparedRun, place: number): PointsOf => {
    const readX = read(run, place);
    const places = run.runSheet.laps.map((lap, index) => ({ lap, x: readX(lap, index) }));
    const placed = places.flatMap(({ lap, x }) => (x === undefined ? [] : [{ lap, x: shown(x), size: sizeOf(lap) }]));
    const end = places.findLast(({ x }) => x !== undefined)?.x;
    return (channel) => {
      const readY = readerOf(readers, channel, lapValueReader);
      const points: Point[] = placed.map(({ lap, size, x }) => ({ x, y: readY(lap), size }));
      // Breaks the line before the next run of the same trace.
      if (typeof end === 'number' && points.at(-1)?.y !== undefined) {
        points.push({ x: shown(end + (isTime ? 1 : 1e-7)), y: undefined, size: undefined });
      }
      return points;
    };
  };

  return (run) => {
    const place = placeOf(run);
    // All points of a session move when its clock goes back.
    const offset = clocks(run.runSheet.session)(0);
    const known = memory.get(run);
    if (known?.place === place && known.offset === offset) return known.pointsOf;
    const pointsOf = onceFor(build(run, place));
    memory.set(run, { place, offset, pointsOf });
    return pointsOf;
  };
}

type RunValue = (run: PreparedRun) => Pick<Point, 'y' | 'size'>;

function runValue(channel: PlotChannel, config: PlotDataConfig, readers: SetupReaders): RunValue {
  if (!channel.name.includes('lapKPI')) {
    const read = runValueReader(channel, readers);
    return (run) => ({ y: read(run), size: undefined });
  }
  if (!isLapMean(channel.name)) return () => ({ y: undefined, size: undefined });
  const ofLap = lapValueReader(channel);
  const sizeOf = markerReader(config);
  return ({ runSheet: { laps } }) => ({
    y: meanOf(laps.map(ofLap), channel.decimals ?? undefined),
    size: meanOf(laps.map(sizeOf)),
  });
}

type SessionNames = ReadonlyMap<string, string>;

function runAxis(config: PlotDataConfig, clocks: DisplayClocks, readers: SetupReaders, names: SessionNames) {
  const { xChannel } = config;
  if (xChannel.name === 'tDay') {
    return ({ runSheet }: PreparedRun) => {
      const time = clocks(runSheet.session)(runSheet.startTime);
      return time === undefined ? undefined : wallClockText(time);
    };
  }
  if (xChannel.name === 'RunName') {
    return ({ runSheet }: PreparedRun) =>
      `${names.get(runSheet.session?._id ?? '') ?? ''} - Run ${runSheet.NRunTiming ?? ''}`;
  }
  const read = runValue(xChannel, config, readers);
  return (run: PreparedRun) => read(run).y;
}

/** One point a run */
export function runPoints(
  config: PlotDataConfig,
  clocks: DisplayClocks,
  setupReaders: SetupReaders,
  names: SessionNames,
): PointBuilder {
  const readX = runAxis(config, clocks, setupReaders, names);
  const readers: Readers<RunValue> = new Map();
  return (run) => {
    const x = readX(run);
    return (channel) => [{ x, ...readerOf(readers, channel, (one) => runValue(one, config, setupReaders))(run) }];
  };
}
