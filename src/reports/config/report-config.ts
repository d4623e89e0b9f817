/*
 * Describes with Zod what the configuration of an event report may hold, and turns stored or
 * edited input into a complete one. Parsing fills in pages that are left out, replaces some
 * invalid parts by their defaults and refuses the rest, for which `faultOf` words the first
 * problem. The types are derived from the schema, so a page added there also reaches `ReportPage`
 * and `isInReport`. The default configuration is itself parsed when the module loads, so each page
 * must keep a default, or importing the module would throw.
 */
import { z } from 'zod';
import { setupOverviewTableConfigSchema } from '../../analysis/comparison/setup-overview-config.ts';
import { isKnownZone } from '../../domain/zones.ts';
import {
  defaultPartsTableColumns,
  defaultReportTimeZones,
  IssueTableFields,
  issueGroupByFields,
  runInfoFields,
  sessionInfoFields,
  TRACK_ZONE,
} from './report-columns.ts';

/**
 * A missing list becomes empty, but null is refused. These helpers are functions so that each
 * field gets a schema of its own.
 */
const ids = () => z.array(z.string()).default([]);
/**
 * Unlike `ids`, it keeps null, a missing value and an empty list apart, so code that reads a
 * filter must handle all three.
 */
const filter = () => z.array(z.string()).nullish();
/**
 * The default of a field counts only when its page is given. An overview page without `noteTitle`
 * gets null, while a missing overview page takes the page's default, whose title is "Notes".
 */
const text = () => z.string().nullable().default(null);

/**
 * The track's marker is no zone that could be looked up, so it is compared first.
 */
export const reportTimeZoneSchema = z.string().refine((zone) => zone === TRACK_ZONE || isKnownZone(zone));

/** Whose balance of performance the report shows. */
export const selectedSessionsSchema = z.discriminatedUnion('source', [
  z.object({ source: z.literal('current-event') }),
  z.object({ source: z.literal('explicit'), sessionIds: z.array(z.string()) }),
]);

/** A workspace as the docking library writes it. */
const modelSchema = z.looseObject({});
/**
 * Keys beside `_id` and `model` are stripped, while everything inside `model` is kept because its
 * schema is loose. `_id` may be null but must be there.
 */
const layoutSchema = z.object({ _id: z.string().nullable(), model: modelSchema });

/** The layout that is open in the editor, and not one of the server. */
export const CURRENT_FROM_EDITOR = 'current_from_editor';
/** The layout that came with a template from elsewhere. */
export const EMBEDDED_LAYOUT = 'embedded_layout';

/**
 * Serves both as default and as `catch`, so one unknown column replaces the whole page: all 18
 * columns come back, `active` becomes true and the filter is lost. Being a function that copies
 * the list, it gives each configuration its own array, and changing one leaves `runInfoFields` as
 * it was.
 */
const runInfoDefault = () => ({ active: true, columns: [...runInfoFields], onlyRunSheetIds: null });
/**
 * Used like the run info default: any invalid field resets the whole weather page, and makes it
 * active.
 */
const weatherDefault = () => ({ active: true, onlyWeatherIds: null, splitDataByDays: false });

