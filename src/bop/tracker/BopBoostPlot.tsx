/*
 * Draws boost curves for the manufacturer chosen in the tab's settings, using the sessions of the
 * tracker. The plot data is derived from the query result and that choice, and a notice takes the
 * place of the plot while there is nothing to draw.
 */
import { useMemo } from 'react';
import { LazyTracePlot } from '../../ui/domain/LazyTracePlot.tsx';
import { useTabConfig } from '../../workspace/TabNodeContext.ts';
import { BopPanelNotice, chooseSessions } from './BopPanelNotice.tsx';
import { BopStateNotice } from './BopStateNotice.tsx';
import { useBopTrackerContext } from './BopTrackerContext.tsx';
import { boostedCars } from './boost-table.ts';
import { buildBopBoostPlotData } from './bop-plot.ts';
import { bopBoostPlotConfigSchema } from './panel-settings.ts';
import { useBoostSessions } from './useBopSessions.ts';

const config = { xAxis: { label: 'RPM', tickformat: 'd' }, yAxis: { label: 'Boost pressure' } };

/** The boost of one car over its engine speed, a line for each session */
export function BopBoostPlot() {
  const { selectedManufacturer } = useTabConfig(bopBoostPlotConfigSchema) ?? {};
  const { sessionIds } = useBopTrackerContext();
  const { data, isError } = useBoostSessions();
  const sessions = data?.sessions;
  // Has to stand above the early returns, since hooks must run in the same order on each render;
  // it therefore also runs while `sessions` is undefined.
  const plotData = useMemo(
    () => buildBopBoostPlotData({ selectedManufacturer }, sessions),
    [sessions, selectedManufacturer],
  );
  // The checks go from the broadest cause to the narrowest. Testing for empty plot data first
  // would hide the actual reason, such as no session being chosen.
  if (!sessionIds.length) return <BopPanelNotice text={chooseSessions} />;
  if (!sessions) return <BopStateNotice isError={isError} text="No BOP data available" />;
  if (!boostedCars(sessions).length) return <BopPanelNotice text="No boost data for the selected sessions" />;
  if (!selectedManufacturer) return <BopPanelNotice text="Please select a manufacturer to plot" />;
  if (!plotData.length) return <BopPanelNotice text={`No boost data for ${selectedManufacturer}`} />;
  return (
    <div className="flex h-full flex-col">
      <h3 className="pt-1 text-center font-semibold text-strong">{selectedManufacturer}</h3>
      <div className="min-h-0 flex-1">
        <LazyTracePlot plotData={plotData} config={config} />
      </div>
    </div>
  );
}
