/*
 * Tests the rules for issues without a server or a page: the order of statuses, renewed and merged
 * values, list filters, days open, the import of workbooks and the offer of parts. The import
 * tests run the real reader on bytes from `issueWorkbook`, with ids looked up in `words`.
 */
import { strToU8 } from 'fflate';
import { expect, test, vi } from 'vitest';
import { mergeRecord } from '../domain/mergeRecord.ts';
import { issueRules, renewedValues } from './form/issue-values.ts';
import { issueWorkbook } from './import/exampleIssueWorkbook.ts';
import { instantOf, readIssueRows } from './import/readIssueRows.ts';
import type { IssueValues } from './issue.ts';
import { customSpecOffer, partSpecIDs } from './list/filter-offers.ts';
import { issueFilter } from './list/issue-filter.ts';
import { openSince } from './list/openSince.ts';
import { upToDate } from './list/stores.ts';
import { orderStatuses } from './useIssueStatuses.ts';

// Texts without a zone are read by the local clock, so the instants expected below hold in this
// zone: one hour ahead of UTC in winter, two in summer.
vi.stubEnv('TZ', 'Europe/Paris');

const statuses = [
  { _id: 'b', name: 'Closure Requested', color: null, systemKey: null },
  { _id: 'c', name: 'Closed', color: 'green', systemKey: 'CLOSED' },
  { _id: 'a', name: null, color: null, systemKey: null },
  { _id: 'o', name: 'Open', color: 'red', systemKey: 'OPEN' },
];

test('statuses are offered from open to closed', () => {
  // The entries without an id are dropped, and a missing name becomes an empty text, hence 'a '
  // below.
  const ordered = orderStatuses({ userEnums: { items: [...statuses, {}, null] } });
  expect(ordered.statuses.map(({ _id, name }) => `${_id} ${name}`)).toEqual([
    'o Open',
    'b Closure Requested',
    'a ',
    'c Closed',
  ]);
  expect(ordered.openStatus?._id).toBe('o');
  expect(orderStatuses().statuses).toEqual([]);
});

test('a saved issue has a number and none of the older priorities', () => {
  expect(renewedValues({ number: '1', priority: 'PRIO2_HIGH' })).toEqual({});
  expect(renewedValues({ number: '', priority: 'MEDIUM' })).toEqual({ number: null, priority: 'PRIO3_MEDIUM' });
  // A missing priority is renewed too, not left as null.
  expect(renewedValues({ number: '1', priority: null })).toEqual({ priority: 'PRIO5_NONE' });
});

test('the place of an issue is that of one person', () => {
  // Somebody else has stored another event, while this person changed only the session. Merged
  // field by field, the result would be 'monza' with 'fp2'; the rule keeps the edited place whole
  // and still reports the conflict.
  const opened = { eventID: 'spa', sessionID: 'fp1', runSheetID: null };
  const stored = { eventID: 'monza', sessionID: null, runSheetID: null };
  const edited = { eventID: 'spa', sessionID: 'fp2', runSheetID: null };
  const { record, conflicts } = mergeRecord<IssueValues>({ opened, stored, edited }, issueRules);
  expect([record, conflicts.length > 0]).toEqual([edited, true]);
});

const entries = (...values: string[]) => values.map((value) => ({ value, label: value }));

test('the choices above the list become its filter', () => {
  expect(issueFilter()).toEqual({});
  // Without any argument there are no conditions, but an empty set of grid filters already gives
  // the empty frame.
  expect(issueFilter({ agGridFilters: {} })).toEqual({ _operators: {}, AND: [] });
  const filter = issueFilter({
    agGridFilters: { description: { type: 'contains', filter: 'oil' } },
    dropdownFilters: {
      tagIDs: entries('t1', 't2'),
      assigneeIDs: [],
      userEnumIssueStatusID: entries('s1', 's2'),
      seasonID: [],
      // Also those with the priorities of earlier years.
      priority: entries('PRIO2_HIGH'),
    },
    createdAfter: '2027-01-01T10:00',
  });
  // Tags become one `in`, while statuses and priorities become an OR of single matches. Empty
  // lists add nothing, and 10:00 in January is 09:00 in UTC.
  expect(filter).toEqual({
    _operators: { tagIDs: { in: ['t1', 't2'] } },
    AND: [
      { _operators: { description: { regex: '/.*oil.*/i' } } },
      { OR: [{ userEnumIssueStatusID: 's1' }, { userEnumIssueStatusID: 's2' }] },
      { OR: [{ priority: 'PRIO2_HIGH' }, { priority: 'HIGH' }] },
      { _operators: { createdAt: { gte: '2027-01-01T09:00:00.000Z' } } },
    ],
  });
  // Of a stored filter only the `issueStatus` entry goes, and the tags stay.
  const older = { issueStatus: entries('OPEN'), tagIDs: entries('t1') };
  expect(upToDate({ state: { combinedFilter: { dropdownFilters: older } }, version: 0 })).toEqual({
    dropdownFilters: { tagIDs: entries('t1') },
  });
});

// Local dates count, not spans of 24 hours. The first case runs from 23:59 on the 27th to 00:01 on
// the 29th, which is 23 hours and 2 minutes but two midnights.
test('an issue is open since so many midnights', () => {
  // The night of the 28th has 23 hours.
  expect(openSince('2027-03-27T22:59:00Z', false, new Date('2027-03-28T22:01:00Z'))).toBe('2 days');
  // By the local clock this is 00:01 on the 28th already, so no midnight lies in between.
  expect(openSince('2027-03-27T23:01:00Z', false, new Date('2027-03-28T10:00:00Z'))).toBe('0 days');
  expect(openSince('2027-03-27T23:01:00Z', true)).toBe('-');
});

