/*
 * Turns a stored template into the configuration that the pages work with, filling the gaps with
 * defaults. Stored values may be missing or no longer known, so columns, time zones, grouping and
 * sessions are compared with what the code knows, and the unknown is dropped or replaced. Filters
 * that belong to one event start as null.
 */
import type { AllReportTemplateVars } from '../../api/generated/types.ts';
import { present } from '../../domain/guards.ts';
import {
  defaultPartsTableColumns,
  defaultReportTimeZones,
  IssueTableFields,
  issueGroupByFields,
  runInfoFields,
  sessionInfoFields,
} from '../config/report-columns.ts';
import {
  CURRENT_FROM_EDITOR,
  type PageConfigs,
  reportTimeZoneSchema,
  selectedSessionsSchema,
} from '../config/report-config.ts';

/**
 * The list, its entries and their fields can each be null in what is stored.
 */
type StoredColumns = readonly ({ field: string | null } | null)[] | null | undefined;

/**
 * Keeps the stored order and drops unknown fields: with a, b and c known, a stored b, x, a becomes
 * b, a. A missing list gives the full set of fields, while an empty one stays empty, as that is a
 * choice to show no columns.
 */
const columnsOf = <Field extends string>(stored: StoredColumns, fields: readonly Field[]): Field[] =>
  stored ? present(stored.map((column) => fields.find((field) => field === column?.field))) : [...fields];

/**
 * Unlike the columns, an empty result falls back to the defaults, also when zones were stored but
 * none of them passes the schema. The defaults are copied, so that a caller changing its list
 * doesn't change the shared one.
 */
function zonesOf(stored: readonly (string | null)[] | null | undefined): string[] {
  const known = present(stored).filter((zone) => reportTimeZoneSchema.safeParse(zone).success);
  return known.length ? known : [...defaultReportTimeZones];
}

/** What the pages show with a template, for an event that they know nothing of yet. */
export function reportTemplateToPageConfigs(template: AllReportTemplateVars): PageConfigs {
  const {
    appendix,
    bop,
    carSetup,
    excludedNoteIDs,
    issues,
    kpi,
    overview,
    parts,
    runInfo,
    runPlan,
    sessions,
    weather,
  } = template;
  // Parsed without throwing: if bop is null or its value doesn't fit, data is undefined and the
  // current event is used below.
  const selectedSessions = selectedSessionsSchema.safeParse(
    (bop as { selectedSessions?: unknown } | null)?.selectedSessions,
  );
  // Excluded notes are stored together in one object, with a list per page, and are handed out to
  // their pages here. Flags use ?? so that a stored false survives where the default is true. A
  // kpi layout with the id CURRENT_FROM_EDITOR becomes null, and the kpi page starts inactive
  // whatever the template holds.
  return {
    overview: {
      active: overview?.active ?? false,
      noteTitle: overview?.noteTitle ?? null,
      showFuelConsumption: overview?.showFuelConsumption ?? true,
      excludedNoteIDs: present(excludedNoteIDs?.pageOverview),
    },
    sessions: {
      active: sessions?.active ?? false,
      displayedTimeZones: zonesOf(sessions?.displayedTimeZones),
      columns: columnsOf(sessions?.columns, sessionInfoFields),
      noteTitle: sessions?.noteTitle ?? null,
      showTimingOverview: sessions?.showTimingOverview ?? true,
      excludedNoteIDs: present(excludedNoteIDs?.pageSession),
    },
    runInfo: {
      active: runInfo?.active ?? false,
      columns: columnsOf(runInfo?.columns, runInfoFields),
      onlyRunSheetIds: null,
    },
    issues: {
      active: issues?.active ?? false,
      columns: columnsOf(issues?.columns, IssueTableFields),
      groupBy: issueGroupByFields.find((field) => field === issues?.groupBy) ?? null,
    },
    parts: {
      active: parts?.active ?? false,
      groupPartsByChassisAssemblyName: parts?.groupPartsByChassisAssemblyName ?? false,
      noteTitle: parts?.noteTitle ?? null,
      tableColumns: parts?.tableColumns ? present(parts.tableColumns) : [...defaultPartsTableColumns],
      excludedNoteIDs: present(excludedNoteIDs?.pageParts),
    },
    bop: {
      active: bop?.active ?? false,
      bopFileOnly: bop?.bopFileOnly ?? false,
      layout: bop?.layout ?? null,
      selectedSessions: selectedSessions.data ?? { source: 'current-event' },
    },
    weather: {
      active: weather?.active ?? false,
      onlyWeatherIds: null,
      splitDataByDays: weather?.splitDataByDays ?? false,
    },
    appendix: { active: appendix?.active ?? false, excludedNoteIDs: present(excludedNoteIDs?.pageAppendix) },
    runPlan: {
      active: runPlan?.active ?? false,
      excludedNoteIDs: present(excludedNoteIDs?.pageRunPlan),
      selectedRunPlanIDs: present(runPlan?.selectedRunPlanIDs),
    },
    carSetup: { active: carSetup?.active ?? false, tableConfig: carSetup?.tableConfig ?? null, onlyRunSheetIds: null },
    kpi: {
      active: false,
      layout: kpi?.layout?._id === CURRENT_FROM_EDITOR ? null : (kpi?.layout ?? null),
      embeddedLayoutForImAndExport: null,
      onlyRunSheetIds: null,
      onlyLapTypes: null,
      showSessionLines: kpi?.showSessionLines ?? true,
    },
  };
}
