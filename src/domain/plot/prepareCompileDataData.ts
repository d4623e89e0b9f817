import { buildFormulaFunction } from '../formula/buildFormulaFunction.ts';
import { notNullish } from '../guards.ts';
import { pathReader } from '../paths.ts';
import { millisecondsOf } from '../zones.ts';
import type { LoadedRun, PlotLap, PlotRunSheet, PreparedLap, PreparedRun } from './loaded-runs.ts';
import type { CustomLapFilter } from './plot-config.ts';

type Calculation = { parameter?: string | null; functionString?: string | null };

type SourceData = {
  sourceData?: readonly (LoadedRun | null)[] | null;
  lapTypesToInclude?: readonly string[] | null;
  customLapFilter?: readonly CustomLapFilter[] | null;
  calculationData?: { calculations?: { items?: readonly (Calculation | null)[] | null } | null } | null;
};

type LapTest = (lap: PlotLap) => boolean;

const comparisons: Record<string, (value: number, limit: number) => boolean> = {
  '>=': (value, limit) => value >= limit,
  '<=': (value, limit) => value <= limit,
  '==': (value, limit) => value === limit,
  '!=': (value, limit) => value !== limit,
};

function customTest({ filterInput, filterName, operator }: CustomLapFilter): LapTest {
  const read = pathReader(filterName);
  const compare = Object.hasOwn(comparisons, operator) ? comparisons[operator] : () => true;
  return (lap) => {
    const value = read(lap);
    return notNullish(value) && compare(Number(value), Number(filterInput));
  };
}

function lapTests({ customLapFilter, lapTypesToInclude }: SourceData): LapTest[] {
  const types = new Set(lapTypesToInclude);
  const custom = (customLapFilter ?? []).filter((filter) => filter.enabled).map(customTest);
  return types.size > 0 ? [(lap) => types.has(lap.lapType ?? 'PUSH'), ...custom] : custom;
}

/** Adds the results of the person's own formulas to a lap. */
function lapCalculator({ calculationData }: SourceData) {
  const calculations = (calculationData?.calculations?.items ?? []).filter(notNullish).flatMap((calculation) => {
    const { functionString, parameter } = calculation;
    const evaluate = functionString ? buildFormulaFunction(functionString) : undefined;
    return evaluate && parameter ? [{ calculation, evaluate, parameter, hasFailed: false }] : [];
  });
  if (calculations.length === 0) return (lap: PlotLap): PreparedLap => lap;
  return (lap: PlotLap, runSheet: PlotRunSheet): PreparedLap => {
    const results: [string, unknown][] = [];
    for (const one of calculations) {
      try {
        // Older formulas call the lap `setup`.
        results.push([one.parameter, one.evaluate(lap, runSheet, lap)]);
      } catch (error) {
        // Thousands of laps fail alike.
        if (!one.hasFailed) console.warn('Calculation unsuccessful:', one.calculation, lap, runSheet, error);
        one.hasFailed = true;
      }
    }
    return { ...lap, calculations: Object.fromEntries(results) };
  };
}

const orderOf = ({ NRun, NRunTiming, startTime }: PlotRunSheet) => {
  const start = millisecondsOf(startTime);
  return Number.isNaN(start) ? (NRunTiming ?? NRun ?? 0) : start;
};

/** The loaded runs in their order, with the laps that a plot is to show. */
export function prepareCompileDataData(source: SourceData): PreparedRun[] {
  const tests = lapTests(source);
  const calculate = lapCalculator(source);
  return (source.sourceData ?? [])
    .flatMap((run) => (run?.runSheet ? [{ run, runSheet: run.runSheet, order: orderOf(run.runSheet) }] : []))
    .sort((a, b) => a.order - b.order)
    .map(({ run, runSheet }) => {
      const laps = (runSheet.laps ?? []).filter(notNullish);
      const shown = laps.filter((lap) => tests.every((test) => test(lap))).map((lap) => calculate(lap, runSheet));
      return { ...run, runSheet: { ...runSheet, laps: shown }, preFilterLapCount: laps.length };
    });
}
