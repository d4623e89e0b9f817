/*
 * Shows a job's priority as a small coloured select and writes a new choice to the server through
 * the update mutation. The value shown comes from the job prop, not from local state, so a choice
 * shows once the refreshed queries bring the job back with it.
 */
import type { EnumJobPriority } from '../api/generated/enumerations/EnumJobPriority.ts';
import type { EnumJobTarget } from '../api/generated/enumerations/EnumJobTarget.ts';
import { useUpdateJobMutation } from '../api/generated/operations/UpdateJob.ts';
import { useWrite } from '../api/useWrite.ts';
import { useRunSheetContext } from '../runs/data/RunSheetContext.tsx';
import { isRunSheetEditable } from '../runs/data/run-sheet-rights.ts';
import { StyledSelectSmall } from '../ui/StyledSelectSmall.tsx';
import { shownFor } from './job-list.ts';
import { convertJobPriorityEnum, jobPriorityOptions } from './job-priorities.ts';

/**
 * Partial, so a priority without an entry here gets no text colour of its own.
 */
const colours: Partial<Record<EnumJobPriority, string>> = {
  PRIO1_MAXIMUM: 'var(--color-best-all)',
  PRIO2_HIGH: 'var(--color-error)',
  PRIO3_MEDIUM: 'var(--color-warning)',
  PRIO4_LOW: 'var(--color-success)',
};

interface JobPrioSelectProps {
  job: { _id: string; description?: string | null; priority?: EnumJobPriority | null };
  target: EnumJobTarget;
}

/** Shows the priority that the server has, and stores a chosen one at once. */
export function JobPrioSelect({ job, target }: JobPrioSelectProps) {
  // With a run sheet in the context, that view's own flag decides; without one, the general check
  // does.
  const isEditable = useRunSheetContext((view) => (view.runSheet ? view.isEditable : isRunSheetEditable()));
  const save = useWrite({
    useMutation: useUpdateJobMutation,
    failed: 'Unable to change the priority',
    refresh: ['GetJobForJobEditModal', ...shownFor(target)],
  });
  // The select shows this converted value, and onChoose compares with it, so picking the priority
  // already shown sends no request.
  const priority = convertJobPriorityEnum(job.priority);
  return (
    <StyledSelectSmall
      aria-label={`Priority of ${job.description ?? 'the job'}`}
      className="w-22 text-xs"
      quiet
      disabled={!isEditable}
      textColour={colours[priority]}
      state={save.isPending ? 'inprogress' : 'idle'}
      value={priority}
      onChoose={(value) =>
        value !== priority && save.start({ id: job._id, record: { priority: value as EnumJobPriority }, target })
      }
    >
      {jobPriorityOptions.map(({ value, label }) => (
        <option key={value} value={value}>
          {label.toUpperCase()}
        </option>
      ))}
    </StyledSelectSmall>
  );
}
