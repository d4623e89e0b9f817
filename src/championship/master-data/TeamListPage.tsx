/*
 * Describes the list of teams, with a dialog that adds one, a question before one is deleted, and
 * a link to the edit page. The rows come from `useAllTeams`, which reads the query `GetTeamList`;
 * both writes name that query, so the list follows them.
 */
import { useAddTeamMutation } from '../../api/generated/operations/AddTeam.ts';
import { useRemoveTeamMutation } from '../../api/generated/operations/RemoveTeam.ts';
import { teamsPaths } from '../../frame/base/paths.ts';
import { deleteConfirmation } from '../../records/deleteConfirmation.tsx';
import { formModal } from '../../records/formModal.tsx';
import { listPage } from '../../records/listPage.tsx';
import { InputFormField } from '../../ui/stateful-form/InputFormField.tsx';
import { type Team, useAllTeams } from './useAllTeams.ts';

const AddTeamModal = formModal({
  title: 'Add Team',
  initialValues: { name: '' },
  fields: <InputFormField name="name" label="Name" required />,
  useMutation: useAddTeamMutation,
  // Only the name is sent. A team added here has its short name entered on the edit page, which
  // requires it.
  variables: ({ name }) => ({ record: { name } }),
  done: 'Team created',
  failed: 'Unable to create team',
  refresh: ['GetTeamList'],
});

const DeleteTeamConfirmation = deleteConfirmation<Team>({
  title: 'Delete Team Confirmation',
  button: 'Delete Team',
  useMutation: useRemoveTeamMutation,
  done: 'Team deleted',
  failed: 'Unable to delete team',
  refresh: ['GetTeamList'],
});

export const TeamListPage = listPage<Team>({
  title: 'Teams',
  useRows: useAllTeams,
  columns: [
    { field: 'name', flex: 1 },
    { field: 'shortName', flex: 1 },
  ],
  addText: 'Add new Team',
  emptyText: 'No teams yet',
  AddModal: AddTeamModal,
  // With a path given in place of an `EditModal`, editing leaves the list for the team's page.
  editPath: ({ _id }) => teamsPaths.getIdPath({ id: _id }),
  DeleteConfirmation: DeleteTeamConfirmation,
});
