/*
 * Turns prepared runs into the traces of a plot, with the marks of their sessions. For each run
 * and y channel the points are read and put into a group, whose key depends on the colouring
 * method; each group with something to draw becomes one trace. The values of a trace and its look
 * are worked out apart, since values can be kept for as long as the list of points is the same.
 * Nothing in the given runs or config is changed.
 */
import { assertUnreachable } from '../guards.ts';
import { onceFor } from '../onceFor.ts';
import { carNames, sessionNames } from '../session-names.ts';
import type { SetupReaders } from '../setup-values.ts';
import type { PreparedRun } from './loaded-runs.ts';
import type { PlotChannel, PlotDataConfig, PlotLineMode, PlotLineStyle, PlotMarkerSymbol } from './plot-config.ts';
import { lapPoints, type Point, type PointMemory, runPoints } from './points.ts';
import { sessionMarks } from './session-marks.ts';
import { displayClocks, shiftedSessions } from './time-axis.ts';

/** RAINBOW: a trace for each run; SESSION: for each car in each session; CONTESTANT: for each car. */
export type ColoringMethod = 'RAINBOW' | 'SESSION' | 'CONTESTANT';

type PlotTrace = {
  name: string;
  mode: PlotLineMode;
  line: { dash: PlotLineStyle };
  marker: {
    color: string | undefined;
    symbol: PlotMarkerSymbol;
    size: number[];
    opacity: number;
    line: { width: number; color: string };
  };
  x: (number | string)[];
  y: (number | null)[];
  z: number[];
};

/**
 * Runs with equal keys share a trace. The channel is part of each key, so two y channels are not
 * joined unless they have the same name.
 */
function traceKey(method: ColoringMethod, { runSheet }: PreparedRun, { name }: PlotChannel): string {
  const { contestantID, NRunTiming, sessionID } = runSheet;
  switch (method) {
    case 'RAINBOW':
      return `,${contestantID},${sessionID},${NRunTiming},${name}`;
    case 'SESSION':
      return `${sessionID},${contestantID},${name}`;
    case 'CONTESTANT':
      return `${contestantID},${name}`;
    default:
      return assertUnreachable(method);
  }
}

/** How the cars and sessions of all runs are called, by their ids */
type Names = { cars: ReadonlyMap<string, string>; sessions: ReadonlyMap<string, string> };

/**
 * Names are looked up by id rather than taken from the run, as they depend on which other runs are
 * shown. An empty label falls back to the channel's name.
 */
function traceName(method: ColoringMethod, { runSheet }: PreparedRun, channel: PlotChannel, names: Names): string {
  const label = channel.label || channel.name;
  const car = names.cars.get(runSheet.contestantID ?? '') ?? '';
  if (method === 'CONTESTANT') return `#${car} - ${label}`;
  return [car, names.sessions.get(runSheet.session?._id ?? '') ?? '', runSheet.NRunTiming ?? '', label].join(' - ');
}

/**
 * `parts` holds one list for each run, in the order of the runs; `run` and `channel` decide the
 * name and the look.
 */
type Group = { parts: (readonly Point[])[]; run: PreparedRun; channel: PlotChannel };

/**
 * Undefined is a missing value and not-a-number one that can't be drawn; both are gaps.
 */
const hasValue = (point: Point | undefined) => point?.y !== undefined && !Number.isNaN(point.y);

/** Sizes by the thresholds: the first that is greater than a point's value. */
function sizeReader({ markerSizeConfig }: PlotDataConfig, markerSize: number) {
  // Sorted as a copy, because sorting in place would reorder the caller's settings.
  const thresholds = [...(markerSizeConfig?.data ?? [])].sort((a, b) => a.value - b.value);
  return ({ size }: Point) => {
    // A point without a size value, or with 0, gets the default, and thresholds of 0 are skipped.
    // With thresholds 91 and 92, a value of 91 takes the size of 92, since only a greater one
    // counts.
    if (!size) return markerSize;
    return thresholds.find(({ value }) => value !== 0 && value > size)?.markerSize ?? markerSize;
  };
}

type CompileOptions = {
  sourceDataWithFilteredLapsAndCalcData: readonly PreparedRun[];
  config: PlotDataConfig;
  lapColoringMethod?: ColoringMethod;
  isDarkMode?: boolean;
  markerSize?: number;
  /** UTC, TRACK or LAPTOP */
  userTimeZoneSetting?: string;
  /**
   * Passed on for points by lap only; keep the same one between calls to profit from it.
   */
  memory?: PointMemory;
  /** What values of setups need beside the runs */
  setupReaders?: SetupReaders;
};

