/*
 * Adds the templates for debriefs and reports, with their headings in place and the notes still to
 * be written.
 */
import type { Demo } from './add.ts';

/**
 * Markdown with empty bullets to fill in.
 */
const debrief = '## Balance\n\n- Entry:\n- Mid-corner:\n- Exit:\n\n## Tyres\n\n## To do for the next session\n';

/**
 * The index keeps the order in which the titles are given, starting from 0.
 */
const notes = (titles: string[]) => ({
  notes: titles.map((title, index) => ({ index, title, mode: 'markdown', text: '' })),
});

/** Texts that reports and debriefs start from. */
export function addNoteTemplates({ add }: Demo) {
  add('TemplateSessionDebrief', { title: 'Practice', mode: 'markdown', text: debrief });
  add('ReportTemplate', {
    name: 'Race weekend',
    reportTitle: 'Race weekend',
    ...Object.fromEntries(['overview', 'sessions', 'runInfo', 'issues'].map((page) => [page, { active: true }])),
  });
  add('ReportNotesTemplate', {
    title: 'Race weekend',
    pageOverview: notes(['Result', 'Highlights']),
    pageSession: notes(['Balance', 'Problems']),
    pageParts: notes(['Parts to order']),
  });
}
