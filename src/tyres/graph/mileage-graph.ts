/*
 * Turns the server's answer about tyre mileages into the traces and the layout of a plot. Each
 * tyre set becomes a line of mileage over the run numbers, with a first point at 0 for what the
 * set had before its first run. The runs of the first set give the ticks of the x axis and the
 * dotted lines between sessions, while the session list only lends its short names to the tick
 * texts.
 */
import type { EnumLengthUnit } from '../../api/generated/enumerations/EnumLengthUnit.ts';
import type { GetTyreMileageGraphQuery } from '../../api/generated/types.ts';
import {
  returnDefaultDecimalsForDisplayUnitEnum,
  returnUnitTypeForDisplayUnitEnum,
  suffixForTypedUnit,
} from '../../domain/display-units.ts';
import { notNullish } from '../../domain/guards.ts';
import type { ConstantLine, PlotConfig } from '../../domain/plot/plot-config.ts';
import { convertServerValueToDisplayString } from '../../domain/values.ts';

type Answer = Pick<GetTyreMileageGraphQuery, 'tyreMileageGraph' | 'sessions'>;

/** In the person's unit, with as many decimals as it is shown with. */
function mileageIn(unit: EnumLengthUnit) {
  const typedUnit = returnUnitTypeForDisplayUnitEnum(unit);
  const limitDecimals = returnDefaultDecimalsForDisplayUnitEnum(unit);
  // A missing mileage counts as 0 metres, so such a run is drawn at zero and not left out.
  return (metres?: number | null) =>
    Number(convertServerValueToDisplayString({ value: metres ?? 0, typedUnit, limitDecimals }));
}

/** One line for each tyre set over the runs of the event, which are named below and parted by session. */
export function mileageGraph({ tyreMileageGraph, sessions }: Answer, unit: EnumLengthUnit) {
  const sets = (tyreMileageGraph?.eventMileages ?? [])
    .flatMap((one) => one?.tyreSets ?? [])
    .filter(notNullish)
    .map((set) => ({ name: set.name ?? '', runs: (set.runMileages ?? []).filter(notNullish) }));
  const mileage = mileageIn(unit);
  // Both x and y have one entry more than the set has runs. A start of 20 and ends of 100 and 250
  // at runs 1 and 2 give the points (0, 20), (1, 100) and (2, 250), before the unit is applied. A
  // set without runs is a single point at zero.
  const plotData = sets.map(({ name, runs }) => ({
    name,
    type: 'scatter',
    mode: 'lines+markers',
    x: [0, ...runs.map(({ NRunConsecutive }) => NRunConsecutive ?? 0)],
    y: [mileage(runs[0]?.startMileage), ...runs.map(({ endMileage }) => mileage(endMileage))],
  }));

  // Every set has the same runs, also those that it didn't take part in.
  const runs = sets[0]?.runs ?? [];
  const shortNames = new Map(sessions?.items?.map((session) => [session?._id, session?.shortName]));
  // A run without a run sheet gets an empty text instead of being dropped, so that tick texts and
  // tick values stay paired by position.
  const nameOf = ({ runSheetID, sessionID, NRunTiming }: (typeof runs)[number]) =>
    runSheetID ? `${shortNames.get(sessionID ?? undefined) ?? ''} Run ${NRunTiming ?? ''}` : '';

  const constantLines: ConstantLine[] = [];
  let last: string | undefined;
  for (const { sessionID, NRunConsecutive } of runs) {
    // Only a change of session draws a line, half a step before its first run: sessions A, A, B at
    // runs 1, 2, 3 give lines at 0.5 and 2.5. A run without a session is passed over and doesn't
    // end the session before it.
    if (!sessionID || sessionID === last) continue;
    last = sessionID;
    constantLines.push({
      id: sessionID,
      orientation: 'X',
      limit: 'LINE',
      value: [(NRunConsecutive ?? 0) - 0.5],
      color: 'grey',
      lineStyle: 'dot',
      lineWidth: 1,
    });
  }

  const config: PlotConfig = {
    options: { showDataInLegend: true },
    margin: { l: 60, b: 100, t: 0, r: 60 },
    xAxis: {
      title: 'Runs',
      tickvals: [0, ...runs.map(({ NRunConsecutive }) => NRunConsecutive ?? 0)],
      ticktext: ['Event Start', ...runs.map(nameOf)],
      showgrid: false,
      zeroline: false,
    },
    yAxis: {
      title: `Cumulative end-of-run mileage [${suffixForTypedUnit(returnUnitTypeForDisplayUnitEnum(unit))}]`,
      gridwidth: 1,
    },
    xScale: { method: 'FULL' },
    yScale: { method: 'FULL' },
    constantLines,
  };
  return { plotData, config };
}
