import { useMemo, useState } from 'react';
import { notNullish } from '../../domain/guards.ts';
import { JobList } from '../../jobs/JobList.tsx';
import { jobSummary } from '../../jobs/jobSummary.ts';
import { Section } from '../../records/Section.tsx';
import { FoldButton } from '../../ui/FoldButton.tsx';
import { WarningMessage } from '../../ui/WarningMessage.tsx';
import type { Issue } from '../issue.ts';

/** What is to be done about the issue. Jobs are stored at once, not with the form around them. */
export function IssueJobsSection({ issue }: { issue?: Pick<Issue, '_id' | 'subTasks'> }) {
  const [isOpen, setOpen] = useState(false);
  const jobs = useMemo(() => (issue?.subTasks ?? []).filter(notNullish), [issue?.subTasks]);
  if (!issue)
    return (
      <Section title="Jobs">
        <WarningMessage level="neutral" condensed isFixed text="Please save the issue before you can add jobs" />
      </Section>
    );
  return (
    <Section title="Jobs">
      <FoldButton isOpen={isOpen} setOpen={setOpen} className="self-start">
        {jobSummary(jobs, 'Job')}
      </FoldButton>
      {isOpen && (
        // biome-ignore lint/a11y/noStaticElementInteractions: the Enter key belongs to the comment or job that is typed here
        <div
          onKeyDown={(event) => {
            const { key, target, currentTarget } = event;
            // A dialog opened from here tells of its keys as well, and saves with this one.
            const isHere = target instanceof HTMLInputElement && currentTarget.contains(target);
            if (key === 'Enter' && isHere) event.preventDefault();
          }}
        >
          <JobList jobs={jobs} target="ISSUE" parentID={issue._id} jobListLocation="ISSUEMANAGER" />
        </div>
      )}
    </Section>
  );
}
