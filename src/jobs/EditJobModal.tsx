/*
 * Lets a user edit one stored job in a modal form. The query runs only while the modal is open,
 * and its job, turned into form values by `valuesOf`, fills the form. Saving goes through
 * `useMergedWrite`, which gets a way to read the job afresh, the mutation, and the queries to
 * refresh. The last job received is kept in a ref, so the fields outlive its deletion.
 */
import { useMemo, useRef } from 'react';
import { fetcher } from '../api/fetcher.ts';
import type { EnumJobTarget } from '../api/generated/enumerations/EnumJobTarget.ts';
import {
  GetJobForJobEditModalDocument,
  useGetJobForJobEditModalQuery,
} from '../api/generated/operations/GetJobForJobEditModal.ts';
import { useUpdateJobMutation } from '../api/generated/operations/UpdateJob.ts';
import type { GetJobForJobEditModalQuery, UpdateJobMutationVariables } from '../api/generated/types.ts';
import { useMergedWrite } from '../records/useMergedWrite.ts';
import { DataState } from '../ui/DataState.tsx';
import { ModalForm } from '../ui/stateful-form/ModalForm.tsx';
import { JobFormFields } from './JobFormFields.tsx';
import { shownFor } from './job-list.ts';
import { convertJobPriorityEnum } from './job-priorities.ts';

type StoredJob = GetJobForJobEditModalQuery['job'];

/**
 * Fills every gap: no index or description gives '', no assignees gives []. Form values and the
 * fresh read both pass through here, so the two have the same shape.
 */
const valuesOf = (job: StoredJob | undefined) => ({
  index: job?.index ?? ('' as const),
  description: job?.description ?? '',
  priority: convertJobPriorityEnum(job?.priority),
  assigneeIDs: job?.assigneeIDs ?? [],
});
/**
 * The inferred index is only a number or '', while the form may also hold null.
 */
type JobForm = Omit<ReturnType<typeof valuesOf>, 'index'> & { index: number | null | '' };

interface EditJobModalProps {
  open: boolean;
  setOpen: (open: boolean) => void;
  jobID: string;
  target: EnumJobTarget;
}

export function EditJobModal({ open, setOpen, jobID, target }: EditJobModalProps) {
  const { data, isError } = useGetJobForJobEditModalQuery({ id: jobID }, { enabled: open });
  // Deleted meanwhile, it can't be stored any more, but what was typed stays in sight.
  const known = useRef(data?.job);
  // Only a job that exists replaces the kept one, so an answer without a job leaves the form
  // filled.
  if (data?.job) known.current = data.job;
  const job = known.current;
  const shown: JobForm = useMemo(() => valuesOf(job), [job]);

  const { save, question } = useMergedWrite<JobForm, UpdateJobMutationVariables>({
    // Asks the server directly instead of using `data`, which may be older; a deleted job comes
    // back as an empty value, not as blank form values.
    read: async () => {
      const { job } = await fetcher(GetJobForJobEditModalDocument, { id: jobID })();
      return job && valuesOf(job);
    },
    useMutation: useUpdateJobMutation,
    variables: (record) => ({ id: jobID, record, target }),
    failed: 'Unable to save the job',
    refresh: [['GetJobForJobEditModal', { id: jobID }], ...shownFor(target)],
  });
  return (
    <>
      <ModalForm
        title="Edit Job"
        open={open}
        setOpen={setOpen}
        initialValues={shown}
        onSubmit={(values, _form, opened) => save(opened, values)}
        onSaved={() => setOpen(false)}
        disableSave={!job}
      >
        {job ? (
          <JobFormFields indexLabel="Job Number" hasPriority={target === 'JOB'} />
        ) : (
          <DataState data={job} isError={isError} loading="Loading..." missing="This job does not exist any more." />
        )}
      </ModalForm>
      {question}
    </>
  );
}
