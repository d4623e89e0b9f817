/*
 * Fills a store of the overview's shape for the layout editor and provides it to the children. The
 * event is read first; its sessions then decide which runs are asked for, and its season's
 * contestants give the colours. Each new answer is turned into a partial state that is merged into
 * the same store.
 */
import { type ReactNode, useEffect, useMemo, useState } from 'react';
import { createStore } from 'zustand';
import { useGetEventDataForReportLayoutEditorQuery } from '../../api/generated/operations/GetEventDataForReportLayoutEditor.ts';
import { useGetRunSheetListWithAllKpiQuery } from '../../api/generated/operations/GetRunSheetListWithAllKpi.ts';
import { present } from '../../domain/guards.ts';
import { numberAndColorRunSheets } from './colouring.ts';
import { ReportOverviewContext } from './contexts.tsx';
import { type ColorSettings, initialOverview, type LoadedRunSheet } from './overview-data.ts';

/** So many runs are enough to arrange plots by. The report itself shows all. */
const RUNS = 10;
const NO_COLOUR = '#FFFFFF';

/** Some runs of an event, in the colours of their cars, for the layout of its report. Nobody can choose others. */
export function ReportOverviewContextProvider({ eventID, children }: { eventID: string; children: ReactNode }) {
  const { data: { event } = {} } = useGetEventDataForReportLayoutEditorQuery({ id: eventID }, { enabled: !!eventID });
  const sessionIDs = useMemo(() => present(event?.sessionIDs), [event?.sessionIDs]);
  // Waits for the event, as there are no session IDs before it.
  const { data: { runSheets } = {}, isLoading } = useGetRunSheetListWithAllKpiQuery(
    { sessionIDs, maxEntries: RUNS },
    { enabled: sessionIDs.length > 0 },
  );
  const overview = useMemo(() => {
    const contestants = present(event?.season?.contestants);
    // Cars without a colour get white. Colouring goes by contestant, so the sessions need no
    // entries.
    const colorSettings: ColorSettings = {
      method: 'CONTESTANT',
      contestant: Object.fromEntries(contestants.map(({ _id, color }) => [_id, color ?? NO_COLOUR])),
      session: {},
    };
    const runs = present(runSheets?.items).map((runSheet): [string, LoadedRunSheet] => [
      runSheet._id,
      { color: '#FF0000', runSheet: runSheet as LoadedRunSheet['runSheet'], NRunConsecutive: 0, simResults: {} },
    ]);
    // Every run that was loaded is also selected.
    return {
      colorSettings,
      loadedRunSheets: numberAndColorRunSheets(colorSettings)(Object.fromEntries(runs)),
      selectedRuns: runs.map(([id]) => ({ label: id, value: id })),
      dataIsLoading: isLoading,
    };
  }, [event, runSheets, isLoading]);

  // The store is created once and already holds the first overview, so children can read it on
  // their first render.
  const [store] = useState(() => createStore(() => ({ ...initialOverview, ...overview })));
  // `setState` merges, so fields of `initialOverview` that the overview doesn't name keep their
  // values. Replacing the store instead would drop whatever was set in it.
  useEffect(() => store.setState(overview), [store, overview]);
  return <ReportOverviewContext value={store}>{children}</ReportOverviewContext>;
}
