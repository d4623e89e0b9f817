/*
 * Shows tracks and their layouts as rows of one flat grid, with dialogs to add and delete. A row
 * with a `parentGroupID` is a layout, and that one field decides its editor, its delete dialog and
 * whether it is visible. Expanded ids go from the name cell into the page's state, and from there
 * into the grid's context and its external filter. The column filter is kept in local storage and
 * put back once the grid is ready.
 */
import type { ColDef, FilterChangedEvent, GridReadyEvent, IRowNode } from 'ag-grid-community';
import { isEqual } from 'es-toolkit';
import { useMemo, useState } from 'react';
import { useAddTrackMutation } from '../../api/generated/operations/AddTrack.ts';
import { useGetTracksPageInfoQuery } from '../../api/generated/operations/GetTracksPageInfo.ts';
import { useRemoveTrackMutation } from '../../api/generated/operations/RemoveTrack.ts';
import { getUserID } from '../../frame/base/loginChecks.ts';
import { trackLayoutPaths, tracksPaths } from '../../frame/base/paths.ts';
import { useLocalStorage } from '../../frame/base/storage.ts';
import { deleteConfirmation } from '../../records/deleteConfirmation.tsx';
import type { RowDialogProps } from '../../records/dialogs.ts';
import { formModal } from '../../records/formModal.tsx';
import { RecordPage } from '../../records/listPage.tsx';
import { type RecordList, RecordTable } from '../../records/RecordTable.tsx';
import { withoutEmpty } from '../../records/write.ts';
import { baseExpandCellRenderer } from '../../ui/grid/Expand.tsx';
import type { GridFilterModel } from '../../ui/grid/grid-filters.ts';
import { DeleteTrackLayoutModal } from './DeleteTrackLayoutModal.tsx';
import { TrackFormFields } from './TrackFormFields.tsx';
import { trackQueries } from './track-queries.ts';
import { type TrackListRow, trackRows } from './track-rows.ts';

const CreateTrackModal = formModal({
  title: 'Create Track',
  fields: <TrackFormFields />,
  initialValues: {
    name: '',
    acronym: '',
    timeZone: '',
    altitude: null as number | null,
    geoLocation: { type: 'Point', coordinates: [0, 0] },
  },
  useMutation: useAddTrackMutation,
  variables: (values) => ({ record: withoutEmpty(values) }),
  done: 'Track created',
  failed: 'Unable to create track',
  refresh: trackQueries,
});

const DeleteTrackConfirmation = deleteConfirmation<TrackListRow>({
  title: 'Delete Track Confirmation',
  button: 'Delete Track',
  // The note is left out when the count is 0 or missing. A count of 1 reads "1 track layout", 3
  // reads "3 track layouts".
  question: ({ name, layouts }) => (
    <>
      <p>Are you sure you wish to delete '{name}'?</p>
      {!!layouts && (
        <p className="mt-2">
          Please note this track has {layouts} track {layouts === 1 ? 'layout' : 'layouts'} that may be used in events
        </p>
      )}
    </>
  ),
  useMutation: useRemoveTrackMutation,
  done: 'Track deleted',
  failed: 'Unable to delete track',
  refresh: trackQueries,
});

/**
 * The columns are left out because their name cell needs the page's state setter; the page adds
 * them.
 */
const list: Omit<RecordList<TrackListRow>, 'columns'> = {
  addText: 'Add Track',
  emptyText: 'No track data',
  AddModal: CreateTrackModal,
  // Both kinds of row share `_id`, so only the parent's id tells which editor that id belongs to.
  editPath: ({ _id, parentGroupID }) =>
    parentGroupID ? trackLayoutPaths.getOverviewPath({ id: _id }) : tracksPaths.getIdPath({ id: _id }),
  // A layout's row carries its own name in `layoutName`, so it is handed on as the `name` that the
  // layout's dialog takes.
  DeleteConfirmation: ({ row, ...dialog }: RowDialogProps<TrackListRow>) =>
    row.parentGroupID ? (
      <DeleteTrackLayoutModal {...dialog} row={{ _id: row._id, name: row.layoutName }} />
    ) : (
      <DeleteTrackConfirmation {...dialog} row={row} />
    ),
};

/**
 * Only the name can be filtered, so a stored filter model concerns this one column.
 */
const columnsWith = (nameCell: ColDef<TrackListRow>['cellRenderer']): ColDef<TrackListRow>[] => [
  { field: 'name', filter: true, cellRenderer: nameCell, flex: 2 },
  { field: 'acronym', sortable: false, flex: 1 },
  { field: 'location', headerName: 'Location/Time Zone', sortable: false, flex: 1.5 },
  { field: 'layouts', type: 'rightAligned', sortable: false, flex: 1 },
  { field: 'layoutName', sortable: false, flex: 1.5 },
  { field: 'sectors', type: 'rightAligned', sortable: false, flex: 1 },
  { field: 'lapLength', type: 'rightAligned', sortable: false, flex: 1 },
];

/**
 * The grid asks `doesExternalFilterPass` only while this is true. It has to hold even with nothing
 * expanded, or every layout would show.
 */
const isFolding = () => true;

/** The tracks, each with its layouts folded below it. */
export function TrackListPage() {
  const rows = useGetTracksPageInfoQuery({ id: getUserID() ?? '' }, { select: trackRows });
  const [expandedIDs, setExpandedIDs] = useState<string[]>([]);
  // Built once, since fresh column definitions on each render would make the grid work through
  // them again. That is possible because a state setter stays the same.
  const [columns] = useState(() => columnsWith(baseExpandCellRenderer(setExpandedIDs)));
  // Keeps its identity until a track is folded or unfolded, so other renders hand the grid no new
  // context.
  const context = useMemo(() => ({ expandedIDs }), [expandedIDs]);
  const [filter, setFilter] = useLocalStorage<GridFilterModel>('admin.tracks.gridFilter', {});
  return (
    <RecordPage title="Track List">
      <RecordTable<TrackListRow>
        {...list}
        columns={columns}
        rows={rows}
        context={context}
        isExternalFilterPresent={isFolding}
        doesExternalFilterPass={({ data }: IRowNode<TrackListRow>) =>
          !data?.parentGroupID || expandedIDs.includes(data.parentGroupID)
        }
        onGridReady={({ api }: GridReadyEvent) => {
          // Restoring has to wait for the grid's api, which first arrives here.
          api.setFilterModel(filter);
          // What the grid doesn't know any more goes.
          if (!isEqual(api.getFilterModel(), filter)) setFilter(api.getFilterModel());
        }}
        onFilterChanged={({ api, source }: FilterChangedEvent) => {
          // Only a filter set in the column's own filter is stored. A change made through the api,
          // as when restoring, has another source and isn't written back.
          if (source === 'columnFilter') setFilter(api.getFilterModel());
        }}
      />
    </RecordPage>
  );
}
