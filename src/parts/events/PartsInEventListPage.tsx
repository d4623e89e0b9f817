/*
 * Shows the parts used at one event in a grid, and on request the runs of one of them in a dialog.
 * The event and contestant chosen above the grid are page state and become the variables of the
 * query, whose items are the rows. A row's button stores only the id of its part. The record for
 * the dialog is looked up by that id among the current rows on each render, so it follows newly
 * loaded data and goes away when the part is no longer listed.
 */
import type { ColDef } from 'ag-grid-community';
import { useMemo, useState } from 'react';
import { useGetPartsInEventForPartsEventTableQuery } from '../../api/generated/operations/GetPartsInEventForPartsEventTable.ts';
import type { GetPartsInEventForPartsEventTableQuery } from '../../api/generated/types.ts';
import { present } from '../../domain/guards.ts';
import { RecordPage } from '../../records/listPage.tsx';
import { PageHeading } from '../../records/PageHeading.tsx';
import { Button } from '../../ui/Button.tsx';
import { Table } from '../../ui/grid/Table.tsx';
import { LoadingIndicator } from '../../ui/LoadingIndicator.tsx';
import { type EventAndContestant, EventAndContestantSelect } from './EventAndContestantSelect.tsx';
import { RunsOfPartDialog } from './RunsOfPartDialog.tsx';
import { distanceText, durationText, totalRunTime, type UsedPart } from './used-parts.ts';

type Column = ColDef<UsedPart>;

// Shown in other units than a filter would compare.
const figure = { width: 130, type: 'figures', filter: false } as const;
/**
 * These need nothing from the component, so they are built once; the page adds the column with the
 * button, which needs its state.
 */
const texts: Column[] = [
  { headerName: 'Reference', valueGetter: ({ data }) => data?.part?.reference, flex: 2, minWidth: 140 },
  { headerName: 'Part Number', valueGetter: ({ data }) => data?.part?.partNumber || '-', flex: 1, minWidth: 110 },
  {
    headerName: 'Specification Name',
    flex: 1,
    minWidth: 140,
    // An empty name is replaced too, which ?? would let through.
    valueGetter: ({ data }) => data?.part?.specification?.name || 'n/a',
  },
  {
    ...figure,
    headerName: 'Run distance',
    field: 'runDistance',
    // Only the display is formatted: the value of the cell stays a number, so sorting isn't done
    // on the text.
    valueFormatter: ({ value }) => distanceText(value),
  },
  {
    ...figure,
    headerName: 'Run time',
    // The grid may ask for a value when a row has no data, and totalRunTime can't destructure
    // undefined.
    valueGetter: ({ data }) => data && totalRunTime(data),
    valueFormatter: ({ value }) => durationText(value),
  },
  {
    ...figure,
    headerName: 'Service mileage',
    field: 'serviceMileage',
    valueFormatter: ({ value }) => distanceText(value),
  },
  { headerName: 'Notes', valueGetter: ({ data }) => data?.part?.notes, flex: 2, minWidth: 120 },
];

/**
 * One shared array, as a new one on each render would look like changed rows to the grid while
 * there is no data.
 */
const none: UsedPart[] = [];
const usedParts = ({ partsInEvent }: GetPartsInEventForPartsEventTableQuery) => present(partsInEvent?.items);

/** What was on the cars at an event, and how far it has run there. */
export function PartsInEventListPage() {
  const [chosen, setChosen] = useState<EventAndContestant>({ eventID: null, contestantID: null });
  const { eventID, contestantID } = chosen;
  const [partID, setPartID] = useState<string>();
  // Without an event the query is disabled, so the fallback id only satisfies the type of the
  // variables. The contestant may stay null.
  const { data, isLoading, isError } = useGetPartsInEventForPartsEventTableQuery(
    { eventID: eventID ?? '', contestantID },
    { enabled: !!eventID, select: usedParts },
  );
  // The empty dependencies suffice because React keeps setPartID the same for the life of the
  // component. The grid thus gets the same column definitions on each render.
  const columns = useMemo<Column[]>(
    () => [
      ...texts,
      {
        headerName: 'Runs',
        width: 80,
        sortable: false,
        filter: false,
        cellRenderer: ({ data: row }: { data?: UsedPart }) => {
          // A row can come without its part; it then shows a dash, as there is no id to open a
          // dialog with.
          const id = row?.part?._id;
          return id ? (
            <Button condensed onClick={() => setPartID(id)}>
              Show
            </Button>
          ) : (
            '-'
          );
        },
      },
    ],
    [],
  );
  // Undefined as long as no row has this part, for instance while the rows of another event are
  // loading, and then no dialog is drawn.
  const shown = partID && data?.find(({ part }) => part?._id === partID);
  return (
    <RecordPage title="Parts In Events">
      <Table<UsedPart>
        preventResize
        element={
          <>
            <PageHeading />
            <EventAndContestantSelect {...chosen} onChoose={setChosen} />
            {eventID && isLoading && <LoadingIndicator inline />}
          </>
        }
        columnDefs={columns}
        rowData={data ?? none}
        overlayNoRowsTemplate={
          isError ? 'Unable to connect to the database.' : eventID ? 'No car has run yet' : 'Select an event'
        }
      />
      {shown && <RunsOfPartDialog used={shown} onClose={() => setPartID(undefined)} />}
    </RecordPage>
  );
}
