import { groupBy, maxBy, sumBy } from 'es-toolkit';
import Papa from 'papaparse';
import { formulaText } from '../../domain/formula-text.ts';
import { present } from '../../domain/guards.ts';
import type { Named } from '../approvals/approvals-view.ts';
import { hoursOf, hoursText } from '../hours/hours.ts';
import type { HoursEntry } from '../hours/sheet.ts';

interface ExportedEntry extends HoursEntry {
  approvedBy?: { name?: string | null } | null;
}

interface Approver {
  timeApprovees?: readonly ((Named & { timeSheetEntries?: readonly (ExportedEntry | null)[] | null }) | null)[] | null;
}

const dateOf = (day: string) => day.slice(0, 10);
/** All entries count: of two for one project and day somebody has to find out which is meant. */
const hoursByProject = (entries: readonly HoursEntry[], projects: readonly Named[]) =>
  projects.map(({ _id }) =>
    hoursText(
      sumBy(
        entries.filter(({ projectID }) => projectID === _id),
        hoursOf,
      ),
    ),
  );
const byDay = <Entry extends HoursEntry>(entries: readonly Entry[]) => groupBy(entries, ({ tStart }) => tStart ?? '');
const namesOf = (projects: readonly Named[]) => projects.map(({ name }) => name ?? '');

/** One row for each day. */
export function ownRows(days: readonly string[], projects: readonly Named[], entries: readonly HoursEntry[]) {
  const ofDay = byDay(entries);
  return [
    ['day', ...namesOf(projects)],
    ...days.map((day) => [dateOf(day), ...hoursByProject(ofDay[day] ?? [], projects)]),
  ];
}

export const approveeHeadings = (projects: readonly Named[]) => [
  'Name',
  'Day',
  ...namesOf(projects),
  'Absent',
  'Date approved',
  'Approved by',
];

/** Of a day that is approved whole: payroll goes by it. No hours need no approval, but an absence does. */
function lastApprovalOf(entries: readonly ExportedEntry[]): ExportedEntry | undefined {
  const isOpen = (entry: ExportedEntry) => !entry.approvedAt && (!!entry.absent || hoursOf(entry) !== 0);
  return entries.some(isOpen) ? undefined : maxBy(entries, ({ approvedAt }) => Date.parse(approvedAt ?? '') || 0);
}

/** One row for each day and person. */
export function buildApproveeExportRows(
  days: readonly string[],
  projects: readonly Named[],
  { timeApprovees }: Approver,
): string[][] {
  const approvees = present(timeApprovees).map(({ name, timeSheetEntries }) => ({
    name: name ?? '',
    ofDay: byDay(present<ExportedEntry>(timeSheetEntries)),
  }));
  return days.flatMap((day) =>
    approvees.map(({ name, ofDay }) => {
      const entries = ofDay[day] ?? [];
      const approved = lastApprovalOf(entries);
      return [
        name,
        dateOf(day),
        ...hoursByProject(entries, projects),
        String(entries.some(({ absent }) => absent)),
        approved?.approvedAt ?? '',
        approved?.approvedBy?.name ?? '',
      ];
    }),
  );
}

/** The mark at the start tells a spreadsheet how names are written. Rows and not objects, since names may be there twice. */
export const csvOf = (rows: string[][]) => `\uFEFF${Papa.unparse(rows, { escapeFormulae: formulaText })}`;
