/*
 * Lists the issues of the event in a table, in one run or in groups. Issues are first reduced to
 * those about covered cars and put in order by number. One set of readers turns an issue into the
 * text of each column, and the groups take their headings from the same readers, so a heading
 * reads like the cell it stands for.
 */
import { groupBy as grouped } from 'es-toolkit';
import type { EnumIssuePriority } from '../../../src/api/generated/enumerations/EnumIssuePriority.ts';
import { prioritiesToNumbers, priotityToText } from '../../../src/issues/issue-priorities.ts';
import {
  type IssueGroupByField,
  type IssueTableField,
  issueTableColumnLabels,
} from '../../../src/reports/config/report-columns.ts';
import { inOrder } from '../../list.ts';
import type { Stored } from '../../store.ts';
import { type Report, shortDayOf } from '../report.ts';
import { type Column, table } from '../table.ts';

/** From here on the letters are narrower. */
const MANY = 9;

/**
 * Groupings and columns go by different names, for instance customer and teams. This leads from a
 * grouping to the column whose text becomes the heading.
 */
const groupedColumns: Record<IssueGroupByField, IssueTableField> = {
  cat: 'priority',
  createdBy: 'createdBy',
  responsible: 'assignees',
  status: 'issueStatus',
  department: 'department',
  area: 'area',
  customer: 'teams',
  tags: 'tags',
};

export function issuesPage({ context, store, event, covers, name, config, timeZone }: Report) {
  const { columns, groupBy } = config.pageConfigs.issues;
  // IDs for which no name is found are left out, so no stray commas appear. Without IDs the result
  // is an empty text.
  const names = (collection: string, ids: string[] | undefined, field?: string) =>
    (ids ?? [])
      .map((id) => name(collection, id, field))
      .filter(Boolean)
      .join(', ');
  const day = (instant: string | undefined) => (instant ? shortDayOf(instant, timeZone) : '');
  // An issue knows its chassis only by way of its run and that run's setup. The chassis shows its
  // reference, or its usual name where it has none.
  const chassisOf = ({ runSheetID }: Stored) => {
    const setup = store.get('CarSetup', store.get('RunSheet', runSheetID)?.setupID);
    return name('Chassis', setup?.chassisID, 'reference') || name('Chassis', setup?.chassisID);
  };
  // The type asks for a reader for each column that can be chosen, so a new column will not
  // compile without one. Missing values become an empty text, which the groups below rely on.
  const read: Record<IssueTableField, (issue: Stored) => string> = {
    number: ({ number }) => `${number ?? ''}`,
    priority: ({ priority }) => prioritiesToNumbers[priority as EnumIssuePriority] ?? '',
    description: ({ description }) => description ?? '',
    createdBy: ({ createdByID }) => name('Person', createdByID),
    assignees: ({ assigneeIDs }) => names('Person', assigneeIDs),
    issueStatus: ({ userEnumIssueStatusID }) => name('AnyUserEnum', userEnumIssueStatusID),
    createdAt: ({ createdAt }) => day(createdAt),
    updatedAt: ({ updatedAt }) => day(updatedAt),
    department: ({ departmentID }) => name('Department', departmentID),
    area: ({ area }) => area ?? '',
    teams: ({ teamIDs }) => names('Team', teamIDs),
    descriptionDetails: ({ descriptionDetails }) => descriptionDetails ?? '',
    tags: ({ tagIDs }) => names('Tag', tagIDs, 'label'),
    session: ({ sessionID }) => name('Session', sessionID),
    chassisName: chassisOf,
  };
  const shown = columns.map(
    (field): Column<Stored> => ({
      head: issueTableColumnLabels[field],
      kind: field === 'description' || field === 'descriptionDetails' ? 'sentence' : undefined,
      show: read[field],
    }),
  );
  // The report goes to the customer of a car, who is not to read of another's.
  const isCovered = ({ runSheetID, contestantIDs }: Stored) => {
    const ofRun = context.store.get('RunSheet', runSheetID)?.contestantID;
    // The car of the run outweighs the cars named on the issue: if the run is of car A and the
    // issue names A and B, only A decides.
    const cars: string[] = ofRun ? [ofRun] : (contestantIDs ?? []).filter(Boolean);
    // An issue without any car concerns everybody and stays. Of several cars, one that is covered
    // is enough.
    return !cars.length || cars.some(covers);
  };
  const issues = inOrder(store.where('IssueQuery', 'eventID', event._id).filter(isCovered), 'number');
  if (!groupBy) return [table(shown, [{ rows: issues }], columns.length > MANY ? 'dense' : undefined)];

  // Priorities are headed by their words instead of the number in the column, which remains the
  // fallback for a priority without words.
  const headingOf = (issue: Stored) =>
    groupBy === 'cat'
      ? (priotityToText[issue.priority as EnumIssuePriority] ?? read.priority(issue))
      : read[groupedColumns[groupBy]](issue);
  // Headings go by the alphabet with the empty one last: for '' against 'Open' the difference is 1
  // - 0, which puts '' behind. An issue with two tags stands once, under both names joined, not
  // once under each. Within a group the issues keep their order by number.
  const groups = Object.entries(grouped(issues, headingOf)).sort(([a], [b]) =>
    a && b ? a.localeCompare(b) : Number(!a) - Number(!b),
  );
  return [
    table(
      shown,
      groups.map(([heading, rows]) => ({ heading: heading || 'None', rows })),
      columns.length > MANY ? 'dense' : undefined,
    ),
  ];
}
