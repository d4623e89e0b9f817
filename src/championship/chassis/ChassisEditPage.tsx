import { useGetChassisInfoQuery } from '../../api/generated/operations/GetChassisInfo.ts';
import { useUpdateChassisMutation } from '../../api/generated/operations/UpdateChassis.ts';
import { editPage } from '../pattern/editPage.tsx';
import { emptyAsNull } from '../pattern/write.ts';
import { ChassisFormFields } from './ChassisFormFields.tsx';

export const ChassisEditPage = editPage({
  title: 'Chassis Info',
  missing: 'Chassis not found.',
  useRecord: (id) => useGetChassisInfoQuery({ id }, { select: ({ chassis }) => chassis }),
  fields: <ChassisFormFields />,
  useMutation: useUpdateChassisMutation,
  variables: (values, id) => ({ id, record: emptyAsNull(values) }),
  done: 'Chassis updated',
  failed: 'Unable to update chassis',
  refresh: ['GetChassisInfo', 'GetBasicChassisList'],
});
