/*
 * Describes the columns of the issue list and turns them into CellWrapper elements. Each
 * description has a field, a sort key and a function that draws the cell from the issue. Status
 * and Open Since look up the issue's status in the map given by the caller, and the cells hold on
 * to that map, so the columns have to be built again when the statuses change.
 */
import type { IssuesForIssueManagerPageVars as Issue } from '../../api/generated/types.ts';
import { readableDayCommaTime } from '../../domain/time.ts';
import { CellWrapper, type CellWrapperProps } from '../../ui/grid/CellWrapper.tsx';
import { prioritiesToNumbers, priorityColors } from '../issue-priorities.ts';
import type { IssueStatusOption } from '../useIssueStatuses.ts';
import { openSince } from './openSince.ts';

/**
 * Persons and teams come with a name, tags with a label; joined takes the name first and falls
 * back to the label.
 */
type Texts = readonly ({ name?: string | null; label?: string | null } | null)[] | null;

/** In the order of their characters, capitals first. */
const joined = (list: Texts, separator: string, mark = '') =>
  (list ?? [])
    .map((entry) => `${mark}${entry?.name ?? entry?.label ?? ''}`)
    .sort()
    .join(separator);

/**
 * CellWrapper wants the drawing function as its children. Here it is called cell, so that a column
 * can be written as a plain object.
 */
type Column = Omit<CellWrapperProps<Issue>, 'children'> & { cell: CellWrapperProps<Issue>['children'] };
const fixed = (width: number, maxWidth?: number) => ({ width, maxWidth, flex: 0 });

const columnsFor = (statusByID: ReadonlyMap<string, IssueStatusOption>): Column[] => [
  {
    field: 'priority',
    title: 'CAT',
    sort: 'PRIORITY',
    ...fixed(95),
    cell({ priority }) {
      // An issue without a priority is treated as PRIO5_NONE, for the text as well as for the
      // colour.
      const level = priority ?? 'PRIO5_NONE';
      return <b style={{ color: priorityColors[level] }}>{prioritiesToNumbers[level]}</b>;
    },
  },
  {
    field: 'description',
    title: 'Title',
    sort: 'DESCRIPTION',
    filter: true,
    ...fixed(360, 550),
    cell: ({ description }) => <span title={description ?? undefined}>{description}</span>,
  },
  {
    field: 'createdBy.name',
    title: 'Created By',
    sort: 'CREATED_BY_NAME',
    ...fixed(158),
    cell: ({ createdBy }) => createdBy?.name,
  },
  {
    field: 'assignees',
    title: 'Responsible',
    sort: 'PRIMARY_ASSIGNEE_NAME',
    ...fixed(158),
    // The names are put in character order, so the first one shown need not be the primary
    // assignee by whom the column sorts.
    cell: ({ assignees }) => joined(assignees, ', '),
  },
  {
    field: 'userEnumIssueStatusID',
    title: 'Status',
    sort: 'USERENUMISSUESTATUSID',
    ...fixed(150, 182),
    cell({ userEnumIssueStatusID }) {
      // A status that is missing or not in the map gives undefined: the dot then keeps the colour
      // of its class, and no name follows it.
      const status = statusByID.get(userEnumIssueStatusID ?? '');
      return (
        <span className="inline-flex items-center gap-1.5">
          <span
            aria-hidden
            className="size-2.5 shrink-0 rounded-full bg-strip"
            style={{ backgroundColor: status?.color || undefined }}
          />
          {status?.name}
        </span>
      );
    },
  },
  {
    field: 'createdAt',
    title: 'Created',
    sort: 'CREATEDAT',
    ...fixed(158),
    cell: ({ createdAt }) => readableDayCommaTime(createdAt),
  },
  {
    field: 'updatedAt',
    title: 'Updated',
    sort: 'UPDATEDAT',
    ...fixed(158),
    cell: ({ updatedAt }) => readableDayCommaTime(updatedAt),
  },
  {
    field: 'openSince',
    title: 'Open Since',
    sort: 'CREATEDAT',
    ...fixed(110),
    // Whether the issue is closed is read from the systemKey of its status and not from the name
    // on show. An unknown status counts as not closed. The column sorts by the time of creation,
    // as Created does.
    cell: ({ createdAt, userEnumIssueStatusID }) =>
      openSince(createdAt, statusByID.get(userEnumIssueStatusID ?? '')?.systemKey === 'CLOSED'),
  },
  { field: 'department', sort: 'DEPARTMENT_NAME', minWidth: 130, cell: ({ department }) => department?.name },
  { field: 'area', sort: 'AREA', cell: ({ area }) => area },
  { field: 'team', title: 'Customer', sort: 'PRIMARY_TEAM_NAME', cell: ({ teams }) => joined(teams, ',') },
  { field: 'tags', sort: 'PRIMARY_TAG_LABEL', cell: ({ tags }) => joined(tags, ',', '#') },
];

/**
 * The field serves as the React key and so must differ between columns, even where two of them
 * share a sort key.
 */
export const issueColumns = (statusByID: ReadonlyMap<string, IssueStatusOption>) =>
  columnsFor(statusByID).map(({ cell, ...column }) => (
    <CellWrapper<Issue> key={column.field} {...column}>
      {cell}
    </CellWrapper>
  ));
