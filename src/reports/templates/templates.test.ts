/*
 * Checks the helpers around report templates with plain data: storing pages and reading them back,
 * naming templates and files, filename patterns, and reading an exported file. The round trip
 * matters most, since toReportTemplateRecord and reportTemplateToPageConfigs have to agree on
 * every setting.
 */
import { expect, test } from 'vitest';
import { defaultReportConfig } from '../config/report-config.ts';
import { validateFilenamePattern } from './filename-pattern.ts';
import { reportTemplateToPageConfigs } from './reportTemplateToPageConfigs.ts';
import { readTemplateFile } from './template-file.ts';
import { templateFileName, uniqueTemplateName, validateTemplateName } from './template-names.ts';
import { toReportTemplateRecord } from './template-record.ts';

const { pageConfigs } = defaultReportConfig;

test('a template gives back every setting that it can keep', () => {
  // The empty title, the false flags and the null are here on purpose: a fallback with || in the
  // reader would replace them by defaults.
  const pages: typeof pageConfigs = {
    ...pageConfigs,
    overview: { active: true, noteTitle: '', showFuelConsumption: false, excludedNoteIDs: ['1'] },
    issues: { active: true, columns: ['number', 'area'], groupBy: 'area' },
    weather: { active: false, splitDataByDays: true, onlyWeatherIds: null },
    kpi: { ...pageConfigs.kpi, layout: { _id: 'l', model: { layout: {} } }, showSessionLines: false },
  };
  // The cast lets incomplete records through, which the old record below needs.
  const stored = (record: object) =>
    reportTemplateToPageConfigs({ _id: 't', ...record } as Parameters<typeof reportTemplateToPageConfigs>[0]);
  // onlyWeatherIds is not part of the record, so the reader itself has to supply the null that is
  // expected here.
  expect(stored(toReportTemplateRecord(pages))).toEqual(pages);
  // No grouping is a choice, too.
  expect(toReportTemplateRecord(pageConfigs).issues?.groupBy).toBeNull();
  // Null has to survive as a value of its own, distinct from a logo that was not given.
  expect(toReportTemplateRecord(pageConfigs, { name: '', logo: null })).toMatchObject({ logo: null });
  // An old record says less, and may know a column that is gone.
  const old = stored({
    sessions: { columns: [{ field: 'shortName' }, null, { field: 'gone' }], displayedTimeZones: [] },
    kpi: { layout: { _id: 'current_from_editor', model: {} } },
  });
  // The null entry and the unknown field drop out, a missing active reads as false, and an empty
  // list of time zones falls back to two.
  expect(old.sessions).toMatchObject({ active: false, columns: ['shortName'], displayedTimeZones: ['TrackTZ', 'UTC'] });
  expect(old.kpi.layout).toBeNull();
});

test('names of templates and of their files', () => {
  const templates = [
    { _id: '1', name: 'race weekend' },
    { _id: '2', name: 'Race Weekend (1)' },
    { _id: '3', name: null },
  ];
  const names = templates.map(({ name }) => name);
  // Case is ignored: "race weekend" blocks the bare name and "Race Weekend (1)" the first try, so
  // the count ends at 2. The null name blocks nothing.
  expect(uniqueTemplateName('Race Weekend', names)).toBe('Race Weekend (2)');
  // Template 1 may keep its own name in other letters. For template 2 the same name is taken, by
  // template 1.
  expect(validateTemplateName('RACE weekend ', templates, '1')).toBeUndefined();
  expect(validateTemplateName('RACE weekend ', templates, '2')).toBe('A template with this name already exists');
  expect(validateTemplateName(' ', templates)).toBe('Template name is required');
  const day = new Date('2026-05-01T23:00:00Z');
  // Each character other than a letter or digit becomes its own dash, so " / " gives three. "!!!"
  // is not empty and gives dashes too; only a blank name becomes "untitled". The day is taken in
  // UTC, so 23:00Z stays on 1 May in every time zone.
  expect(templateFileName('GT3 / Spa 24h', day)).toBe('report-template-gt3---spa-24h-2026-05-01.json');
  expect(templateFileName('!!!', day)).toBe('report-template-----2026-05-01.json');
  expect(templateFileName(' ', day)).toBe('report-template-untitled-2026-05-01.json');
});

// Spaces inside the braces keep "{ series }" from being a token. Unknown tokens are listed
// together, in the order of the pattern.
test.each([
  ['', 'Filename pattern is required'],
  ['report', 'Pattern must contain at least one token, e.g. {series}'],
  ['{ series }', 'Pattern must contain at least one token, e.g. {series}'],
  ['{series}_{foo}_{bar}', 'Unknown tokens: foo, bar'],
  ['{series}', undefined],
])('the pattern "%s"', (pattern, fault) => {
  expect(validateFilenamePattern(pattern)).toBe(fault);
});

test('a file says what is wrong with it', () => {
  // Gives a function, because toThrow has to make the call itself; the first check below calls it
  // directly.
  const file = (template: object) => () => readTemplateFile(JSON.stringify({ template }));
  // Empty page configurations are valid and are filled up with the defaults.
  expect(file({ name: 'A', pageConfigs: {} })()).toMatchObject({ name: 'A', logo: null, pageConfigs });
  expect(() => readTemplateFile('')).toThrow('Failed to read file content');
  expect(() => readTemplateFile('{{')).toThrow('JSON');
  // "null" is valid JSON without any fields, and has to end in the readable message too.
  expect(() => readTemplateFile('null')).toThrow('missing template name');
  expect(file({ pageConfigs: {} })).toThrow('missing template name');
  expect(file({ name: 'A' })).toThrow('missing page configurations');
  expect(file({ name: 'A', pageConfigs: { overview: { active: 'yes' } } })).toThrow('pageConfigs.overview.active');
  expect(file({ name: 'A', logo: 'javascript:1', pageConfigs: {} })).toThrow('The logo is no picture');
});
