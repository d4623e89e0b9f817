/*
 * Puts together the page that edits one project, from the shared edit page and the shared fields,
 * behind the check for time tracker roles. A save refreshes both the list and the single project,
 * as each is a query of its own.
 */
import { fetcher } from '../../api/fetcher.ts';
import { GetProjectDocument, useGetProjectQuery } from '../../api/generated/operations/GetProject.ts';
import { useUpdateProjectMutation } from '../../api/generated/operations/UpdateProject.ts';
import { editPage } from '../../records/editPage.tsx';
import { projectRoles, TimeTrackerAdminsOnly } from '../hours/TimeTrackerAdminsOnly.tsx';
import { ProjectFields } from './ProjectFields.tsx';

const ProjectEditor = editPage({
  title: 'Edit Project',
  missing: 'Project not found.',
  // Without an id there is nothing to ask for, so the query stays off.
  useRecord: (id) => useGetProjectQuery({ id }, { enabled: !!id, select: ({ project }) => project }),
  read: async (id) => (await fetcher(GetProjectDocument, { id })()).project,
  fields: <ProjectFields />,
  useMutation: useUpdateProjectMutation,
  // The id goes beside the record, since the form has no field for it.
  variables: (record, id) => ({ id, record }),
  done: 'Project updated',
  failed: 'Unable to update the project',
  refresh: ['GetProjectsList', 'GetProject'],
});

export const TimeTrackerProjectEditPage = () => (
  <TimeTrackerAdminsOnly orRoles={projectRoles}>
    <ProjectEditor />
  </TimeTrackerAdminsOnly>
);
