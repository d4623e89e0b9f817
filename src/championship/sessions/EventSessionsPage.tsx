/*
 * Lists the sessions of one event, whose ID comes from the route, in a table ordered by start. The
 * sessions are stripped of nulls and sorted into one array, which serves both as the table's rows
 * and as the choices of the Previous and Next cells. Columns are built from that array, the
 * track's zone and the UTC checkbox, while adding, editing and deleting are handed to the record
 * table through a constant description.
 */
import type { ColDef } from 'ag-grid-community';
import { useMemo, useState } from 'react';
import { useParams } from 'react-router';
import { useGetEventSessionsForSessionsListQuery } from '../../api/generated/operations/GetEventSessionsForSessionsList.ts';
import { notNullish } from '../../domain/guards.ts';
import { returnPath } from '../../frame/base/paths.ts';
import { RecordPage } from '../../records/listPage.tsx';
import { type RecordList, RecordTable } from '../../records/RecordTable.tsx';
import { timeColumns } from '../../records/timeColumns.ts';
import { StyledCheckBox } from '../../ui/StyledCheckBox.tsx';
import { BreadCrumbs } from '../BreadCrumbs.tsx';
import { instantText } from '../instantText.ts';
import { AddSessionModal } from './AddSessionModal.tsx';
import { DeleteSessionConfirmation } from './DeleteSessionConfirmation.tsx';
import { LinkCell, MergeCell, type SessionRow } from './session-links.tsx';

const editPath = returnPath('/admin/event-manager/sessions/edit/:id');

/**
 * Kept outside the component, as nothing in it depends on the event. The columns do, so they are
 * left out of the type and added at render.
 */
const list: Omit<RecordList<SessionRow>, 'columns'> = {
  copiesID: true,
  addText: 'Add Session',
  emptyText: 'No Sessions found - please add a session',
  emptyHint: '',
  AddModal: AddSessionModal,
  editPath: ({ _id }) => editPath({ id: _id }),
  DeleteConfirmation: DeleteSessionConfirmation,
};

/** Without a zone on this machine's clock. */
const timesIn = (clock: string, zone?: string) =>
  timeColumns<SessionRow>('tSession', clock, (time) => instantText(time, zone));

/**
 * The link columns carry the whole session list as a cell parameter, so the columns must be
 * rebuilt when the sessions change, or the dropdowns would go on offering the old ones.
 */
const columnsOf = (sessions: SessionRow[], trackZone: string, showsUtc: boolean): ColDef<SessionRow>[] => [
  { field: 'name', headerName: 'Official Name (should match timing)', minWidth: 140, flex: 2 },
  { field: 'shortName', headerName: 'Display Name', minWidth: 108, flex: 1 },
  ...(showsUtc ? timesIn('UTC', 'UTC') : []),
  ...timesIn('Laptop'),
  ...timesIn('Track', trackZone),
  ...(['prevSessionID', 'nextSessionID'] as const).map(
    (field): ColDef<SessionRow> => ({
      field,
      headerName: field === 'prevSessionID' ? 'Previous' : 'Next',
      cellRenderer: LinkCell,
      cellRendererParams: { sessions, field },
      minWidth: 130,
      flex: 1,
      sortable: false,
    }),
  ),
  {
    field: 'isLinkedSession',
    headerName: 'Merge Timing Sessions',
    cellRenderer: MergeCell,
    width: 170,
    sortable: false,
  },
];

export function EventSessionsPage() {
  const { id = '' } = useParams();
  // An empty ID keeps the query from being sent.
  const { data, isLoading, error } = useGetEventSessionsForSessionsListQuery({ id }, { enabled: !!id });
  const [showsUtc, setShowsUtc] = useState(false);
  const event = data?.event;
  // Starts are compared as text, which gives the order in time as long as they share one ISO
  // format; a missing start counts as '' and comes first. The memo keeps the same array while the
  // event is the same, or the columns below would be rebuilt at each render.
  const sessions = useMemo(
    () =>
      (event?.sessions ?? [])
        .filter(notNullish)
        .toSorted((a, b) => (a.tSessionStart ?? '').localeCompare(b.tSessionStart ?? '')),
    [event],
  );
  // With || an empty zone name falls back to UTC too, not just a missing one.
  const trackZone = event?.track?.timeZone || 'UTC';
  const columns = useMemo(() => columnsOf(sessions, trackZone, showsUtc), [sessions, trackZone, showsUtc]);
  // Stands after the hooks, since React needs the same hooks in the same order at each render.
  if (!id) return 'Event ID is undefined';
  // The rows stay undefined until there is an event, so that no answer can be told from an event
  // without sessions.
  return (
    <RecordPage
      title="Sessions"
      header={<BreadCrumbs raceSeries={event?.season?.raceSeries} season={event?.season} event={event} />}
    >
      <RecordTable
        {...list}
        columns={columns}
        rows={{ data: event ? sessions : undefined, isLoading, error }}
        element={
          <StyledCheckBox
            label="Show UTC session time"
            checked={showsUtc}
            onChange={({ target }) => setShowsUtc(target.checked)}
          />
        }
      />
    </RecordPage>
  );
}
