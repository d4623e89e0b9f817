/*
 * Shows the compared runs as tables and opens a menu for the whole table or for one run. The runs
 * come from the overview data, are deferred, and go with the tab's configuration through the
 * readers and the formatter into the tables, which are then drawn one below the other. The order
 * of the runs and the open menu are state of this panel and last no longer than it does.
 */
import { memo, useCallback, useDeferredValue, useMemo, useState } from 'react';
import { useShallow } from 'zustand/react/shallow';
import { WideTable } from '../../ui/grid/WideTable.tsx';
import { useUnlessEqual } from '../../ui/useUnlessEqual.ts';
import { WarningMessage } from '../../ui/WarningMessage.tsx';
import { useFlexLayoutContext } from '../../workspace/FlexLayoutContext.ts';
import { PanelLoading } from '../../workspace/panel-notices.tsx';
import { useTabConfig } from '../../workspace/TabNodeContext.ts';
import type { OverviewData } from '../data/overview-data.ts';
import { plottedRuns, wantedRunSheetIDs } from '../plots/plot-source.ts';
import { useWhileShown } from '../plots/useWhileShown.ts';
import { useOverviewDataByIntention } from '../useOverviewDataByIntention.ts';
import { comparisonTables, type RunOrder, runFormatter } from './comparison-tables.ts';
import { SetupOverviewGlobalMenu, SetupOverviewRunMenu } from './SetupOverviewMenus.tsx';
import { SetupOverviewTableContent } from './SetupOverviewTableContent.tsx';
import { type SetupOverviewTableConfig, setupOverviewTableConfigSchema } from './setup-overview-config.ts';
import { useSetupReaders } from './useSetupReaders.ts';

/** Setups and what belongs to them, run by run, with a mark at each value that differs from the run before. */
export const SetupOverviewTablePanel = memo(function SetupOverviewTablePanel() {
  // The configuration is checked out here so that the hooks of the inner component can count on
  // having one.
  const config = useTabConfig(setupOverviewTableConfigSchema);
  return config ? <SetupOverview config={config} /> : <WarningMessage text="Error. Config is not complete." />;
});

function useComparedRuns() {
  const intendedFor = useFlexLayoutContext((layout) => layout.intendedFor);
  // Loading counts only if run sheets are wanted. With nothing selected there is nothing to wait
  // for, and the loading notice isn't held up by it.
  const isLoading = (data: OverviewData) => data.dataIsLoading && wantedRunSheetIDs(data).size > 0;
  // The shallow comparison keeps the former list if a store update yields a new one with the same
  // runs in it, which spares the table the work below.
  return {
    runs: useOverviewDataByIntention(intendedFor, useShallow(plottedRuns)),
    isLoading: useOverviewDataByIntention(intendedFor, isLoading),
  };
}

/**
 * Without a `runSheetID` it is the menu of the whole table.
 */
type Menu = { anchor: HTMLElement; runSheetID?: string };

function SetupOverview({ config }: { config: SetupOverviewTableConfig }) {
  const { isLoading, runs: current } = useComparedRuns();
  // Clicks and keys go before the table.
  const runs = useDeferredValue(useWhileShown(current));
  const [order, setOrder] = useState<RunOrder>('first-to-last');
  const [menu, setMenu] = useState<Menu>();
  const readers = useSetupReaders(config, runs);
  // Until the readers are there, this and the tables have no value, which keeps the loading notice
  // up.
  const format = useMemo(() => readers && runFormatter(config, readers), [config, readers]);
  // A lap that changes no text draws nothing.
  const tables = useUnlessEqual(
    useMemo(() => format && comparisonTables({ config, runs, format, order }), [config, runs, format, order]),
  );
  const openMenu = useCallback((anchor: HTMLElement, runSheetID?: string) => setMenu({ anchor, runSheetID }), []);
  const close = () => {
    // The keyboard goes back to where it came from. A button that is busy has lost it already.
    const { activeElement, body } = document;
    // Focus is moved only if it is nowhere or still in a dialog; if the user has gone on to
    // another field, it stays there. After a right click the anchor is a header cell, so its
    // button gets the focus; if the anchor is the button itself, no button is found in it and it
    // is focused directly.
    if (activeElement === body || activeElement?.closest('[role=dialog]'))
      (menu?.anchor.querySelector('button') ?? menu?.anchor)?.focus({ preventScroll: true });
    setMenu(undefined);
  };

  // Runs that are already there stay in sight while others load.
  if (!tables || (isLoading && runs.length === 0)) return <PanelLoading text="Loading..." />;
  // The run is looked up at each render, not kept from the click, so its menu shows the run as it
  // is now and vanishes if the run leaves the table.
  const run = menu?.runSheetID && runs.find(({ runSheet }) => runSheet._id === menu.runSheetID);
  return (
    <WideTable className="@container h-full overflow-auto data-wide:max-h-none [&>table+table]:mt-4">
      {tables.map((table) => (
        <SetupOverviewTableContent key={table.key} table={table} config={config} openMenu={openMenu} />
      ))}
      {menu && !menu.runSheetID && (
        <SetupOverviewGlobalMenu anchor={menu.anchor} close={close} runs={runs} order={order} setOrder={setOrder} />
      )}
      {menu && run && <SetupOverviewRunMenu anchor={menu.anchor} close={close} run={run} />}
    </WideTable>
  );
}
