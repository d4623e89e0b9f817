/*
 * Shows the boost limits of the chosen sessions as a table. Session ids come from the tracker
 * context, data from useBoostSessions and the manufacturers from the tab's config; boost-table.ts
 * turns them into the columns and rows that BopTable draws.
 */
import { useMemo } from 'react';
import { useTabConfig } from '../../workspace/TabNodeContext.ts';
import { BopPanelNotice, chooseSessions } from './BopPanelNotice.tsx';
import { BopStateNotice } from './BopStateNotice.tsx';
import { BopTable } from './BopTable.tsx';
import { useBopTrackerContext } from './BopTrackerContext.tsx';
import { boostedCars, bopBoostTableColumns, bopBoostTableRows } from './boost-table.ts';
import { bopBoostTableConfigSchema } from './panel-settings.ts';
import { useBoostSessions } from './useBopSessions.ts';

/**
 * One shared array: a new [] at each render would make the useMemo below start over each time.
 */
const allCars: string[] = [];

/** How the boost of each car has moved from session to session, by engine speed */
export function BopBoostTable() {
  const { selectedManufacturers = allCars } = useTabConfig(bopBoostTableConfigSchema) ?? {};
  const { sessionIds } = useBopTrackerContext();
  const { data, isError } = useBoostSessions();
  const sessions = data?.sessions;
  const table = useMemo(
    () => ({ cols: bopBoostTableColumns(sessions), rows: bopBoostTableRows(sessions, selectedManufacturers) }),
    [sessions, selectedManufacturers],
  );
  // Without ids the query is disabled, so this comes first; otherwise the loading notice or
  // earlier sessions could stay.
  if (!sessionIds.length) return <BopPanelNotice text={chooseSessions} />;
  if (!sessions) return <BopStateNotice isError={isError} text="No BOP data available" />;
  // Looks at all cars, not at the chosen manufacturers.
  if (!boostedCars(sessions).length) return <BopPanelNotice text="No boost data for the selected sessions" />;
  return <BopTable {...table} testID="bop-boost" />;
}
