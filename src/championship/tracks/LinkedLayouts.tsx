/*
 * Shows the layouts that belong to one track, with buttons to add, open and delete them. Two
 * queries run in sequence: the track gives the layout IDs, and those fetch the names. Adding and
 * deleting go through dialogs that refresh the shared track queries. Editing leads to the layout's
 * own page instead of a dialog.
 */
import { useParams } from 'react-router';
import { useAddTrackLayoutMutation } from '../../api/generated/operations/AddTrackLayout.ts';
import { useGetTrackLayoutNamesWithIDsQuery } from '../../api/generated/operations/GetTrackLayoutNamesWithIDs.ts';
import { notNullish } from '../../domain/guards.ts';
import { trackLayoutPaths } from '../../frame/base/paths.ts';
import { formModal } from '../../records/formModal.tsx';
import { Section } from '../../records/Section.tsx';
import { useRowDialogs } from '../../records/useRowDialogs.tsx';
import { withoutEmpty } from '../../records/write.ts';
import { Button } from '../../ui/Button.tsx';
import { DataState } from '../../ui/DataState.tsx';
import { useOpening } from '../../ui/dialog/useOpening.ts';
import { GridStyledTable } from '../../ui/grid/GridStyledTable.tsx';
import { TableItemActionEdit, TableItemActionRemove } from '../../ui/grid/PlainTable.tsx';
import { Plus } from '../../ui/icons.ts';
import { DeleteTrackLayoutModal } from './DeleteTrackLayoutModal.tsx';
import { TrackLayoutFormFields } from './TrackLayoutFormFields.tsx';
import { trackQueries } from './track-queries.ts';
import { useTrack } from './useTrack.ts';

/**
 * Unlike the delete dialog, this one is not opened through useRowDialogs, because it needs the
 * track's ID, which is handed over as its row.
 */
const CreateLayoutModal = formModal({
  title: 'Create Layout',
  fields: <TrackLayoutFormFields />,
  initialValues: { name: '', lapLengthOfficial: 0, lapLengthCarData: 0, NSectorsTiming: 1 },
  useMutation: useAddTrackLayoutMutation,
  // The second argument is the row given to the dialog, here the ID of the track. It is added
  // after the form values, so it does not pass through withoutEmpty and no form value can replace
  // it.
  variables: (values, trackID: string) => ({ record: { ...withoutEmpty(values), trackID } }),
  done: 'Track layout created',
  failed: 'Unable to create track layout',
  refresh: trackQueries,
});

/** The layouts of the track that the path names. */
export function LinkedLayouts() {
  const { id = '' } = useParams();
  const track = useTrack(id);
  // Undefined until the track has been read, which holds back the query below.
  const layoutIDs = track.data?.layoutIDs;
  // The empty list only satisfies the type while the IDs are unknown; the query is disabled then,
  // so it is not sent.
  const { data: layouts, isError } = useGetTrackLayoutNamesWithIDsQuery(
    { id: layoutIDs ?? [] },
    {
      enabled: !!layoutIDs,
      select: ({ trackLayouts }) => (trackLayouts?.items ?? []).filter(notNullish),
      // A layout that is added or deleted changes the ID list and with it the query key. The last
      // list stays on screen until the new one arrives; otherwise the table would give way to the
      // loading state each time.
      placeholderData: (last) => last,
    },
  );
  // Kept apart from the row dialogs. The dialog is mounted only while it is open, so each opening
  // starts from the initial values.
  const { isOpen: isAdding, setOpen: setAdding } = useOpening();
  const { onDelete, dialogs } = useRowDialogs({ DeleteConfirmation: DeleteTrackLayoutModal });
  return (
    <Section title="Linked Track Layouts:" className="mt-2">
      <Button icon={Plus} className="w-fit" onClick={() => setAdding(true)}>
        Add Layout
      </Button>
      {layouts ? (
        <GridStyledTable
          headerItems={[{ label: 'Name' }, { label: 'Actions', columnWidth: 'w-20' }]}
          emptyText="No layouts yet"
          rowKeys={layouts.map(({ _id }) => _id)}
          rowItems={layouts.map((layout) => [
            { value: layout.name },
            {
              value: (
                <span className="flex">
                  <TableItemActionEdit route={trackLayoutPaths.getOverviewPath({ id: layout._id })} />
                  <TableItemActionRemove onClick={() => onDelete?.(layout)} />
                </span>
              ),
            },
          ])}
        />
      ) : (
        <DataState data={layouts} isError={isError || track.isError} />
      )}
      {isAdding && <CreateLayoutModal open setOpen={setAdding} row={id} />}
      {dialogs}
    </Section>
  );
}
