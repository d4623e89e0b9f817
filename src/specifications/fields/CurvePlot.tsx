/*
 * Draws one line with markers from two axes whose figures arrive in SI. Each axis is turned into a
 * title and a list of shown figures by the same unit, so that label and numbers agree. The titles
 * go into a memoized config, the figures into the trace, and both end in the lazy plot.
 */
import { useMemo } from 'react';
import { suffixForTypedUnit } from '../../domain/display-units.ts';
import type { PlotConfig } from '../../domain/plot/plot-config.ts';
import { fromSI } from '../../domain/si.ts';
import type { Quantity, TypedUnit } from '../../domain/units.ts';
import { LazyTracePlot } from '../../ui/domain/LazyTracePlot.tsx';
import type { NumberList } from './number-list.ts';

interface Axis {
  title: string;
  values: NumberList;
  /** The figures are SI, and show in this unit. */
  unit?: TypedUnit;
}

const titleOf = ({ title, unit }: Axis) => (unit ? `${title} [${suffixForTypedUnit(unit)}]` : title);
/**
 * A null entry stays null and keeps its place, so that the n-th x still belongs to the n-th y.
 * Without a unit the figures pass through unconverted.
 */
const shown = ({ values, unit }: Axis) =>
  values.map((value) => (unit && value !== null ? fromSI(unit.type as Quantity, value, unit.unit as never) : value));

/** One curve, such as a force over the way. */
export function CurvePlot({ x, y }: { x: Axis; y: Axis }) {
  const plotData = [{ type: 'scatter', mode: 'lines+markers', x: shown(x), y: shown(y) }];
  const [xTitle, yTitle] = [titleOf(x), titleOf(y)];
  // Depends on the title strings, not on the axis objects, so the config keeps its identity even
  // when a caller builds new axes on each render.
  const config = useMemo(
    (): PlotConfig => ({
      xAxis: { title: xTitle },
      yAxis: { title: yTitle },
      xScale: { method: 'FULL' },
      yScale: { method: 'FULL' },
    }),
    [xTitle, yTitle],
  );
  return <LazyTracePlot plotData={plotData} config={config} />;
}
