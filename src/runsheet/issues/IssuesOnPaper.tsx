import type { IssueVars } from '../../api/generated/types.ts';
import { prioritiesToNumbers } from '../../issues/issue-priorities.ts';

/** Whole texts, where the grid would cut them off. */
export const IssuesOnPaper = ({ issues }: { issues: IssueVars[] }) => (
  <ul>
    {issues.map(({ _id, number, priority, oneWordStatus, description, createdBy }) => (
      <li key={_id} className="border-t border-line-soft py-0.5">
        {[number, priority && prioritiesToNumbers[priority], oneWordStatus, description, createdBy?.name]
          .filter(Boolean)
          .join(' | ')}
      </li>
    ))}
  </ul>
);
