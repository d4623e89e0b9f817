/*
 * Gives the appendix its notes, less those the configuration excludes.
 */
import { pageNotes } from '../notes.ts';
import type { Report } from '../report.ts';

export const appendixPage = (report: Report) => [
  pageNotes(report, 'pageAppendix', report.config.pageConfigs.appendix.excludedNoteIDs),
];
