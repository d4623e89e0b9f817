/*
 * Names the pages of a report that can have notes, and picks the notes of one page out of the
 * query's nested, nullable result.
 */
import type { EnumReportPage } from '../../api/generated/enumerations/EnumReportPage.ts';
import type { ReportNotesPages } from '../../api/generated/types.ts';
import { present } from '../../domain/guards.ts';

export const reportNotePageLabels: Readonly<Record<EnumReportPage, string>> = {
  pageOverview: 'Overview',
  pageSession: 'Session',
  pageParts: 'Parts',
  pageAppendix: 'Appendix',
  pageRunPlan: 'Run Plan',
};
/**
 * In the order of the labels above, as `Object.keys` keeps the order of insertion for such keys.
 */
export const reportNotePages = Object.keys(reportNotePageLabels) as EnumReportPage[];

type StoredNote = NonNullable<NonNullable<NonNullable<ReportNotesPages['pageOverview']>['notes']>[number]>;
export type ReportNote = StoredNote & { _id: string };

/**
 * Notes without an ID, or with an empty one, are dropped, since React keys and edit paths are
 * built from it.
 */
export const notesOf = (notes: ReportNotesPages | null | undefined, page: EnumReportPage): ReportNote[] =>
  present(notes?.[page]?.notes).filter((note): note is ReportNote => !!note._id);