const withoutReaders: SetupReaders = { calculations: new Map(), parts: [] };

/** Traces, session bands and session labels for `TracePlot`. */
export function compileData({
  sourceDataWithFilteredLapsAndCalcData: runs,
  config,
  lapColoringMethod = 'RAINBOW',
  isDarkMode = false,
  markerSize = 10,
  userTimeZoneSetting = 'TRACK',
  memory,
  setupReaders = withoutReaders,
}: CompileOptions) {
  const isByLap = config.timeBase === 'Lap';
  // The choice of colouring applies to laps. Other plots have a trace for each car, as a run alone
  // would be a single point.
  const method = isByLap ? lapColoringMethod : 'CONTESTANT';
  const clocks = displayClocks(userTimeZoneSetting);
  const sessions = shiftedSessions(runs);
  const names = {
    cars: carNames(runs.map(({ runSheet }) => runSheet)),
    sessions: sessionNames(sessions.map(({ session }) => session)),
  };
  // Either way this is a function from a run to a reader of its channels, so the loop below
  // needn't know what a point stands for.
  const ofRun = isByLap
    ? lapPoints(runs, config, clocks, sessions, memory)
    : runPoints(config, clocks, setupReaders, names.sessions);

  // A Map keeps the order of insertion, so traces come in the order in which their first runs
  // appear.
  const groups = new Map<string, Group>();
  for (const run of runs) {
    const pointsOf = ofRun(run);
    for (const channel of config.yChannel) {
      const key = traceKey(method, run, channel);
      const points = pointsOf(channel);
      const group = groups.get(key);
      // The first run sets the look even if it has nothing to draw, so that a group is never
      // without one.
      if (!group) groups.set(key, { parts: [points], run, channel });
      else {
        group.parts.push(points);
        // A trace looks like the last run that it shows.
        if (points.some((point) => point.x !== undefined && hasValue(point))) Object.assign(group, { run, channel });
      }
    }
  }

  const sizeOf = sizeReader(config, markerSize);
  const plotData = [...groups].flatMap(([key, group]) => {
    const { parts } = group;
    // A single part is passed on as it is, since `valuesOf` recognises lists by identity. Joined
    // parts are a new list each time and are worked out again.
    const { dropped, points, ...values } = valuesOf(parts.length === 1 ? parts[0] : parts.flat());
    if (dropped.length > 0) console.warn('unexpected empty x values for: ', key, dropped);
    return points.length > 0 ? [{ ...lookOf(points, group, method, names, sizeOf), ...values }] : [];
  });

  const isShifted = config.xChannel.name === 'tDaySessionShift';
  // Sessions are periods of real time, so they can be marked only where the x axis shows that,
  // shifted or not.
  const showsSessions = config.showSessionsInPlot && (isShifted || config.xChannel.name === 'tDay');
  const look = { clocks, isDarkMode, isShifted, names: names.sessions };
  return { plotData, ...sessionMarks(showsSessions ? sessions : [], look) };
}

/** Of a run that hasn't changed they stay the same lists, so that nobody need look through them again. */
const valuesOf = onceFor((all: readonly Point[]) => {
  const placed = all.filter((point) => point.x !== undefined);
  // A gap stays only if a value comes right after it, which is enough to break the line: 90, gap,
  // gap, 92 becomes 90, gap, 92, and gaps at the end disappear.
  const points = placed.filter((point, index) => hasValue(point) || hasValue(placed[index + 1]));
  return {
    dropped: placed.length < all.length ? all.filter((point) => point.x === undefined) : [],
    points,
    x: points.map(({ x }) => x as number | string),
    y: points.map((point) => (hasValue(point) ? (point.y as number) : null)),
    z: points.map(() => 5),
  };
});

/**
 * Kept out of `valuesOf`, because colours, names and marker sizes can change while the points
 * remain the same.
 */
const lookOf = (
  points: readonly Point[],
  { channel, run }: Group,
  method: ColoringMethod,
  names: Names,
  sizeOf: (point: Point) => number,
): Omit<PlotTrace, 'x' | 'y' | 'z'> => ({
  name: traceName(method, run, channel, names),
  mode: channel.mode ?? (channel.markerSymbol === 'none' ? 'lines' : 'lines+markers'),
  line: { dash: channel.lineStyle ?? 'solid' },
  marker: {
    color: run.color,
    symbol: channel.markerSymbol ?? 'circle',
    size: points.map(sizeOf),
    opacity: 1,
    line: { width: 1, color: '#ffffff' },
  },
});
