/*
 * Shows the chassis as a list from which they can be added, opened for editing and deleted. Adding
 * and deleting both name the list's query under refresh, because they change what it shows.
 */
import type { EnumChassisSetupSheetStyle } from '../../api/generated/enumerations/EnumChassisSetupSheetStyle.ts';
import { useAddChassisMutation } from '../../api/generated/operations/AddChassis.ts';
import { useGetBasicChassisListQuery } from '../../api/generated/operations/GetBasicChassisList.ts';
import { useRemoveChassisMutation } from '../../api/generated/operations/RemoveChassis.ts';
import type { GetBasicChassisListQuery } from '../../api/generated/types.ts';
import { notNullish } from '../../domain/guards.ts';
import { chassisPaths } from '../../frame/base/paths.ts';
import { deleteConfirmation } from '../../records/deleteConfirmation.tsx';
import { formModal } from '../../records/formModal.tsx';
import { listPage } from '../../records/listPage.tsx';
import { withoutEmpty } from '../../records/write.ts';
import { ChassisFormFields } from './ChassisFormFields.tsx';

/**
 * A missing list becomes an empty array and nullish entries are filtered out, so Chassis below is
 * the type of an entry that is really there. As a module constant the function keeps its identity
 * between renders, which spares React Query from selecting again.
 */
const itemsOf = ({ chassisAll }: GetBasicChassisListQuery) => (chassisAll?.items ?? []).filter(notNullish);
type Chassis = ReturnType<typeof itemsOf>[number];

/**
 * The annotation allows a style that the initial values leave out; inferred from the literal
 * alone, the type would not know that field.
 */
const newChassis: { reference: string; type: string; setupSheetStyle?: EnumChassisSetupSheetStyle } = {
  reference: '',
  type: '',
};

const AddChassisModal = formModal({
  title: 'Add Chassis',
  initialValues: newChassis,
  fields: <ChassisFormFields />,
  useMutation: useAddChassisMutation,
  variables: (values) => ({ record: withoutEmpty(values) }),
  done: 'Chassis created',
  failed: 'Unable to create chassis',
  refresh: ['GetBasicChassisList'],
});

const DeleteChassisConfirmation = deleteConfirmation<Chassis>({
  title: 'Delete Chassis Confirmation',
  button: 'Delete Chassis',
  // A chassis with a null reference is asked about as '' instead of 'null'.
  question: ({ reference }) => `Are you sure you wish to delete '${reference ?? ''}'?`,
  useMutation: useRemoveChassisMutation,
  done: 'Chassis deleted',
  failed: 'Unable to delete chassis',
  refresh: ['GetBasicChassisList'],
});

export const ChassisListPage = listPage<Chassis>({
  title: 'Chassis',
  useRows: () => useGetBasicChassisListQuery(undefined, { select: itemsOf }),
  columns: [
    { field: 'reference', flex: 1 },
    { field: 'type', flex: 1 },
  ],
  addText: 'Add new Chassis',
  emptyText: 'No chassis yet',
  AddModal: AddChassisModal,
  editPath: ({ _id }) => chassisPaths.getIdPath({ id: _id }),
  DeleteConfirmation: DeleteChassisConfirmation,
});
