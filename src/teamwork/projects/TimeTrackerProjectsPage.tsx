/*
 * Puts together the page that lists the projects, with dialogs to add and delete them and a path
 * to edit each. The dialogs and the list are built once, outside any component, so they keep their
 * identity and state when the page renders again. Adding and deleting both refresh the list query
 * that `useProjects` reads, and so the rows follow.
 */
import { useAddProjectMutation } from '../../api/generated/operations/AddProject.ts';
import { useRemoveProjectMutation } from '../../api/generated/operations/RemoveProject.ts';
import { timetrackerProjectsPaths } from '../../frame/base/paths.ts';
import { deleteConfirmation } from '../../records/deleteConfirmation.tsx';
import { formModal } from '../../records/formModal.tsx';
import { listPage } from '../../records/listPage.tsx';
import { BackButton } from '../../ui/BackButton.tsx';
import { projectRoles, TimeTrackerAdminsOnly } from '../hours/TimeTrackerAdminsOnly.tsx';
import { type Project, useProjects } from '../hours/useProjects.ts';
import { ProjectFields } from './ProjectFields.tsx';

/**
 * The initial values carry the same names as the inputs in `ProjectFields`; a new field belongs in
 * both places.
 */
const AddProjectDialog = formModal({
  title: 'Add Project',
  initialValues: { name: '', description: '' },
  fields: <ProjectFields />,
  useMutation: useAddProjectMutation,
  variables: (record) => ({ record }),
  done: 'Project created',
  failed: 'Unable to create the project',
  refresh: ['GetProjectsList'],
});

const DeleteProjectDialog = deleteConfirmation<Project>({
  title: 'Delete Project Confirmation',
  button: 'Delete Project',
  // The name may be missing, and then the quotes stay empty instead of the dialog failing.
  question: ({ name }) => (
    <>
      Are you sure you want to delete the project
      <div className="mt-2 text-lg font-medium text-strong">'{name?.toUpperCase()}'</div>
    </>
  ),
  useMutation: useRemoveProjectMutation,
  done: 'Project deleted',
  failed: 'Unable to delete the project',
  refresh: ['GetProjectsList'],
});

const ProjectList = listPage<Project>({
  title: 'Projects',
  header: <BackButton />,
  useRows: useProjects,
  columns: [
    { field: 'name', flex: 1 },
    { field: 'description', flex: 2 },
  ],
  addText: 'Add new Project',
  emptyText: 'No projects yet',
  AddModal: AddProjectDialog,
  // Editing has a page of its own, unlike adding and deleting, which happen in dialogs over the
  // list.
  editPath: ({ _id }) => timetrackerProjectsPaths.getIdPath({ id: _id }),
  DeleteConfirmation: DeleteProjectDialog,
});

export const TimeTrackerProjectsPage = () => (
  <TimeTrackerAdminsOnly orRoles={projectRoles}>
    <ProjectList />
  </TimeTrackerAdminsOnly>
);
