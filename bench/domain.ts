/*
 * Measures the calculations of the domain code in this process, and the drawing of a plot in a
 * browser page. Values, formulas and plot data are timed directly on generated runs that all of
 * them share. The plot is drawn by the page in two ways, and the time of the bare library sets the
 * limit for the other.
 */
import { buildFormulaFunction } from '../src/domain/formula/buildFormulaFunction.ts';
import { compileData } from '../src/domain/plot/compileData.ts';
import { prepareCompileDataData } from '../src/domain/plot/prepareCompileDataData.ts';
import { timeString } from '../src/domain/time.ts';
import { convertServerValueToDisplayString } from '../src/domain/values.ts';
import { convertUtcToLocalTime } from '../src/domain/zones.ts';
import { type Figure, time } from './figure.ts';
import { openPage } from './page/open-page.ts';
import { makeRuns } from './page/runs.ts';

const runs = makeRuns(200, 30);
const laps = runs.flatMap((run) => run.runSheet?.laps ?? []).slice(0, 1000);
const start = Date.parse('2024-06-15T09:00:00Z');

/** The values of a run sheet in turn: a pressure, a length, a lap time and a track's clock. */
function showValues(count: number) {
  // Each round shows four values, so 100,000 take 25,000 rounds. The index goes into every value,
  // so none of the four kinds gets the same input twice within a call.
  for (let index = 0; index < count; index += 4) {
    const value = 150_000 + index / 7;
    convertServerValueToDisplayString({ value, typedUnit: { type: 'PRESSURE', unit: 'PSI' } });
    convertServerValueToDisplayString({ value, typedUnit: { type: 'LENGTH', unit: 'INCHES' }, groupThousands: true });
    timeString(80 + index / 1000);
    convertUtcToLocalTime(start + index * 1000, 'Europe/Paris');
  }
}

/**
 * Takes both branches, depending on the lap. With tLapMax 95.5, NLapRun 12 and NRunTiming 3, time
 * is 191, above 180, so 191 - 2 + 3 = 192. With tLapMax 80 it is 160 and stays so, which gives
 * 163.
 */
const formula = `
  var time = $lap.tLapMax * 2;
  if (time > 180) { time = time - Math.Abs(lap.NLapRun - 10) } else time = Math.Max(time, 5);
  return Math.Round(time * 1000) / 1000 + runsheet.NRunTiming`;

/**
 * The formula is built once and then called for each lap, so the figure covers both.
 */
function calculateLaps() {
  const calculate = buildFormulaFunction(formula);
  for (const lap of laps) calculate(lap, runs[0].runSheet, lap);
}

/** Text that doubles with every step, and text that is read again and again */
const endless = [
  `let a = "aaaaaaaaaa"; ${'a = a + a;'.repeat(4_900)} return a`,
  `let a = "${' '.repeat(20_000)}"; ${'parseFloat(a);'.repeat(2_000)}`,
];

/**
 * An error is an accepted way for these to end, and it is caught so that the second text still
 * gets its turn. Ten letters doubled thirty times would already be over ten billion.
 */
function endFormulas() {
  for (const text of endless) {
    try {
      buildFormulaFunction(text)();
    } catch {}
  }
}

/**
 * The name given here is what the plot below asks for as `calculations.time`.
 */
const calculationData = { calculations: { items: [{ parameter: 'time', functionString: formula }] } };

const compilePlot = () =>
  compileData({
    sourceDataWithFilteredLapsAndCalcData: prepareCompileDataData({ sourceData: runs, calculationData }),
    config: {
      timeBase: 'Lap',
      xAxisType: 'TIME',
      xChannel: { name: 'tDay' },
      showSessionsInPlot: true,
      yChannel: [{ name: 'tLapMax' }, { name: 'calculations.time' }],
    },
  });

const page = await openPage('bench/page/plot.tsx');
await page.waitForFunction(() => 'drawPlot' in window);
/**
 * Returns a function that draws, so that a figure can hold it without anything being drawn yet.
 */
const draw = (kind: 'library' | 'tracePlot') => () => page.evaluate((plot) => window.drawPlot(plot), kind);

// Drawn unmeasured first, so that the library's slower early drawings don't raise the limit
// derived from it.
for (let run = 0; run < 10; run++) await draw('library')();

export const figures: Figure[] = [
  { name: '100,000 values shown', unit: 'ms', limit: 1000, measure: time(() => showValues(100_000)) },
  { name: 'A formula over 1,000 laps', unit: 'ms', limit: 20, measure: time(calculateLaps) },
  { name: 'Two formulas made to hang ended', unit: 'ms', limit: 100, measure: time(endFormulas) },
  { name: 'Plot data of 200 runs of 30 laps', unit: 'ms', limit: 100, measure: time(compilePlot) },
  {
    name: 'A plot of 200 runs of 30 laps drawn',
    unit: 'ms',
    // If the library takes 20 ms, 26 ms are allowed.
    limit: (bare) => 1.3 * bare,
    measure: draw('tracePlot'),
    bare: draw('library'),
  },
];

export const end = () => page.context().browser()?.close();
