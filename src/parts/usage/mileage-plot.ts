/*
 * Turns the runs of a part into traces and a layout for the plot. One of two functions first
 * brings the runs into a common shape of points, ticks and dividers, by event or by run, and
 * mileagePlot builds the same traces from either. Mileages stay in metres up to that point and are
 * converted and rounded as the traces are made. Single mileages and the running total have
 * separate axes, so that small bars stay readable beside a large total.
 */
import type { EnumLengthUnit } from '../../api/generated/enumerations/EnumLengthUnit.ts';
import { distanceEntry } from '../../domain/distance-item.ts';
import type { ConstantLine, PlotConfig } from '../../domain/plot/plot-config.ts';
import { lengthFromSI } from '../../domain/si.ts';
import { eventMileages, type MileageRuns, rounded } from './mileage-runs.ts';

export type Basis = 'EVENTS' | 'RUNS';

interface Shown {
  basis: Basis;
  hasBars: boolean;
  hasLine: boolean;
  /** What the part is expected to run next, in the unit. */
  predicted: number;
  unit: EnumLengthUnit;
}

/**
 * One event or one run, depending on the basis. Both mileages are in metres, and id is that of the
 * event in either case.
 */
interface Point {
  id: string;
  x: number;
  mileage: number;
  cumulative: number;
}

interface Points {
  points: Point[];
  ticks: { x: number; text: string }[];
  /** Between one event and the next. */
  dividers: { x: number; id: string }[];
}

/**
 * Events have no number of their own, so x is their index from 0. With two events the ticks are at
 * 0 and 1 and the divider at 0.5, under the id of the event to its right.
 */
function pointsOfEvents({ runs }: MileageRuns): Points {
  const events = eventMileages(runs);
  return {
    points: events.map(({ id, total, cumulative }, x) => ({ id, x, mileage: total, cumulative })),
    ticks: events.map(({ name, date }, x) => ({ x, text: `${name}<br>${date}` })),
    dividers: events.slice(1).map(({ id }, index) => ({ x: index + 0.5, id })),
  };
}

function pointsOfRuns({ runs }: MileageRuns): Points {
  // Keeps the first run of each event, since findIndex returns the index of the first match. If
  // runs 1 to 3 belong to Monza and run 4 to Spa, the ticks are at 1 and 4 and the divider is at
  // 3.5.
  const firsts = runs.filter((run, index) => runs.findIndex(({ eventID }) => eventID === run.eventID) === index);
  return {
    points: runs.map(({ eventID, number, mileage, cumulative }) => ({ id: eventID, x: number, mileage, cumulative })),
    ticks: firsts.map(({ number, eventName }) => ({ x: number, text: eventName })),
    dividers: firsts.slice(1).map(({ number, eventID }) => ({ x: number - 0.5, id: eventID })),
  };
}

/**
 * The part of a part that the limits are read from, so that a small object will do as well.
 */
interface Tracked {
  tracking:
    | readonly ({
        trackingItem: {
          name: string | null;
          cumulativeCalculation?: boolean | null;
          trackingSource?: { name: string | null } | null;
          warningCumulativeValue: number | null;
          criticalCumulativeValue: number | null;
        } | null;
      } | null)[]
    | null;
}

/** The limits of a part's mileage. One that is 0 or missing isn't set. */
export function runDistanceThresholdLines({ tracking }: Tracked, unit: EnumLengthUnit): ConstantLine[] {
  const item = distanceEntry(tracking)?.trackingItem;
  // Gives a list of one line or none, to be spread below. A limit of 250000 m becomes a line at
  // 250 in kilometres.
  const line = (id: string, color: string, metres: number | null | undefined): ConstantLine[] =>
    metres
      ? [
          {
            id,
            color,
            value: [rounded(lengthFromSI(metres, unit))],
            orientation: 'Y',
            limit: 'LINE',
            lineStyle: 'solid',
            lineWidth: 2,
          },
        ]
      : [];
  return [
    ...line('warning-cumulative', 'darkorange', item?.warningCumulativeValue),
    ...line('critical-cumulative', 'red', item?.criticalCumulativeValue),
  ];
}