/** What each page of the report shows. */
const pageConfigsSchema = z.object({
  overview: z
    .object({ active: z.boolean(), noteTitle: text(), showFuelConsumption: z.boolean(), excludedNoteIDs: ids() })
    .default({ active: false, noteTitle: 'Notes', showFuelConsumption: true, excludedNoteIDs: [] }),
  sessions: z
    .object({
      active: z.boolean(),
      displayedTimeZones: z
        .array(reportTimeZoneSchema)
        .min(1)
        .catch(() => [...defaultReportTimeZones]),
      columns: z.array(z.enum(sessionInfoFields)).catch(() => [...sessionInfoFields]),
      noteTitle: text(),
      showTimingOverview: z.boolean(),
      excludedNoteIDs: ids(),
    })
    .default(() => ({
      active: false,
      displayedTimeZones: [...defaultReportTimeZones],
      columns: [...sessionInfoFields],
      noteTitle: null,
      showTimingOverview: true,
      excludedNoteIDs: [],
    })),
  runInfo: z
    .object({ active: z.boolean(), columns: z.array(z.enum(runInfoFields)), onlyRunSheetIds: filter() })
    .default(runInfoDefault)
    .catch(runInfoDefault),
  issues: z
    .object({
      active: z.boolean(),
      columns: z.array(z.enum(IssueTableFields)),
      groupBy: z.enum(issueGroupByFields).nullish(),
    })
    .default(() => ({ active: false, columns: [...IssueTableFields] })),
  parts: z
    .object({
      active: z.boolean(),
      groupPartsByChassisAssemblyName: z.boolean().default(false),
      noteTitle: text(),
      tableColumns: z.array(z.string()).default([]),
      excludedNoteIDs: ids(),
    })
    .default(() => ({
      active: false,
      groupPartsByChassisAssemblyName: false,
      noteTitle: 'Notes',
      tableColumns: [...defaultPartsTableColumns],
      excludedNoteIDs: [],
    })),
  bop: z
    .object({
      active: z.boolean(),
      bopFileOnly: z.boolean(),
      layout: layoutSchema.nullable().default(null),
      selectedSessions: selectedSessionsSchema.default({ source: 'current-event' }),
    })
    .default({ active: false, bopFileOnly: false, layout: null, selectedSessions: { source: 'current-event' } }),
  weather: z
    .object({ active: z.boolean(), onlyWeatherIds: filter(), splitDataByDays: z.boolean() })
    .default(weatherDefault)
    .catch(weatherDefault),
  appendix: z.object({ active: z.boolean(), excludedNoteIDs: ids() }).default({ active: false, excludedNoteIDs: [] }),
  runPlan: z
    .object({
      active: z.boolean(),
      excludedNoteIDs: ids(),
      selectedRunPlanIDs: z.array(z.string()).nullable().default([]),
    })
    .default({ active: false, excludedNoteIDs: [], selectedRunPlanIDs: [] }),
  carSetup: z
    .discriminatedUnion('active', [
      z.object({
        active: z.literal(false),
        tableConfig: setupOverviewTableConfigSchema.nullable().default(null),
        onlyRunSheetIds: filter(),
      }),
      z.object({ active: z.literal(true), tableConfig: setupOverviewTableConfigSchema, onlyRunSheetIds: filter() }),
    ])
    .default({ active: false, tableConfig: null, onlyRunSheetIds: null }),
  kpi: z
    .object({
      active: z.literal(false),
      layout: layoutSchema
        .nullable()
        .default(null)
        .transform((layout) => (layout?._id === CURRENT_FROM_EDITOR ? null : layout)),
      embeddedLayoutForImAndExport: z.object({ model: modelSchema }).nullable().default(null),
      onlyRunSheetIds: filter(),
      onlyLapTypes: filter(),
      showSessionLines: z.boolean().nullable(),
    })
    .default({
      active: false,
      layout: null,
      embeddedLayoutForImAndExport: null,
      onlyRunSheetIds: null,
      onlyLapTypes: null,
      showSessionLines: true,
    }),
});

/** All that the server needs to know of an event report besides the event. */
export const reportConfigSchema = z.object({
  selectedContestants: ids(),
  logo: z
    .string()
    .refine((logo) => logo.startsWith('data:image/'), 'The logo is no picture')
    .nullable()
    .default(null),
  reportTitle: text(),
  downloadFilenameFormat: text(),
  pageConfigs: pageConfigsSchema,
});

/**
 * The output type describes a configuration after parsing: fields with a default are always there,
 * though the input may leave them out.
 */
export type ReportConfig = z.output<typeof reportConfigSchema>;
export type PageConfigs = ReportConfig['pageConfigs'];
export type SelectedSessions = z.output<typeof selectedSessionsSchema>;
export type ReportPage = keyof PageConfigs;

/** The configuration that everybody begins with. */
export const defaultReportConfig: ReportConfig = reportConfigSchema.parse({
  reportTitle: 'Event Report',
  pageConfigs: {},
});

/** Whether a page is part of the report. */
export function isInReport(pages: PageConfigs, page: ReportPage): boolean {
  // The schema allows only false for `active` on the KPI page, so the layout alone decides.
  if (page === 'kpi') return !!pages.kpi.layout;
  // Either is enough: an inactive BoP page with a layout still counts as part of the report.
  if (page === 'bop') return pages.bop.active || !!pages.bop.layout;
  return pages[page].active;
}

/** What is wrong with a configuration, and where. */
export function faultOf({ issues: [issue] }: z.ZodError): string {
  // A list of all that would be right tells nobody anything.
  const fault = issue.message.length > 100 ? issue.message.split(/[:.] expected /i)[0] : issue.message;
  // The path `['pageConfigs', 'kpi', 'active']` becomes `pageConfigs.kpi.active: ` before the
  // fault. A fault of the configuration as a whole has an empty path and stands alone.
  return issue.path.length ? `${issue.path.join('.')}: ${fault}` : fault;
}
