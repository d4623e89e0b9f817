/*
 * Lists the simulations of the run that is selected in the dashboard, and lets the person repeat
 * one from its row. One query supplies the rows; the subscriptions never write into them but
 * invalidate that query, so the table has a single source. Results added or removed are heard of
 * for all runs and filtered here, whereas changes are followed for the ids now in the table. The
 * repeat button reads the run at the moment of the click, which lets the columns stay the same for
 * the life of the panel.
 */
import type { ColDef } from 'ag-grid-community';
import { useEffect, useMemo, useRef } from 'react';
import { useProtocolDashboardContext } from '../../analysis/data/contexts.tsx';
import { followEach } from '../../analysis/data/followEach.ts';
import { useGetSimResultsByRunsheetIdQuery } from '../../api/generated/operations/GetSimResultsByRunsheetId.ts';
import { Overview_SimResultAddedDocument } from '../../api/generated/operations/Overview_SimResultAdded.ts';
import { Overview_SimResultRemovedDocument } from '../../api/generated/operations/Overview_SimResultRemoved.ts';
import { SimResultRowUpdatedDocument } from '../../api/generated/operations/SimResultRowUpdated.ts';
import type { GetSimResultsByRunsheetIdQuery } from '../../api/generated/types.ts';
import { queryClient } from '../../api/queryClient.ts';
import { useSubscription } from '../../api/subscriptions.ts';
import { present } from '../../domain/guards.ts';
import { readableDayCommaTime } from '../../domain/time.ts';
import { DataState } from '../../ui/DataState.tsx';
import { Empty } from '../../ui/Empty.tsx';
import { actionsColumn } from '../../ui/grid/actionsColumn.ts';
import { Table } from '../../ui/grid/Table.tsx';
import { noConditions, repeatedRequest } from '../control/simulation-requests.ts';
import { useRunAgain } from '../control/useRunAgain.ts';
import { airText } from '../data/airText.ts';

/**
 * Standing outside the component it keeps its identity, so the query doesn't select anew at each
 * render.
 */
const rowsOf = ({ simResults }: GetSimResultsByRunsheetIdQuery) => present(simResults?.items);
type Row = ReturnType<typeof rowsOf>[number];

/**
 * The run is part of the key, so the cached lists of other runs are left as they are.
 */
const readAgain = (runSheetID: string) =>
  void queryClient.invalidateQueries({ queryKey: ['GetSimResultsByRunsheetId', { runSheetID }] });

/** Milliseconds in which the server surely knows whom to tell of what */
const SETTLED = 2_000;

/** Whatever happens to a simulation of the run shows at once. */
function useFollowed(runSheetID: string, rows: readonly Row[] | undefined) {
  // The subscription takes no variables, so the run has to be compared here.
  useSubscription({ query: Overview_SimResultAddedDocument }, (_, { simResultAdded }) => {
    if (simResultAdded?.runSheetID === runSheetID) readAgain(runSheetID);
  });
  useSubscription({ query: Overview_SimResultRemovedDocument }, (_, { simResultRemoved }) => {
    if (simResultRemoved?.runSheetID === runSheetID) readAgain(runSheetID);
  });
  // A string compares by value: a re-read that brings the same ids in the same order leaves the
  // effect below alone. An array would be new at each render, and the effect would start again
  // with its timer, whose re-read could cause the next render.
  const ids = rows?.map(({ _id }) => _id).join(' ');
  useEffect(() => {
    // Covers both rows that haven't come yet and a run without simulations, whose joined ids are
    // an empty string.
    if (!ids) return;
    const follow = followEach('simResult', SimResultRowUpdatedDocument, () => readAgain(runSheetID));
    follow(ids.split(' ').map((id) => ({ id })));
    // One may change between its answer and the moment from which the server tells of its changes.
    const settled = setTimeout(() => readAgain(runSheetID), SETTLED);
    // Runs when the run or its ids change and when the panel goes. Without clearing the timer, a
    // run that is no longer shown would be read once more.
    return () => {
      clearTimeout(settled);
      follow([]);
    };
  }, [runSheetID, ids]);
}

/** Where there is room, all but the long type are equal; where there isn't, one still reads which simulation it is, and what has become of it. */
const column = (field: string, minWidth: number): ColDef => ({ field, flex: 1, minWidth });

/** The simulations of the run that the dashboard shows */
export function SimulationsForRunPanel() {
  // Without a selected run the id is an empty string, which keeps the query disabled and leads to
  // the request to select one.
  const runSheetID = useProtocolDashboardContext((data) => data.primarySelection.runSheetID) ?? '';
  const run = useProtocolDashboardContext((data) => data.loadedRunSheets[runSheetID]?.runSheet);
  const query = useGetSimResultsByRunsheetIdQuery({ runSheetID }, { enabled: !!runSheetID, select: rowsOf });
  useFollowed(runSheetID, query.data);
  const runAgain = useRunAgain();
  // The columns are built once, so their click handler would hold the run of the first render for
  // good. It reads this ref instead, which the effect below renews after each render.
  const latest = useRef({ run, runAgain });
  useEffect(() => {
    latest.current = { run, runAgain };
  });
  const columns = useMemo((): ColDef[] => {
    const repeat = (row: Row) => {
      // Taken at the click, not when the columns are built, so a run sheet that was loaded later
      // is found.
      const { run, runAgain } = latest.current;
      void runAgain(row, run?.setupID, () => repeatedRequest(noConditions, run));
    };
    return [
      { ...column('simType', 130), flex: 2 },
      { ...column('updatedAt', 126), valueFormatter: ({ value }) => readableDayCommaTime(value) },
      column('version', 60),
      column('status', 88),
      column('requester.username', 80),
      { ...column('air', 190), valueGetter: ({ data }) => data && airText(data) },
      column('statusMessage', 120),
      { ...actionsColumn, valueGetter: ({ data }) => data && { onPlayButtonClick: () => repeat(data) } },
    ];
  }, []);
  if (!runSheetID) return <Empty text="Please select a run." />;
  // An empty list is truthy and goes on to the table, which has its own text for it. Rows once
  // read also stay in view when a later read fails.
  if (!query.data) return <DataState data={query.data} isError={query.isError} />;
  return (
    <Table
      rowData={query.data}
      columnDefs={columns}
      getRowId={({ data }) => data._id}
      preventResize
      hideMenuButton
      overlayNoRowsTemplate="No simulations of this run"
    />
  );
}
