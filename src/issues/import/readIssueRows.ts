import type { EnumIssuePriority } from '../../api/generated/enumerations/EnumIssuePriority.ts';
import type { CreateOneIssueInput } from '../../api/generated/types.ts';
import { Workbook } from '../../domain/workbook/Workbook.ts';
import type { IssueStatusOption } from '../useIssueStatuses.ts';

const SHEET = 'Global Issues List';

/** Where the words of a workbook lead. */
export interface IssueWords {
  persons: readonly { _id: string; username?: string | null }[];
  teams: readonly { _id: string; name?: string | null }[];
  statuses: readonly IssueStatusOption[];
}

export type ImportedIssueRow = Omit<CreateOneIssueInput, 'tagIDs'> & {
  descriptionDetails: string;
  /** Cells whose text means nothing here, and which are left out: 'Team "Haldn"'. */
  notUnderstood: readonly string[];
};

const priorities: Record<string, EnumIssuePriority | undefined> = {
  0: 'PRIO5_NONE',
  1: 'PRIO1_MAXIMUM',
  2: 'PRIO2_HIGH',
  3: 'PRIO3_MEDIUM',
  4: 'PRIO4_LOW',
};

/** Every other word means that the issue is open. */
function statusOf(word: string, statuses: IssueWords['statuses']) {
  const open = statuses.find(({ systemKey }) => systemKey === 'OPEN');
  if (word === 'CLOSED' || word === 'DUPLICATION') return statuses.find(({ systemKey }) => systemKey === 'CLOSED');
  if (word === 'READY TO CLOSE') return statuses.find(({ name }) => name === 'Closure Requested') ?? open;
  return open;
}

const date = /^(\d{4})-(\d\d)-(\d\d)(?:[T ](\d\d):(\d\d)(?::(\d\d)(?:\.\d+)?)?(Z|[+-]\d\d(?::?\d\d)?)?)?$/;

/** An instant by the clock of this computer, unless the text names a zone; null for what is no date. */
export function instantOf(text: string): string | null {
  const [, year, month, day, hours = 0, minutes = 0, seconds = 0, zone] = date.exec(text.trim()) ?? [];
  // A cell with a time alone names no day: workbooks keep it on the last one before 1900.
  if (!year || +year < 1900) return null;
  const local = new Date(+year, +month - 1, +day, +hours, +minutes, +seconds);
  const instant = zone ? new Date(text.trim().replace(' ', 'T')) : local;
  return Number.isNaN(instant.getTime()) || local.getDate() !== +day ? null : instant.toISOString();
}

const plain = (name: string | null | undefined) => (name ?? '').replace(/\s/g, '').toLowerCase();

function find<T>(list: readonly T[], nameOf: (entry: T) => string | null | undefined, text: string): T | undefined {
  const wanted = plain(text);
  return wanted ? list.find((entry) => plain(nameOf(entry)) === wanted) : undefined;
}

/** The rows of an issue workbook as issues, a heading among them. Fails with what is wrong with the file. */
export function readIssueRows(bytes: Uint8Array, { persons, teams, statuses }: IssueWords): ImportedIssueRow[] {
  const sheet = openWorkbook(bytes).sheets.find(({ name }) => name === SHEET);
  if (!sheet) throw new Error(`The workbook has no sheet "${SHEET}".`);
  const person = (username: string) => find(persons, (one) => one.username, username)?._id;
  const team = (name: string) => find(teams, (one) => one.name, name)?._id;
  return sheet.rows().map((cells) => {
    const text = (column: string) => cells[column.charCodeAt(0) - 65] ?? '';
    const notUnderstood: string[] = [];
    function meaning<T>(name: string, column: string, of: (text: string) => T | null | undefined) {
      const found = of(text(column));
      if (!found && text(column).trim()) notUnderstood.push(`${name} "${text(column)}"`);
      return found;
    }
    const status = statusOf(text('F'), statuses);
    const priority = meaning('Priority', 'G', (digit) => priorities[digit]);
    const targetDate = meaning('Target Date', 'H', instantOf);
    const createdByID = meaning('Created By', 'I', person);
    const teamID = meaning('Team', 'M', team);
    const assigneeID = meaning('Responsible', 'O', person);
    const isClosed = status?.systemKey === 'CLOSED';
    const closedAt = isClosed ? meaning('Closed', 'P', instantOf) : undefined;
    return {
      number: text('A'),
      area: text('B'),
      description: text('C'),
      descriptionDetails: text('D'),
      userEnumIssueStatusID: status?._id,
      priority,
      targetDate,
      createdByID,
      teamIDs: teamID ? [teamID] : [],
      assigneeIDs: assigneeID ? [assigneeID] : [],
      ...(isClosed && { closedAt }),
      notUnderstood,
    };
  });
}

function openWorkbook(bytes: Uint8Array): Workbook {
  try {
    return new Workbook(bytes);
  } catch {
    throw new Error('The file is no workbook (xlsx), or it is damaged.');
  }
}