/** How far a part has run, run by run or event by event, and how far it will have run after the next one. */
export function mileagePlot(mileage: MileageRuns, part: Tracked, { basis, hasBars, hasLine, predicted, unit }: Shown) {
  const { points, ticks, dividers } = basis === 'EVENTS' ? pointsOfEvents(mileage) : pointsOfRuns(mileage);
  // For metres only: predicted is in the unit already and must not go through here.
  const inUnit = (metres: number) => rounded(lengthFromSI(metres, unit));
  const x = points.map((point) => point.x);
  // Undefined without runs. Then there is neither a predicted line nor a fixed scale.
  const last = points.at(-1);
  // May differ from the total at the last run, after a later correction or by what the server
  // says. The predicted line starts from here.
  const now = inUnit(mileage.now);
  // An entry for the legend without anything to draw, as its one point is null. The limits
  // themselves are constant lines, and the colours here must match those in
  // runDistanceThresholdLines.
  const lineOnly = (name: string, color: string) => ({ name, mode: 'lines', x: [null], y: [null], line: { color } });
  // With both toggles off this is empty. The predicted line goes one step past the last point:
  // from 160 at x 1, a prediction of 120 leads to 280 at x 2.
  const plotData = [
    ...(hasBars
      ? [
          {
            type: 'bar',
            name: basis === 'EVENTS' ? 'Event mileage' : 'Run mileage',
            yaxis: 'y2',
            marker: { color: '#3458f7' },
            // The lines run behind them, on the other axis.
            opacity: 0.5,
            x,
            y: points.map((point) => inUnit(point.mileage)),
          },
        ]
      : []),
    ...(hasLine
      ? [
          {
            name: 'Cumulative mileage',
            mode: 'lines+markers',
            line: { color: 'green' },
            x,
            y: points.map((point) => inUnit(point.cumulative)),
          },
          lineOnly('Warning threshold', 'darkorange'),
          lineOnly('Critical threshold', 'red'),
          ...(last
            ? [
                {
                  name: 'Predicted mileage',
                  mode: 'lines',
                  line: { color: '#97f7b9', dash: 'dash' },
                  x: [last.x, last.x + 1],
                  y: [now, rounded(now + predicted)],
                },
              ]
            : []),
        ]
      : []),
  ];
  // Spread first, so that each axis can override showgrid. Grid lines appear if just one of the
  // two plots is shown, as those of two different scales would cross.
  const grid = { showgrid: true, zeroline: false };
  // Limits belong to the cumulative axis and go away with the line plot, while the dividers
  // between events stay. Without that plot the axis of the bars moves to the left.
  const config: PlotConfig = {
    constantLines: [
      ...(hasLine ? runDistanceThresholdLines(part, unit) : []),
      ...dividers.map(
        ({ x, id }): ConstantLine => ({
          id: `event-divider-${id}`,
          color: 'grey',
          value: [x],
          orientation: 'X',
          limit: 'LINE',
          lineStyle: 'dot',
          lineWidth: 1,
        }),
      ),
    ],
    // The first bar is whole, and there is room for two runs behind the next one.
    xScale: basis === 'RUNS' && last ? { method: 'MANUAL', min: 0.5, max: last.x + 3 } : undefined,
    options: { showDataInLegend: true, isLegendBelow: true },
    margin: { l: 60, b: 100, t: 0, r: 60 },
    xAxis: {
      title: basis === 'EVENTS' ? 'Events' : 'Runs',
      tickvals: ticks.map((tick) => tick.x),
      ticktext: ticks.map((tick) => tick.text),
      showgrid: false,
      zeroline: false,
    },
    yAxis: { ...grid, title: hasLine ? 'Cumulative mileage' : 'Run mileage', showgrid: hasLine && !hasBars },
    yAxis2: { ...grid, title: 'Run mileage', side: hasLine ? 'right' : 'left', showgrid: hasBars && !hasLine },
  };
  return { plotData, config };
}
