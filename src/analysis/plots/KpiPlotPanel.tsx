/*
 * Draws the plot of a tab from its settings and the runs or simulation results of its page.
 * Settings are checked first; plots over runs then take a detour to read setup values, and both
 * ways end in KpiPlot. There useKpiPlot passes the data through a chain of memos: settings, lap
 * filter, a bundle of all inputs, and last the calculation, which waits while the tab is hidden.
 * Each step must keep its object when nothing changed, or the later ones run again.
 */
import { memo, use, useDeferredValue, useMemo } from 'react';
import { useGetCalculationsForLapKpiQuery } from '../../api/generated/operations/GetCalculationsForLapKpi.ts';
import type { PointMemory } from '../../domain/plot/points.ts';
import { runPreparer } from '../../domain/plot/prepareCompileDataData.ts';
import type { SetupReaders } from '../../domain/setup-values.ts';
import { logger } from '../../frame/base/log.ts';
import { useThemeContext } from '../../frame/base/theme.tsx';
import { TracePlot } from '../../ui/domain/TracePlot.tsx';
import { useClock } from '../../ui/domain/useClock.ts';
import { LoadingIndicator } from '../../ui/LoadingIndicator.tsx';
import { WarningMessage } from '../../ui/WarningMessage.tsx';
import { useFlexLayoutContext } from '../../workspace/FlexLayoutContext.ts';
import { TabNodeContext } from '../../workspace/TabNodeContext.ts';
import { useSetupReaders } from '../comparison/useSetupReaders.ts';
import { useCustomFilterContext } from './CustomFilterContext.tsx';
import { configWithGlobalOrLocalXAxis } from './configWithGlobalOrLocalXAxis.ts';
import { useGlobalAxisContext } from './GlobalAxisContext.tsx';
import { useLapTypeFilterContext } from './LapTypeFilterContext.tsx';
import { isBadConfig, plotOf, readFields, usedCalculations } from './plot-data.ts';
import type { PlotTabConfig } from './plot-tab-config.ts';
import { usePlotSource } from './usePlotSource.ts';
import { useWhileShown } from './useWhileShown.ts';

/** Channels of the runs that its page shows, over laps, runs or the samples of simulations. */
export const KpiPlotPanel = memo(function KpiPlotPanel() {
  const config: PlotTabConfig | undefined = use(TabNodeContext).node?.getConfig();
  // This early return is allowed because use, unlike other hooks, may stand before a condition,
  // and the remaining hooks live in the components below.
  if (!config || isBadConfig(config)) return <WarningMessage text="Error. Please check your config." />;
  return config.timeBase === 'Run' ? <RunPlot config={config} /> : <KpiPlot config={config} />;
});

/** Of runs a plot may show values of their setups, which take more than the runs. */
function RunPlot({ config }: { config: PlotTabConfig }) {
  const { runs } = usePlotSource(config);
  // Memoized, so the reader hook gets the same fields object until the settings change.
  const fields = useMemo(() => readFields(config), [config]);
  const setupReaders = useSetupReaders(fields, runs);
  // Until the readers are there the plot counts as loading, so it doesn't claim to be empty too
  // early.
  return <KpiPlot config={config} setupReaders={setupReaders} isReading={!setupReaders} />;
}

type KpiPlotProps = { config: PlotTabConfig; setupReaders?: SetupReaders; isReading?: boolean };

function KpiPlot({ config: tabConfig, setupReaders, isReading }: KpiPlotProps) {
  const { isLoading, ...source } = usePlotSource(tabConfig);
  const drawn = useKpiPlot(tabConfig, { ...source, setupReaders });
  if (!drawn) return <p className="p-2">Error setting the plot data. Please check the config.</p>;
  const { isFilteredOut, ...plot } = drawn;
  const isComing = isLoading || isReading;
  // Loading goes before either message. After that, filters that leave no lap are named first,
  // then a 'Sim' plot without results; any other empty plot passes no message.
  const nothing = isFilteredOut ? noLaps : tabConfig.timeBase === 'Sim' ? noResults : undefined;
  return <TracePlot {...plot} noDataMessage={isComing ? <LoadingIndicator /> : nothing} />;
}

const noResults = (
  <p className="px-2 italic">
    No simulation results are shown. <br />
    Open the eye of a result in the run tree.
  </p>
);

const noLaps = (
  <p className="italic">
    The filters leave no lap of the selected runs. <br />
    Please check lap types and custom filters.
  </p>
);

type Source = Omit<ReturnType<typeof usePlotSource>, 'isLoading'> & Pick<KpiPlotProps, 'setupReaders'>;

function useKpiPlot(tabConfig: PlotTabConfig, source: Source) {
  const showSessionsInPlot = useFlexLayoutContext((layout) => layout.showSessionsInPlot);
  const { globalXAxis } = useGlobalAxisContext();
  const { activeLapFlags } = useLapTypeFilterContext();
  const { filters } = useCustomFilterContext();
  const { isDarkMode } = useThemeContext();
  const { data: answer } = useGetCalculationsForLapKpiQuery();
  // The memory of points below depends on the whole clock object, the lap filter just on its
  // preference. A new clock with the same preference therefore empties the memory but doesn't
  // rebuild the filter.
  const clock = useClock();
  const timeZone = clock.preference;
  const { coloringMethod, runLabels, runs, setupReaders, simResults } = source;

  // The tab's own object isn't changed: the axis choice and the session flag go into a new one.
  const config = useMemo(
    () => ({ ...configWithGlobalOrLocalXAxis({ config: tabConfig, globalXAxis }), showSessionsInPlot }),
    [tabConfig, globalXAxis, showSessionsInPlot],
  );
  // The page's filters and those of the plot are joined into one list; a plot without
  // customFilters adds none.
  const prepare = useMemo(
    () =>
      runPreparer({
        lapTypesToInclude: activeLapFlags,
        customLapFilter: [...filters, ...(config.customFilters ?? [])],
        calculationData: usedCalculations(answer, config, filters),
        userTimeZoneSetting: timeZone,
      }),
    [activeLapFlags, filters, config, answer, timeZone],
  );
  // The points of a run stay as long as its plot asks for the same, on the same clock.
  const view = useMemo(() => ({ config, timeZone, memory: new WeakMap() satisfies PointMemory }), [config, clock]);
  // Has to be memoized: useDeferredValue compares by identity, and an object made anew at each
  // render would set off a further render in the background each time. All inputs travel in one
  // bundle, so settings of one moment never meet runs of another.
  const wanted = useMemo(
    () => ({ ...view, prepare, runs, simResults, runLabels, coloringMethod, isDarkMode, setupReaders }),
    [view, prepare, runs, simResults, runLabels, coloringMethod, isDarkMode, setupReaders],
  );
  // Clicks and keys go before the calculation.
  const shown = useDeferredValue(useWhileShown(wanted));
  // Filtering and calculation both happen in here, so they run when the deferred bundle changes
  // and not at each render.
  return useMemo(() => {
    try {
      return plotOf({ ...shown, runs: shown.prepare(shown.runs) });
    } catch (error) {
      // Nothing is returned after a failure, and KpiPlot shows its error text for that. Without
      // the catch, one bad config would break the render of the panel.
      logger.log('The plot data of a tab failed', error);
    }
  }, [shown]);
}
