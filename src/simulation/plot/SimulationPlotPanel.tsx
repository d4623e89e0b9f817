/*
 * Draws the curves of the simulation results that are switched on in the slots, as the tab's
 * configuration says. The slots and held channel values come from the simulation context, are
 * reduced to drawable results, and then become traces with names a person can read. Each stage is
 * memoised on the one before, so an unrelated change in the context doesn't build the curves anew.
 * When there is nothing to draw, the panel tells apart a configuration that failed, one that
 * matches no data, values still on their way, and slots with nothing switched on.
 */
import { use, useDeferredValue, useMemo } from 'react';
import { useShallow } from 'zustand/react/shallow';
import type { PlotTabConfig } from '../../analysis/plots/plot-tab-config.ts';
import { useWhileShown } from '../../analysis/plots/useWhileShown.ts';
import { logger } from '../../frame/base/log.ts';
import { TracePlot } from '../../ui/domain/TracePlot.tsx';
import { LoadingIndicator } from '../../ui/LoadingIndicator.tsx';
import { TabNodeContext } from '../../workspace/TabNodeContext.ts';
import { useSimulationContext } from '../data/SimulationContext.tsx';
import { buildSimulationPlotTraces } from './buildSimulationPlotTraces.ts';
import { type DrawnResult, drawnResults } from './drawn-results.ts';

/** Two ids tell nobody which car it is, so the legend says channel, slot and air. What is out of date is pale. */
const tracesOf = (config: PlotTabConfig) => (result: DrawnResult) =>
  buildSimulationPlotTraces(config, [result]).map((trace) => {
    // An outdated result in slot 2 gives "Slot 2 (outdated), 21.5 °C, 1013 mbar"; without air the
    // comma goes too. The trace name is cut at its first " :: ", so the channel stands before
    // that. Shortened names can coincide, hence the full one is kept as uid when the legend is to
    // show data. In the hover text the slot goes before the extra tag, as what follows the tag is
    // drawn in a separate box.
    const { air, isOutdated, slotName } = result;
    const slot = [isOutdated ? `${slotName} (outdated)` : slotName, air].filter(Boolean).join(', ');
    return {
      ...trace,
      ...(config.options?.showDataInLegend && { uid: trace.name }),
      name: `${trace.name.split(' :: ')[0]} - ${slot}`,
      hovertemplate: trace.hovertemplate.replace('<extra>', ` ${slot}<extra>`),
      opacity: isOutdated ? 0.4 : 1,
    };
  });

/** After ten changes of a setup its curves still have one line in the legend, which hides them all. */
function listedOnce(traces: ReturnType<ReturnType<typeof tracesOf>>) {
  // Traces with the same name and colour form one group, of which the first is listed. The same
  // name in another colour keeps its own line.
  const listed = new Set<string>();
  return traces.map((trace) => {
    const legendgroup = `${trace.name} ${trace.marker.color}`;
    const showlegend = !listed.has(legendgroup);
    listed.add(legendgroup);
    return { ...trace, legendgroup, showlegend };
  });
}

/** Channels of the simulation results that are switched on in the slots */
export function SimulationPlotPanel() {
  const config: PlotTabConfig | undefined = use(TabNodeContext).node?.getConfig();
  // The selector builds a new object each time. Comparing its four fields shallowly keeps the old
  // one while none has changed, and the memo below depends on that.
  const source = useSimulationContext(
    useShallow(({ heldChannels, results, runSlots, setupSlots }) => ({ heldChannels, results, runSlots, setupSlots })),
  );
  // React may go on showing the previous curves while it prepares new ones, which keeps the rest
  // of the page responsive. Both values come from one object, so the count of those coming belongs
  // to the results drawn.
  const { drawn, coming } = useDeferredValue(useWhileShown(useMemo(() => drawnResults(source), [source])));
  const traces = useMemo(() => {
    try {
      const traces = drawn.flatMap(tracesOf(config as PlotTabConfig));
      return config?.options?.showDataInLegend ? listedOnce(traces) : traces;
    } catch (error) {
      // The memo then yields undefined, which is how the render below knows a failure from an
      // empty list of traces.
      logger.error('The plot data of a tab failed', error);
    }
  }, [drawn, config]);

  // Memoised so that the plot gets the same object until the configuration changes.
  const drawing = useMemo(
    // A list over the curves would hide where they begin.
    () => ({ ...config, options: { ...config?.options, isLegendBelow: true } }),
    [config],
  );

  if (!traces) return <p className="p-2">Error setting the plot data. Please check the config.</p>;
  // Blames the configuration once no values are outstanding; before that, an empty plot may just
  // be waiting.
  if (traces.length === 0 && drawn.length > 0 && coming === 0)
    return (
      <div className="p-2">
        <p>
          Found {drawn.length} data set(s) but was not able to set plotted data. Please check your plot configuration.
        </p>
        <p>Things to check:</p>
        <p>- Do you have the correct data scope selected? Current scope: {config?.dataScope}</p>
        <p>- Is your channel selection correct?</p>
      </div>
    );
  return (
    <TracePlot plotData={traces} config={drawing} noDataMessage={coming > 0 ? <LoadingIndicator /> : <Nothing />} />
  );
}

function Nothing() {
  // A slot can be empty, so the lengths of the lists wouldn't tell whether anything stands in one.
  const hasSlots = useSimulationContext(({ runSlots, setupSlots }) => [...runSlots, ...setupSlots].some(Boolean));
  const hasEvents = useSimulationContext(({ selectedEvents }) => selectedEvents.length > 0);
  return (
    <p className="px-2 italic">
      No simulation results are shown. <br />
      {hasSlots && 'Request a simulation, or open the eye of a result.'}
      {!hasSlots && (hasEvents ? 'Tick a run in the run tree.' : 'Choose an event, and tick a run in the run tree.')}
    </p>
  );
}
