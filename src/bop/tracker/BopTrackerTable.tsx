/*
 * Shows the chosen BoP fields of the cars, session by session. The fields come from the tab's
 * config, the sessions from useBopSessions, and the domain functions build the columns and rows
 * for BopTable.
 */
import { useMemo } from 'react';
import { generateBopTrackerCols, generateBopTrackerRows, itemsOf } from '../../domain/bop-tracker.ts';
import { useTabConfig } from '../../workspace/TabNodeContext.ts';
import { BopPanelNotice, chooseSessions } from './BopPanelNotice.tsx';
import { BopStateNotice } from './BopStateNotice.tsx';
import { BopTable } from './BopTable.tsx';
import { useBopTrackerContext } from './BopTrackerContext.tsx';
import { bopTrackerTableConfigSchema } from './panel-settings.ts';
import { useBopSessions } from './useBopSessions.ts';

/**
 * Shared, so that the default doesn't change between renders and undo the useMemo below.
 */
const noFields: string[] = [];

/** How the limits of each car have moved from session to session */
export function BopTrackerTable() {
  const { selectedBopFields = noFields } = useTabConfig(bopTrackerTableConfigSchema) ?? {};
  const { sessionIds } = useBopTrackerContext();
  const { data, isError } = useBopSessions();
  const sessions = data?.sessions;
  const table = useMemo(
    () => ({
      cols: generateBopTrackerCols(sessions),
      rows: generateBopTrackerRows(sessions, [{ fields: selectedBopFields }]),
    }),
    [sessions, selectedBopFields],
  );
  if (!sessionIds.length) return <BopPanelNotice text={chooseSessions} />;
  if (!sessions) return <BopStateNotice isError={isError} text="No BoP data available" />;
  // The sessions may have arrived without any BoP; one that has it is enough to go on.
  if (!itemsOf(sessions).some(({ bop }) => bop)) return <BopPanelNotice text="No BoP data for the selected sessions" />;
  // Here an empty choice means no rows, unlike in the boost table, where it means all cars.
  if (!selectedBopFields.length) return <BopPanelNotice text="No selected fields" />;
  return <BopTable {...table} testID="bop-tracker" />;
}
