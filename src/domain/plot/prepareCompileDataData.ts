import { buildFormulaFunction } from '../formula/buildFormulaFunction.ts';
import { notNullish } from '../guards.ts';
import { lapReader, shownLaps } from '../lap-values.ts';
import { onceFor } from '../onceFor.ts';
import { compareRuns } from '../run-order.ts';
import type { Instant } from '../zones.ts';
import type { LoadedRun, PlotLap, PlotRunSheet, PreparedLap, PreparedRun } from './loaded-runs.ts';
import type { CustomLapFilter } from './plot-config.ts';
import { displayClocks } from './time-axis.ts';

type Calculation = { parameter?: string | null; functionString?: string | null };

type LapChoice = {
  lapTypesToInclude?: readonly string[] | null;
  customLapFilter?: readonly CustomLapFilter[] | null;
  calculationData?: { calculations?: { items?: readonly (Calculation | null)[] | null } | null } | null;
  /** Whose clock the times of day are read on: UTC, TRACK or LAPTOP */
  userTimeZoneSetting?: string;
};
type SourceData = LapChoice & { sourceData?: readonly (LoadedRun | null)[] | null };

type LapTest = (lap: PreparedLap, runSheet: PlotRunSheet) => boolean;

const comparisons: Record<string, (value: number, limit: number) => boolean> = {
  '>=': (value, limit) => value >= limit,
  '<=': (value, limit) => value <= limit,
  '==': (value, limit) => value === limit,
  '!=': (value, limit) => value !== limit,
};

/** The hour of a time of day, on the clock that its plot shows: 14.5 is 14:30. */
function hourReader(path: string, timeZoneSetting: string): (lap: PreparedLap, runSheet: PlotRunSheet) => unknown {
  const read = lapReader(path);
  const clockOf = displayClocks(timeZoneSetting);
  return (lap, { session }) => {
    const time = clockOf(session)(read(lap) as Instant);
    return time === undefined ? undefined : (time / 3_600_000) % 24;
  };
}

const timesOfDay = new Set(['tDay', 'tDayPitIn', 'tDayPitOut']);

const customTest =
  (timeZoneSetting: string) =>
  ({ filterInput, filterName, operator }: CustomLapFilter): LapTest => {
    const read = timesOfDay.has(filterName) ? hourReader(filterName, timeZoneSetting) : lapReader(filterName);
    const compare = Object.hasOwn(comparisons, operator) ? comparisons[operator] : () => true;
    return (lap, runSheet) => {
      const value = read(lap, runSheet);
      return notNullish(value) && compare(Number(value), Number(filterInput));
    };
  };

const lapTime = lapReader('tLapMax');

/** Of what a lap lacks, formulas make 0. A lap without a time has no result, and no 0 either. */
const withLapTime = (lap: PlotLap) => ({ ...lap, tLapMax: lapTime(lap) ?? Number.NaN });

/** Adds the results of the person's own formulas to a lap. */
function lapCalculator({ calculationData }: LapChoice) {
  const calculations = (calculationData?.calculations?.items ?? []).filter(notNullish).flatMap((calculation) => {
    const { functionString, parameter } = calculation;
    const evaluate = functionString ? buildFormulaFunction(functionString) : undefined;
    return evaluate && parameter ? [{ calculation, evaluate, parameter, hasFailed: false }] : [];
  });
  if (calculations.length === 0) return (lap: PlotLap): PreparedLap => lap;
  return (lap: PlotLap, runSheet: PlotRunSheet): PreparedLap => {
    const results: [string, unknown][] = [];
    const timed = withLapTime(lap);
    for (const one of calculations) {
      try {
        // Older formulas call the lap `setup`.
        results.push([one.parameter, one.evaluate(timed, runSheet, timed)]);
      } catch (error) {
        // Thousands of laps fail alike.
        if (!one.hasFailed) console.warn('Calculation unsuccessful:', one.calculation, lap, runSheet, error);
        one.hasFailed = true;
      }
    }
    return { ...lap, calculations: Object.fromEntries(results) };
  };
}

/**
 * Gives the loaded runs in their order, with the laps that a plot is to show. A run is worked out once for as long as it
 * stays the same object, so that a new lap costs its own run alone.
 */
export function runPreparer(choice: LapChoice) {
  const { customLapFilter, lapTypesToInclude, userTimeZoneSetting = 'TRACK' } = choice;
  const types = new Set(lapTypesToInclude);
  const tests = (customLapFilter ?? []).filter(({ enabled }) => enabled).map(customTest(userTimeZoneSetting));
  const calculate = lapCalculator(choice);
  const prepare = onceFor((run: LoadedRun) => {
    if (!run.runSheet) return undefined;
    const { runSheet } = run;
    const laps = shownLaps(runSheet.laps);
    const shown = laps
      .filter(({ lapType }) => types.size === 0 || types.has(lapType ?? 'PUSH'))
      // A filter may ask for the result of a formula.
      .map((lap) => calculate(lap, runSheet))
      .filter((lap) => tests.every((test) => test(lap, runSheet)));
    const prepared: PreparedRun = { ...run, runSheet: { ...runSheet, laps: shown }, preFilterLapCount: laps.length };
    return prepared;
  });
  return (runs: SourceData['sourceData']): PreparedRun[] =>
    (runs ?? [])
      .map((run) => run && prepare(run))
      .filter(notNullish)
      .sort((a, b) => compareRuns(a.runSheet, b.runSheet));
}

export const prepareCompileDataData = ({ sourceData, ...choice }: SourceData) => runPreparer(choice)(sourceData);
