/*
 * Describes the page that edits a team's name and short name. The hook supplies the record on show
 * and `read` requests it by the same query; both hand on the bare team, without the answer around
 * it.
 */
import { fetcher } from '../../api/fetcher.ts';
import { GetTeamInfoDocument, useGetTeamInfoQuery } from '../../api/generated/operations/GetTeamInfo.ts';
import { useUpdateTeamMutation } from '../../api/generated/operations/UpdateTeam.ts';
import { editPage } from '../../records/editPage.tsx';
import { InputFormField } from '../../ui/stateful-form/InputFormField.tsx';

export const TeamEditPage = editPage({
  title: 'Edit team',
  missing: 'Team not found.',
  useRecord: (id) => useGetTeamInfoQuery({ id }, { select: ({ team }) => team }),
  read: async (id) => (await fetcher(GetTeamInfoDocument, { id })()).team,
  fields: (
    <>
      <InputFormField name="name" label="Name" required />
      <InputFormField name="shortName" label="Short Name" required />
    </>
  ),
  useMutation: useUpdateTeamMutation,
  // The id travels beside the record, which holds the edited values.
  variables: (record, id) => ({ id, record }),
  done: 'Team updated',
  failed: 'Unable to update team',
  refresh: ['GetTeamList', 'GetTeamInfo'],
});
