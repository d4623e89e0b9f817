import type { CreateOneIssueInput, GetIssueByIdQuery } from '../api/generated/types.ts';

/** An issue as its page reads it. */
export type Issue = NonNullable<GetIssueByIdQuery['issue']>;

/** What the form holds. Its comments and jobs are stored on their own. */
export type IssueValues = Omit<CreateOneIssueInput, 'createdAt' | 'subTaskIDs'>;

/** All queries that show issues, for what changes one. */
export const issuesGrid = 'GetIssuesForIssueManagerPageInfiniteQuery';
export const showIssues = [
  'GetIssueByID',
  issuesGrid,
  'GetIssuesForIssueManagerPage',
  'GetIssuesForRunSheetBlock',
] as const;
