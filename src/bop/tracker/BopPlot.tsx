/*
 * Plots one BoP field of the cars over the chosen sessions. The field comes from the tab's config,
 * the sessions from useBopSessions, and bopPlotTraces joins them into traces.
 */
import { useMemo } from 'react';
import { LazyTracePlot } from '../../ui/domain/LazyTracePlot.tsx';
import { useTabConfig } from '../../workspace/TabNodeContext.ts';
import { BopPanelNotice, chooseSessions } from './BopPanelNotice.tsx';
import { BopStateNotice } from './BopStateNotice.tsx';
import { useBopTrackerContext } from './BopTrackerContext.tsx';
import { bopPlotTraces } from './bop-plot.ts';
import { bopPlotConfigSchema } from './panel-settings.ts';
import { useBopSessions } from './useBopSessions.ts';

const nothing = 'No BoP data available';

/** One limit of all cars, session by session */
export function BopPlot() {
  // Without a stored choice the plot starts with this field.
  const { selectedBopField: field = 'mCarWeightEmptyMin' } = useTabConfig(bopPlotConfigSchema) ?? {};
  const { sessionIds } = useBopTrackerContext();
  const { data, isError } = useBopSessions();
  const sessions = data?.sessions;
  // Hooks have to run at each render, so this stands before the early returns and also gets
  // undefined sessions.
  const plotData = useMemo(() => bopPlotTraces(sessions, field), [sessions, field]);
  // A name such as "2" is a name, too.
  const config = useMemo(() => ({ xAxis: { label: 'Session', type: 'category' }, yAxis: { label: field } }), [field]);
  if (!sessionIds.length) return <BopPanelNotice text={chooseSessions} />;
  if (!sessions) return <BopStateNotice isError={isError} text={nothing} />;
  // The traces are [] when no car has a value for the field; the notice is meant for that.
  return <LazyTracePlot plotData={plotData} config={config} noDataMessage={<BopPanelNotice text={nothing} />} />;
}
