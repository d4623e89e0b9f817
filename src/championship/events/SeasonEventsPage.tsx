/*
 * Lists a season's events in a table with links to each event, and with actions to add, edit,
 * export and delete. The parts of the table that do not change are constants outside the
 * component; only the columns depend on state, through the UTC checkbox. A second query on the
 * signed-in user decides whether to warn that some events may be hidden. Adding a full event uses
 * a dialog of its own beside the table's usual one.
 */
import type { ColDef } from 'ag-grid-community';
import { useMemo, useState } from 'react';
import { useParams } from 'react-router';
import { useGetPersonInfoQuery } from '../../api/generated/operations/GetPersonInfo.ts';
import { getUserID } from '../../frame/base/loginChecks.ts';
import { eventEditPaths, eventsPaths } from '../../frame/base/paths.ts';
import { RecordPage } from '../../records/listPage.tsx';
import { linkColumn, type RecordList, RecordTable } from '../../records/RecordTable.tsx';
import { timeColumns } from '../../records/timeColumns.ts';
import { useRowDialogs } from '../../records/useRowDialogs.tsx';
import { StyledCheckBox } from '../../ui/StyledCheckBox.tsx';
import { WarningMessage } from '../../ui/WarningMessage.tsx';
import { BreadCrumbs } from '../BreadCrumbs.tsx';
import { instantText } from '../instantText.ts';
import { AddEventModal } from './AddEventModal.tsx';
import { AddFullEventModal } from './AddFullEventModal.tsx';
import { DeleteEventConfirmation } from './DeleteEventConfirmation.tsx';
import { exportEventFile } from './exportEventFile.ts';
import { type EventRow, useSeasonEvents } from './useSeasonEvents.ts';

/**
 * Shared by the linked columns, so their cells lead to the same event page.
 */
const pathOf = ({ _id }: EventRow) => eventsPaths.getIdPath({ id: _id });

/**
 * Columns are left out of the type because they depend on the UTC switch and are added at render.
 */
const list: Omit<RecordList<EventRow>, 'columns'> = {
  tableTitle: 'Click on an entry in the table to edit sessions',
  copiesID: true,
  addText: 'Add Event',
  emptyText: 'No events yet',
  AddModal: AddEventModal,
  actions: (event) => ({ onExport: () => exportEventFile(event) }),
  editPath: ({ _id }) => eventEditPaths.getIdPath({ id: _id }),
  DeleteConfirmation: DeleteEventConfirmation,
};

/**
 * Start and end times appear for the laptop's zone and the track's zone, and for UTC on request. A
 * track with no zone, or an empty one, is shown in UTC. Only the laptop times are links; the UTC
 * and track times are plain cells.
 */
const columnsOf = (showsUtc: boolean): ColDef<EventRow>[] => [
  linkColumn(pathOf, { field: 'name', minWidth: 150, flex: 2 }),
  linkColumn(pathOf, { headerName: 'Sessions', valueGetter: ({ data }) => data?.sessionIDs?.length ?? 0, width: 86 }),
  linkColumn(pathOf, { headerName: 'Event Number', field: 'NEventSeason', width: 118 }),
  ...(showsUtc ? timeColumns<EventRow>('tEvent', 'UTC', (time) => instantText(time, 'UTC')) : []),
  ...timeColumns<EventRow>('tEvent', 'Laptop', (time) => instantText(time)).map((column) => linkColumn(pathOf, column)),
  ...timeColumns<EventRow>('tEvent', 'Track', (time, { track }) => instantText(time, track?.timeZone || 'UTC')),
];

export function SeasonEventsPage() {
  const { seasonId: id = '' } = useParams();
  const { data, isLoading, error } = useSeasonEvents(id);
  const userID = getUserID() ?? '';
  // Without a user ID the query is disabled and the result stays undefined, so no warning appears.
  // The same holds for a person whose list of visible events is missing or empty: only a list with
  // at least one entry counts as a limit.
  const { data: isLimited } = useGetPersonInfoQuery(
    { id: userID },
    { enabled: !!userID, select: ({ person }) => !!person?.visibleEventIDs?.length },
  );
  const [showsUtc, setShowsUtc] = useState(false);
  // Separate from the `AddModal` in the list above. Its dialogs must be rendered below for the
  // extra button to have something to open.
  const { onAdd, dialogs } = useRowDialogs({ AddModal: AddFullEventModal });
  // The column definitions are rebuilt only when the switch changes, so other renders give the
  // grid the same array.
  const columns = useMemo(() => columnsOf(showsUtc), [showsUtc]);
  // Stands after the hooks, since React needs them called in the same order on each render, with
  // or without an ID.
  if (!id) return null;
  return (
    <RecordPage title="Events" header={<BreadCrumbs raceSeries={data?.season?.raceSeries} season={data?.season} />}>
      <div className="flex h-full flex-col gap-2">
        {isLimited && (
          <WarningMessage
            isFixed
            level="neutral"
            condensed
            text="Not all events might be visible since your user has limited events set."
            classNames="mx-0"
          />
        )}
        <div className="min-h-0 flex-1">
          <RecordTable
            {...list}
            columns={columns}
            rows={{ data: data?.events, isLoading, error }}
            element={
              <StyledCheckBox
                label="Show UTC event time"
                checked={showsUtc}
                onChange={({ target }) => setShowsUtc(target.checked)}
              />
            }
            addButtons={[{ title: 'Add Full Event', actions: [{ title: 'Add Full Event', onClick: () => onAdd?.() }] }]}
          />
        </div>
      </div>
      {dialogs}
    </RecordPage>
  );
}
