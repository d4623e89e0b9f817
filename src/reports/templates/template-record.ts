/*
 * Turns the page settings of a report into the input that creates a template. Most settings are
 * copied by name, one by one, so a new setting stays out of templates until it is added here.
 * Chosen columns go from bare field names to pairs of field and label, and the note exclusions of
 * several pages are gathered into one object. The KPI page is stored as inactive, whatever the
 * pages say.
 */
import type { CreateOneReportTemplateInput } from '../../api/generated/types.ts';
import { issueTableColumnLabels, runInfoColumnLabels, sessionInfoColumnLabels } from '../config/report-columns.ts';
import type { PageConfigs } from '../config/report-config.ts';

/**
 * A part left out stays out of the record, while a logo or filename format of null is copied as
 * null. An empty name counts as left out, because spreading an empty string adds no key.
 */
interface TemplateParts {
  name?: string;
  logo?: string | null;
  downloadFilenameFormat?: string | null;
}

/**
 * Keeps the order of the columns, and an empty list stays empty. The label type asks for an entry
 * for every field of the column type, so a new column without a label fails to compile.
 */
const pairs = <Field extends string>(columns: readonly Field[], labels: Readonly<Record<Field, string>>) =>
  columns.map((field) => ({ field, label: labels[field] }));

/**
 * The pages as a template of the server stores them, without what belongs to a single event: its runs, weather and run
 * plans. Of the other parts it holds those that are given.
 */
export const toReportTemplateRecord = (
  pages: PageConfigs,
  { name, ...parts }: TemplateParts = {},
): CreateOneReportTemplateInput => ({
  ...parts,
  ...(name && { name }),
  overview: {
    active: pages.overview.active,
    noteTitle: pages.overview.noteTitle,
    showFuelConsumption: pages.overview.showFuelConsumption,
  },
  sessions: {
    active: pages.sessions.active,
    displayedTimeZones: pages.sessions.displayedTimeZones,
    columns: pairs(pages.sessions.columns, sessionInfoColumnLabels),
    noteTitle: pages.sessions.noteTitle,
    showTimingOverview: pages.sessions.showTimingOverview,
  },
  runInfo: { active: pages.runInfo.active, columns: pairs(pages.runInfo.columns, runInfoColumnLabels) },
  issues: {
    active: pages.issues.active,
    columns: pairs(pages.issues.columns, issueTableColumnLabels),
    groupBy: pages.issues.groupBy ?? null,
  },
  parts: {
    active: pages.parts.active,
    groupPartsByChassisAssemblyName: pages.parts.groupPartsByChassisAssemblyName,
    tableColumns: pages.parts.tableColumns,
    noteTitle: pages.parts.noteTitle,
  },
  bop: {
    active: pages.bop.active,
    bopFileOnly: pages.bop.bopFileOnly,
    layout: pages.bop.layout,
    selectedSessions: pages.bop.selectedSessions,
  },
  weather: { active: pages.weather.active, splitDataByDays: pages.weather.splitDataByDays },
  appendix: { active: pages.appendix.active },
  runPlan: { active: pages.runPlan.active },
  excludedNoteIDs: {
    pageOverview: pages.overview.excludedNoteIDs,
    pageSession: pages.sessions.excludedNoteIDs,
    pageParts: pages.parts.excludedNoteIDs,
    pageAppendix: pages.appendix.excludedNoteIDs,
    pageRunPlan: pages.runPlan.excludedNoteIDs,
  },
  carSetup: { active: pages.carSetup.active, tableConfig: pages.carSetup.tableConfig },
  kpi: { active: false, layout: pages.kpi.layout, showSessionLines: pages.kpi.showSessionLines },
});
