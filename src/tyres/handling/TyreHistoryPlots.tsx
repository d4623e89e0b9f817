/*
 * Shows a tyre's weight or its wear in a dialog, each with a choice of unit above the plot. The
 * weight is turned into a trace here, while the wear is left to TyreWearPlot. The caller owns the
 * open state and hands over the handlings, so both dialogs draw from the same list.
 */
import { useMemo } from 'react';
import { notNullish } from '../../domain/guards.ts';
import type { PlotConfig } from '../../domain/plot/plot-config.ts';
import { massFromSI } from '../../domain/si.ts';
import { convertToLocalTime } from '../../domain/zones.ts';
import { BasicModal } from '../../ui/dialog/BasicModal.tsx';
import { LazyTracePlot } from '../../ui/domain/LazyTracePlot.tsx';
import { useClock } from '../../ui/domain/useClock.ts';
import type { TyreHandling } from './handlings.ts';
import { NoData, TyreWearPlot } from './TyreWearPlot.tsx';
import { UnitSelect, useWearUnit, useWeightUnit, type WeightUnit, wearUnits, weightUnits } from './wear-units.tsx';

interface HistoryDialogProps {
  open: boolean;
  close: () => void;
  /**
   * Oldest first: the weight trace keeps this order, and its line joins the points as they come.
   */
  handlings: readonly TyreHandling[];
}

/** Plots know no zones: they take the time on this machine's clock. */
const weightTrace = (handlings: readonly TyreHandling[], unit: WeightUnit) => {
  // A weight of 0 is kept, as only null and undefined count as not measured. An entry without a
  // time is dropped, for it has no place on the date axis.
  const weighed = handlings.filter(({ handledAt, tyreWeight }) => handledAt && notNullish(tyreWeight));
  return {
    type: 'scatter',
    mode: 'lines+markers',
    name: 'Tyre Weight',
    x: weighed.map(({ handledAt }) => convertToLocalTime(handledAt)),
    y: weighed.map(({ tyreWeight }) => massFromSI(tyreWeight ?? 0, unit)),
  };
};

const weightConfig = (unit: WeightUnit): PlotConfig => ({
  xAxis: { title: 'Date', tickformat: '%d.%m.%Y %H:%M', nticks: 8 },
  xScale: { method: 'FULL' },
  yAxis: { title: `Tyre Weight [${weightUnits[unit]}]` },
  yScale: { method: 'FULL' },
});

export function WeightHistoryDialog({ open, close, handlings }: HistoryDialogProps) {
  const [unit, setUnit] = useWeightUnit();
  const clock = useClock();
  // The clock is no argument of weightTrace, but it belongs to the dependencies: the x values are
  // local times, and a change of clock has to compute them again.
  const trace = useMemo(() => weightTrace(handlings, unit), [handlings, unit, clock]);
  // Wrapped in a memo of its own, so the plot gets the same array until the trace changes.
  const plotData = useMemo(() => [trace], [trace]);
  const config = useMemo(() => weightConfig(unit), [unit]);
  return (
    <BasicModal title="Tyre Weight History" open={open} setOpen={close}>
      <UnitSelect units={weightUnits} value={unit} onChange={setUnit} />
      <div className="mt-2 h-[60vh]">
        {trace.x.length ? (
          <LazyTracePlot plotData={plotData} config={config} />
        ) : (
          <NoData text="No tyre weight measured yet." />
        )}
      </div>
    </BasicModal>
  );
}

export function WearHistoryDialog({ open, close, handlings }: HistoryDialogProps) {
  const [unit, setUnit] = useWearUnit();
  return (
    <BasicModal title="Tyre Wear History" open={open} setOpen={close}>
      <UnitSelect units={wearUnits} value={unit} onChange={setUnit} />
      <div className="mt-2 h-[60vh]">
        <TyreWearPlot handlings={handlings} lengthUnit={unit} />
      </div>
    </BasicModal>
  );
}
