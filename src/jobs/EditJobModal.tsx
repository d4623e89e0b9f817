import { useMemo, useRef } from 'react';
import type { EnumJobTarget } from '../api/generated/enumerations/EnumJobTarget.ts';
import { useGetJobForJobEditModalQuery } from '../api/generated/operations/GetJobForJobEditModal.ts';
import { useUpdateJobMutation } from '../api/generated/operations/UpdateJob.ts';
import type { GetJobForJobEditModalQuery, UpdateByIdJobInput } from '../api/generated/types.ts';
import { useWrite } from '../api/useWrite.ts';
import { changesOf, emptyAsNull } from '../records/write.ts';
import { DataState } from '../ui/DataState.tsx';
import { ModalForm } from '../ui/older-form/ModalForm.tsx';
import { JobFormFields } from './JobFormFields.tsx';
import { type JobForAction, shownFor } from './job-list.ts';
import { convertJobPriorityEnum } from './job-priorities.ts';

type StoredJob = GetJobForJobEditModalQuery['job'];

const valuesOf = (job: StoredJob | undefined) => ({
  index: job?.index ?? ('' as const),
  description: job?.description ?? '',
  priority: job?.priority,
  assigneeIDs: job?.assigneeIDs ?? [],
});
type JobForm = Omit<ReturnType<typeof valuesOf>, 'index'> & { index: number | null | '' };

interface EditJobModalProps {
  open: boolean;
  setJobForAction: (job: JobForAction | undefined) => void;
  jobID: string;
  target: EnumJobTarget;
}

/** Sends only what was changed here: others may change the rest meanwhile. */
export function EditJobModal({ open, setJobForAction, jobID, target }: EditJobModalProps) {
  const { data, isError } = useGetJobForJobEditModalQuery({ id: jobID }, { enabled: open });
  // Deleted meanwhile, it can't be stored any more, but what was typed stays in sight.
  const known = useRef(data?.job);
  if (data?.job) known.current = data.job;
  const job = known.current;
  const stored: JobForm = useMemo(() => valuesOf(job), [job]);
  const shown = useMemo(() => ({ ...stored, priority: convertJobPriorityEnum(stored.priority) }), [stored]);
  const hasPriority = target === 'JOB';
  const close = () => setJobForAction(undefined);

  const update = useWrite({
    useMutation: useUpdateJobMutation,
    failed: 'Unable to save the job',
    refresh: [['GetJobForJobEditModal', { id: jobID }], ...shownFor(target)],
  });
  async function save({ priority, ...values }: typeof shown) {
    // A name from before is stored as it is written today.
    const changes = changesOf(stored, hasPriority ? { ...values, priority } : values);
    const record = emptyAsNull(changes) as UpdateByIdJobInput;
    if (Object.keys(record).length) await update({ id: jobID, record, target });
    close();
  }
  return (
    <ModalForm title="Edit Job" open={open} setOpen={close} initialValues={shown} onSubmit={save} disableSave={!job}>
      {job ? (
        <JobFormFields indexLabel="Job Number" hasPriority={hasPriority} />
      ) : (
        <DataState data={job} isError={isError} loading="Loading..." missing="This job does not exist any more." />
      )}
    </ModalForm>
  );
}
