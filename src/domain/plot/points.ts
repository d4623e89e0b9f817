import { lapValueReader, meanOf, runValueReader } from './channel-values.ts';
import type { PreparedLap, PreparedRun } from './loaded-runs.ts';
import type { PlotChannel, PlotDataConfig, PlotValue } from './plot-config.ts';
import type { DisplayClocks, ShiftedSession } from './time-axis.ts';

/** `x` is a wall clock on axes of time; `size` is the value that sets the size of the marker. */
export type Point = { x: PlotValue | undefined; y: number | undefined; size: number | undefined };
type Axis<Of> = { isTime: boolean; read: (run: PreparedRun) => (of: Of, index: number) => PlotValue | undefined };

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

function lapAxis(
  runs: readonly PreparedRun[],
  { xAxisType, xChannel }: PlotDataConfig,
  clocks: DisplayClocks,
  sessions: readonly ShiftedSession[],
): Axis<PreparedLap> {
  const { name } = xChannel;
  if (name === 'NLapConsecutive') {
    const before = lapsBefore(runs);
    return { isTime: false, read: (run) => (lap, index) => (before.get(run) ?? 0) + (lap.NLapRun ?? index + 1) };
  }
  if (name === 'NLapReset') {
    const starts = startsOfRunNumbers(runs);
    return { isTime: false, read: (run) => (_, index) => starts[run.NRunConsecutive ?? 1] + index };
  }
  if (name !== 'tDaySessionShift' && xAxisType !== 'TIME') {
    const value = lapValueReader(xChannel);
    return { isTime: false, read: () => value };
  }
  const offsets = new Map(sessions.map(({ id, offset }) => [id, offset]));
  return {
    isTime: true,
    read: ({ runSheet }) => {
      const clock = clocks(runSheet.session);
      if (name === 'tDaySessionShift' && !runSheet.sessionID) return () => undefined;
      const shift = name === 'tDaySessionShift' ? (offsets.get(runSheet.sessionID ?? '') ?? 0) : 0;
      return ({ tDay }) => {
        const time = clock(tDay);
        if (time === undefined) return undefined;
        return name === 'tDayReset' ? resetDay + (((time % day) + day) % day) : time - shift;
      };
    },
  };
}

/** What all channels of a run share is worked out once. */
type PointBuilder = { isTime: boolean; ofRun: (run: PreparedRun) => (channel: PlotChannel) => Point[] };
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
): PointBuilder {
  const axis = lapAxis(runs, config, clocks, sessions);
  const sizeOf = markerReader(config);
  const readers: Readers<(lap: PreparedLap) => number | undefined> = new Map();
  const ofRun: PointBuilder['ofRun'] = (run) => {
    const readX = axis.read(run);
    const places = run.runSheet.laps.flatMap((lap, index) => {
      const x = readX(lap, index);
      return x === undefined ? [] : [{ lap, x, size: sizeOf(lap) }];
    });
    return (channel) => {
      const readY = readerOf(readers, channel, lapValueReader);
      const points: Point[] = places.map(({ lap, size, x }) => ({ x, y: readY(lap), size }));
      const last = points.at(-1);
      // Breaks the line before the next run of the same trace.
      if (typeof last?.x === 'number' && last.y !== undefined) {
        points.push({ x: last.x + (axis.isTime ? 1 : 1e-7), y: undefined, size: undefined });
      }
      return points;
    };
  };
  return { isTime: axis.isTime, ofRun };
}

function runAxis({ xChannel }: PlotDataConfig, clocks: DisplayClocks): (run: PreparedRun) => PlotValue | undefined {
  if (xChannel.name === 'tDay') return ({ runSheet }) => clocks(runSheet.session)(runSheet.startTime);
  if (xChannel.name === 'RunName') {
    return ({ runSheet }) => `${runSheet.session?.shortName ?? ''} - Run ${runSheet.NRunTiming ?? ''}`;
  }
  const read = runValueReader(xChannel);
  return ({ runSheet }) => read(runSheet);
}

type RunValue = (run: PreparedRun) => Pick<Point, 'y' | 'size'>;

function runValue(channel: PlotChannel, config: PlotDataConfig): RunValue {
  const { name } = channel;
  const only =
    (read: (run: PreparedRun) => number | undefined): RunValue =>
    (run) => ({ y: read(run), size: undefined });
  if (name.includes('lapKPI')) {
    if (!name.endsWith('MeanNan')) return only(() => undefined);
    const ofLap = lapValueReader(channel);
    const sizeOf = markerReader(config);
    return ({ runSheet: { laps } }) => ({
      y: meanOf(laps.map(ofLap), channel.decimals ?? undefined),
      size: meanOf(laps.map(sizeOf)),
    });
  }
  const read = runValueReader(channel, name.replace(/^runSheet\./, ''));
  return only(name.includes('simResults') ? read : ({ runSheet }) => read(runSheet));
}

/** One point a run */
export function runPoints(config: PlotDataConfig, clocks: DisplayClocks): PointBuilder {
  const readX = runAxis(config, clocks);
  const readers: Readers<RunValue> = new Map();
  return {
    isTime: config.xChannel.name === 'tDay',
    ofRun: (run) => {
      const x = readX(run);
      return (channel) => [{ x, ...readerOf(readers, channel, (one) => runValue(one, config))(run) }];
    },
  };
}
