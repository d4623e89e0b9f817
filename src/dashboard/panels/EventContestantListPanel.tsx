/*
 * Shows a table of the contestants in the event of the dashboard's primary selection. The event ID
 * drives the query, and eventContestants turns its answer into rows for the fixed columns.
 */
import type { ColDef } from 'ag-grid-community';
import { useMemo } from 'react';
import { useProtocolDashboardContext } from '../../analysis/data/contexts.tsx';
import { useGetEventContestantsForDashboardQuery } from '../../api/generated/operations/GetEventContestantsForDashboard.ts';
import { DataState } from '../../ui/DataState.tsx';
import { Table } from '../../ui/grid/Table.tsx';
import { eventContestants } from './event-contestants.ts';

const columns: ColDef[] = [
  { field: 'startNumber', headerName: 'Start Number' },
  { field: 'chassisNumber', headerName: 'Chassis Number' },
  { field: 'class', headerName: 'Class' },
  { field: 'drivers', headerName: 'Drivers', flex: 1 },
];

export function EventContestantListPanel() {
  const eventID = useProtocolDashboardContext((data) => data.primarySelection.eventID);
  // Without an event the query stays off, so the fallback ID is never asked for.
  const { data, isError } = useGetEventContestantsForDashboardQuery({ id: eventID ?? '' }, { enabled: !!eventID });
  // Keeps the same array between renders, so that the table gets new rows only with new data.
  const rows = useMemo(() => (data ? eventContestants(data) : []), [data]);
  // With no event there is nothing to wait for, and the table is drawn empty.
  if (eventID && !data) return <DataState data={undefined} isError={isError} />;
  return (
    <div className="h-full p-2">
      <Table tableTitle="Contestants in this event:" hideMenuButton columnDefs={columns} rowData={rows} />
    </div>
  );
}
