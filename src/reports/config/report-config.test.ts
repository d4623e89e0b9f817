/*
 * Pins down what the report schema does with incomplete or outdated input: which parts get
 * defaults, which are repaired without a word, and which make it refuse the whole configuration.
 * Most cases give a single page and leave the others to their defaults.
 */
import { expect, test } from 'vitest';
import { runInfoFields, sessionInfoFields } from './report-columns.ts';
import { defaultReportConfig, faultOf, reportConfigSchema } from './report-config.ts';

/**
 * Wraps the pages in the one key that a configuration must have.
 */
const pages = (pageConfigs: object) => reportConfigSchema.safeParse({ pageConfigs });
const table = { groupBy: '', fontSize: 'text-xs', fields: [], horizontal: false, startNumberSort: null };
/**
 * Only what has no default on the KPI page; cases spread it and add the part they test.
 */
const kpi = { active: false, showSessionLines: true };

test('what is left out gets its default, and each page has one', () => {
  expect(pages({}).data?.pageConfigs).toEqual(defaultReportConfig.pageConfigs);
  expect(Object.keys(defaultReportConfig.pageConfigs)).toHaveLength(11);
  expect(defaultReportConfig).toMatchObject({
    reportTitle: 'Event Report',
    pageConfigs: {
      runInfo: { active: true, columns: runInfoFields, onlyRunSheetIds: null },
      overview: { active: false, noteTitle: 'Notes', showFuelConsumption: true },
    },
  });
  // `pageConfigs` itself has no default, so an empty object fails although each page within it
  // could be filled in.
  expect(reportConfigSchema.safeParse({}).success).toBe(false);
});

// The repairs differ in reach. A bad zone replaces only the list of zones, but run info without
// columns is replaced as a whole, so `active: false` comes out as true. The editor's layout is
// dropped from the KPI page and kept on the BoP page.
test.each([
  [
    'unknown zone',
    { sessions: { active: true, showTimingOverview: true, displayedTimeZones: ['Mars/Base'] } },
    { sessions: { displayedTimeZones: ['TrackTZ', 'UTC'], columns: sessionInfoFields } },
  ],
  [
    'no zone',
    { sessions: { active: true, showTimingOverview: true, displayedTimeZones: [], columns: [] } },
    { sessions: { displayedTimeZones: ['TrackTZ', 'UTC'], columns: [] } },
  ],
  [
    'unknown column',
    { sessions: { active: true, showTimingOverview: true, columns: ['name', 'x'] } },
    { sessions: { columns: sessionInfoFields } },
  ],
  ['no columns', { runInfo: { active: false } }, { runInfo: { active: true, columns: runInfoFields } }],
  [
    'layout of the editor',
    { kpi: { ...kpi, layout: { _id: 'current_from_editor', model: {} } } },
    { kpi: { layout: null } },
  ],
  [
    'inner keys of a layout',
    { kpi: { ...kpi, layout: { _id: '1', model: { layout: { x: 1 } }, y: 1 } } },
    { kpi: { layout: { _id: '1', model: { layout: { x: 1 } } } } },
  ],
  [
    'BoP from the editor',
    { bop: { active: true, bopFileOnly: false, layout: { _id: 'current_from_editor', model: {} } } },
    { bop: { layout: { _id: 'current_from_editor' } } },
  ],
])('it repairs: %s', (_, given, expected) => {
  // Only the named keys are compared; a failed parse gives undefined and fails the test too.
  expect(pages(given).data?.pageConfigs).toMatchObject(expected);
});

test.each([
  ['an active KPI page', { pageConfigs: { kpi: { ...kpi, active: true } } }],
  ['a car setup page without its table', { pageConfigs: { carSetup: { active: true, tableConfig: null } } }],
  ['a logo that is none', { logo: 'https://x/y.png', pageConfigs: {} }],
])('it refuses %s and says where', (_, given) => {
  // If the input were accepted, `error` would be undefined and the match would fail.
  const { error } = reportConfigSchema.safeParse(given);
  expect(error && faultOf(error)).toMatch(/^(logo|pageConfigs\.(kpi|carSetup)\.\w+): /);
});

test('a table of its own may wait for its page', () => {
  // The unknown key is stripped, and the table is kept although the page is inactive.
  const { carSetup } = pages({ carSetup: { active: false, tableConfig: table, unknown: 1 } }).data?.pageConfigs ?? {};
  expect(carSetup).toEqual({ active: false, tableConfig: table });
});
