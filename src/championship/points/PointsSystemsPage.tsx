/*
 * Puts together the page that lists the points systems, with its dialogs to add, edit and delete
 * one. The dialogs change data through mutations and name the same `pointsQueries` for refreshing,
 * so the list and a single opened system are both brought up to date after a change.
 */
import { fetcher } from '../../api/fetcher.ts';
import {
  GetPointsSystemByIdDocument,
  useGetPointsSystemByIdQuery,
} from '../../api/generated/operations/GetPointsSystemById.ts';
import { useGetPointsSystemsQuery } from '../../api/generated/operations/GetPointsSystems.ts';
import { useRemovePointsSystemMutation } from '../../api/generated/operations/RemovePointsSystem.ts';
import { useUpdatePointsSystemMutation } from '../../api/generated/operations/UpdatePointsSystem.ts';
import { deleteConfirmation } from '../../records/deleteConfirmation.tsx';
import { editModal } from '../../records/editModal.tsx';
import { listPage } from '../../records/listPage.tsx';
import { CreatePointsSystem } from './CreatePointsSystem.tsx';
import { PointsFormFields } from './PointsFormFields.tsx';
import { type PointsSystem, pointsQueries, pointsRecord, pointsSystemsOf } from './points-record.ts';

/**
 * The path of an edit: `useRecord` supplies the system to show, `toRecord` turns form values into
 * a record, and `variables` puts that beside the id for the mutation.
 */
const EditPointsSystemModal = editModal({
  title: ({ name }) => `Edit Points System: ${name}`,
  fields: <PointsFormFields />,
  // The row from the list stands in until the query for the single system has answered, and also
  // if that answer holds none.
  useRecord: (system: PointsSystem) => useGetPointsSystemByIdQuery({ id: system._id }).data?.pointsSystem ?? system,
  // Asks for the system through the fetcher instead of the query hook, as this runs outside of
  // rendering. The first call of `fetcher` prepares the request, the second sends it.
  read: async ({ _id }) => (await fetcher(GetPointsSystemByIdDocument, { id: _id })()).pointsSystem,
  toRecord: pointsRecord,
  useMutation: useUpdatePointsSystemMutation,
  variables: (record, { _id }) => ({ id: _id, record }),
  done: ({ name }) => `Points System ${name} updated`,
  failed: 'Unable to update points system',
  refresh: pointsQueries,
});

const DeletePointsSystemConfirmation = deleteConfirmation<PointsSystem>({
  button: 'Delete',
  question: ({ name }) => `Are you sure you want to delete the points system: ${name}?`,
  useMutation: useRemovePointsSystemMutation,
  done: ({ name }) => `Points system ${name} deleted`,
  failed: 'Unable to delete points system',
  refresh: pointsQueries,
});

export const PointsSystemsPage = listPage<PointsSystem>({
  title: 'Points system',
  // `select` drops the null items, so that the columns and dialogs get whole systems.
  useRows: () => useGetPointsSystemsQuery(undefined, { select: pointsSystemsOf }),
  columns: [
    { field: 'name', flex: 1 },
    { field: 'sessionType', flex: 1 },
  ],
  addText: 'Add Points System',
  emptyText: 'No points systems yet',
  AddModal: CreatePointsSystem,
  EditModal: EditPointsSystemModal,
  DeleteConfirmation: DeletePointsSystemConfirmation,
});
