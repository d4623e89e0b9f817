/*
 * Shows the form for a new job, issue job or sub-task and stores what was entered. The target
 * decides the wording, which lists are refreshed and how the parent is attached. On submit, save
 * reshapes the values, waits for the write and only then closes the dialog.
 */
import { useState } from 'react';
import type { EnumJobTarget } from '../api/generated/enumerations/EnumJobTarget.ts';
import type { CreateOneJobInput } from '../api/generated/types.ts';
import { inSteps, useWrite } from '../api/useWrite.ts';
import { withoutEmpty } from '../records/write.ts';
import { ModalForm } from '../ui/stateful-form/ModalForm.tsx';
import { jobAdder } from './add-job.ts';
import { JobFormFields } from './JobFormFields.tsx';
import { shownFor } from './job-list.ts';

const names: Record<EnumJobTarget, string> = { JOB: 'Job', ISSUE: 'Issue Job', JOB_SUBTASK: 'Sub-task' };

/** An emptied number field holds an empty text. */
type JobForm = Omit<CreateOneJobInput, 'index'> & { index?: number | null | '' };

/**
 * Shared by each opening as the initial values: medium priority and nobody assigned.
 */
const newJob: JobForm = { index: '', description: '', priority: 'PRIO3_MEDIUM', assigneeIDs: [] };

interface AddJobModalProps {
  open: boolean;
  setOpen: (open: boolean) => void;
  target: EnumJobTarget;
  /** The run sheet, the job or the issue that it belongs to. */
  parentID: string;
}

export function AddJobModal({ open, setOpen, target, parentID }: AddJobModalProps) {
  if (!(target in names)) throw new Error('Job target not provided');
  // The initializer runs once per mounted dialog, so useWrite gets the same hook on each render,
  // as React's rules for hooks need.
  const [useAdding] = useState(() => inSteps(jobAdder()));
  const add = useWrite({
    useMutation: useAdding,
    done: target === 'ISSUE' ? 'Job added to issue' : undefined,
    failed: `Unable to add the ${names[target].toLowerCase()}`,
    refresh: shownFor(target),
  });
  async function save({ assigneeIDs, ...values }: JobForm) {
    // An empty list of assignees is left out: its length 0 is falsy, and spreading 0 adds nothing.
    const given = withoutEmpty({ ...values, ...(assigneeIDs?.length && { assigneeIDs }) }) as CreateOneJobInput;
    // A job hangs on its run sheet by runSheetID; sub-tasks and issue jobs name their parent by
    // parentID.
    const parent = target === 'JOB' ? { runSheetID: parentID } : { parentID };
    await add({ record: { ...given, ...parent }, target });
    // Not reached when the write rejects, so the dialog then stays open with what was entered.
    setOpen(false);
  }
  return (
    <ModalForm title={`Add ${names[target]}`} open={open} setOpen={setOpen} initialValues={newJob} onSubmit={save}>
      <JobFormFields indexLabel="Job Index" />
    </ModalForm>
  );
}