/**
 * The first person has no username, which the lookup has to get past on its way to the second.
 */
const words = {
  persons: [{ _id: 'p1' }, { _id: 'p2', username: 'j.smith' }],
  teams: [{ _id: 't1', name: 'Halden Racing' }],
  statuses: orderStatuses({ userEnums: { items: statuses } }).statuses,
};

test('a workbook gives issues, whatever its cells are made of', () => {
  const rows = [
    { A: 'No.', C: 'Title' },
    { C: '<c/>' },
    {
      A: '<c s="3"><v>12</v></c>',
      B: 'Rear_x000D_\naxle_x005F_2',
      C: '<c t="s"><v>0</v></c>',
      D: '<c t="str"><f>C4</f><v>Seen twice</v></c>',
      F: 'CLOSED',
      G: '<c><f>1+2</f><v>3</v></c>',
      // 1 March 2027, 12:30
      H: '<c s="1"><v>46447.520833333336</v></c>',
      I: 'J. Smith',
      M: 'halden  racing',
      O: 'nobody',
      P: '2027-03-01T12:30:45.123Z',
    },
    { A: '13', F: 'READY TO CLOSE', G: '3 ', H: 'soon', P: '2027-03-01' },
  ];
  // The row with nothing but an empty cell gives no issue, whereas the heading is returned like
  // any other row.
  const [heading, closed, requested, ...rest] = readIssueRows(issueWorkbook(rows), words);
  expect(rest).toEqual([]);
  expect(heading).toMatchObject({ number: 'No.', description: 'Title', userEnumIssueStatusID: 'o' });
  // The number stays '12' although its format says "days", and formulas count by their stored
  // results. In the area, `_x000D_` is an escaped carriage return, which is dropped, and `_x005F_`
  // an escaped underscore. 'J. Smith' finds 'j.smith' because blanks and case don't matter, and
  // 12:30 local time is 11:30 in UTC.
  expect(closed).toEqual({
    number: '12',
    area: 'Rear\naxle_2',
    description: 'Oil leak',
    descriptionDetails: 'Seen twice',
    userEnumIssueStatusID: 'c',
    priority: 'PRIO3_MEDIUM',
    targetDate: '2027-03-01T11:30:00.000Z',
    createdByID: 'p2',
    teamIDs: ['t1'],
    assigneeIDs: [],
    closedAt: '2027-03-01T12:30:45.123Z',
    notUnderstood: ['Responsible "nobody"'],
  });
  // Priorities are looked up by the exact text, so '3' followed by a blank finds nothing. That
  // lookup gives undefined, while a text that is no date gives null.
  expect(requested).toMatchObject({ userEnumIssueStatusID: 'b', priority: undefined, targetDate: null });
  expect(requested.notUnderstood).toEqual(['Priority "3 "', 'Target Date "soon"']);
  expect(heading.notUnderstood).toEqual([]);
  // Column P has a date here, but it is read only for a closed status.
  expect(requested).not.toHaveProperty('closedAt');
});

test('a file that has no issues says why', () => {
  expect(() => readIssueRows(issueWorkbook([], 'Other'), words)).toThrow('no sheet "Global Issues List"');
  // Bytes that can't be opened fail before any sheet is looked for, with a message of their own.
  expect(() => readIssueRows(strToU8('number;title'), words)).toThrow('no workbook');
});

// A date alone is local midnight, which in July is 22:00 of the day before in UTC. A zone in the
// text takes precedence over the local one. 30 February would roll over to 2 March, and is refused
// because day 2 is not day 30.
test.each([
  ['2027-07-01', '2027-06-30T22:00:00.000Z'],
  ['2027-07-01 08:30', '2027-07-01T06:30:00.000Z'],
  ['2027-07-01T08:30:15+01:00', '2027-07-01T07:30:15.000Z'],
  ['2027-02-30', null],
  ['1899-12-30 10:00', null],
  ['01.07.2027', null],
])('the date %s', (text, instant) => expect(instantOf(text)).toBe(instant));

test('parts are looked for by the first version of their specification, whichever version is chosen', () => {
  // Both versions share the root 'gt1', but only the second one names the pump.
  const chassis = (_id: string, ...customSpecIDs: string[]) => ({
    _id,
    name: 'GT',
    version: _id,
    released: true,
    rootSpecificationID: 'gt1',
    customSpecIDs,
  });
  const custom = (_id: string, name: string, rootSpecificationID: string | null = null) => ({
    _id,
    name,
    rootSpecificationID,
  });
  const infos = {
    chassisSpecifications: { items: [chassis('gt1', 'disc1'), chassis('gt2', 'disc2', 'pump')] },
    customSpecifications: {
      items: [custom('disc1', 'Disc', 'disc1'), custom('disc2', 'Disc', 'disc1'), custom('pump', 'Pump')],
    },
  } as unknown as Parameters<typeof customSpecOffer>[0];
  const [first, second] = ['gt1', 'gt2'].map((value) => ({ label: 'GT', value }));
  const [disc, pump] = [
    { label: 'Disc', value: 'disc1' },
    { label: 'Pump', value: 'pump' },
  ];
  // With no chassis chosen, all custom specifications are offered. The two discs have the same
  // root and appear once, under 'disc1'.
  expect(customSpecOffer(infos, [])).toEqual([disc, pump]);
  expect(customSpecOffer(infos, [first])).toEqual([disc]);
  // The second version names 'disc2', yet the offer carries the root 'disc1'.
  expect(customSpecOffer(infos, [second])).toEqual([disc, pump]);
  // 'gt2' is replaced by its root, while the pump has none and stands for itself.
  expect(partSpecIDs(infos, [second, pump])).toEqual(['gt1', 'pump']);
});
