/*
 * Assembles the edit page of one chassis by handing its queries, fields and mutation to editPage.
 * The same record can be read through a hook or through a plain async function.
 */
import { fetcher } from '../../api/fetcher.ts';
import { GetChassisInfoDocument, useGetChassisInfoQuery } from '../../api/generated/operations/GetChassisInfo.ts';
import { useUpdateChassisMutation } from '../../api/generated/operations/UpdateChassis.ts';
import { editPage } from '../../records/editPage.tsx';
import { ChassisFormFields } from './ChassisFormFields.tsx';

export const ChassisEditPage = editPage({
  title: 'Chassis Info',
  missing: 'Chassis not found.',
  useRecord: (id) => useGetChassisInfoQuery({ id }, { select: ({ chassis }) => chassis }),
  // fetcher only prepares the request and returns a function, hence the second pair of
  // parentheses.
  read: async (id) => (await fetcher(GetChassisInfoDocument, { id })()).chassis,
  fields: <ChassisFormFields />,
  useMutation: useUpdateChassisMutation,
  variables: (record, id) => ({ id, record }),
  done: 'Chassis updated',
  failed: 'Unable to update chassis',
  refresh: ['GetChassisInfo', 'GetBasicChassisList'],
});
