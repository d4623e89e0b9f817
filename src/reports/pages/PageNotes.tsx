/*
 * Connects the notes list to the report's configuration. The notes are read and written under the
 * API's page name, while the exclusions are kept under the configuration's key for the same page.
 * A toggled checkbox yields a new list of excluded IDs and hands a whole new configuration to
 * `onChange`.
 */
import type { EnumReportPage } from '../../api/generated/enumerations/EnumReportPage.ts';
import { ReportNotesList } from '../notes/ReportNotesList.tsx';
import { type ReportPageProps, toggledExclusion, withPage } from './page-props.ts';

/**
 * From the configuration's page keys to the names in the API. `satisfies` checks the names but
 * keeps the literal keys, from which the type of the `page` prop is derived.
 */
const pages = {
  overview: 'pageOverview',
  sessions: 'pageSession',
  parts: 'pageParts',
  appendix: 'pageAppendix',
  runPlan: 'pageRunPlan',
} as const satisfies Record<string, EnumReportPage>;

interface PageNotesProps extends Pick<ReportPageProps, 'event' | 'reportConfig' | 'onChange'> {
  page: keyof typeof pages;
  heading: string;
}

/** The notes of a page, each with the choice whether the report shows it. */
export function PageNotes({ page, heading, event, reportConfig, onChange }: PageNotesProps) {
  const { excludedNoteIDs } = reportConfig.pageConfigs[page];
  return (
    <section className="min-w-0 flex-1">
      <h2 className="mb-2 text-lg font-semibold text-strong">{heading}</h2>
      <ReportNotesList
        eventID={event._id}
        page={pages[page]}
        excludedNoteIDs={excludedNoteIDs}
        onToggleExclusion={(noteID, exclude) =>
          onChange(
            withPage(reportConfig, page, { excludedNoteIDs: toggledExclusion(excludedNoteIDs, noteID, exclude) }),
          )
        }
      />
    </section>
  );
}
