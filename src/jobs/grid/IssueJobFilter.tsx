/*
 * Offers the issues under which the given people have jobs, and a box that hides closed jobs. Two
 * queries run in turn: the first finds the parents of those jobs, the second reads the
 * descriptions of these issues for the select. The choice itself lives with the caller, which gets
 * each change through the setters.
 */
import { useMemo } from 'react';
import { useGetIssueJobParentIDsForIssueFilterQuery } from '../../api/generated/operations/GetIssueJobParentIDsForIssueFilter.ts';
import { useGetIssuesForFilterQuery } from '../../api/generated/operations/GetIssuesForFilter.ts';
import { PlainCustomSelect } from '../../ui/form/PlainCustomSelect.tsx';
import { StyledCheckBox } from '../../ui/StyledCheckBox.tsx';

interface IssueJobFilterProps {
  assigneeIDs: string[];
  parentIssueIDs: string[];
  setParentIssueIDs: (ids: string[]) => void;
  hideClosedTasks: boolean;
  setHideClosedTasks: (isHidden: boolean) => void;
}

/** Narrows a person's issue jobs to some of the issues. */
export function IssueJobFilter({
  assigneeIDs,
  parentIssueIDs,
  setParentIssueIDs,
  hideClosedTasks,
  setHideClosedTasks,
}: IssueJobFilterProps) {
  const { data: parents, isError } = useGetIssueJobParentIDsForIssueFilterQuery({
    filter: { assigneeIDs, runSheetID: null },
  });
  // Parents b, a, b become a, b: several jobs of one issue give its ID once, and sorted, the same
  // set of IDs makes the same filter whatever order the jobs come in.
  const ids = [...new Set(parents?.jobs?.items?.flatMap((job) => job?.parentID ?? []))].sort();
  // Until the first answer is here, `ids` is empty without meaning that there are no issues, so
  // this query waits.
  const { data, isPending } = useGetIssuesForFilterQuery(
    { filter: { _operators: { _id: { in: ids } } } },
    { enabled: !!parents },
  );
  const options = useMemo(
    () =>
      (data?.issues?.items ?? []).flatMap((issue) =>
        issue ? { value: issue._id, label: issue.description ?? '' } : [],
      ),
    [data],
  );
  return (
    <div className="flex flex-wrap items-center gap-2">
      <div className="w-96">
        <PlainCustomSelect
          select="multiple"
          label="Filter by Issue"
          labelPosition="before"
          size="sm"
          options={options}
          // The second question waits for the answer to the first.
          loading={isPending && !isError}
          value={parentIssueIDs}
          onChange={setParentIssueIDs}
          emptyMessage="No issues found"
          toolTipText="Select an issue to filter by. If no issues are found, it means there are no issues where at least one job is assigned to you."
        />
      </div>
      <StyledCheckBox
        label="Hide Closed"
        checked={hideClosedTasks}
        onChange={({ target }) => setHideClosedTasks(target.checked)}
      />
    </div>
  );
}
