/*
 * Checks the rules for jobs without rendering anything: status and rank, old and new priorities,
 * sorting, the text of job-list files, the choices of the filter, and which jobs are done or
 * newest. The cases are small literals, cast to `never` where they don't fit the types. The filter
 * tests share one tree of series, seasons, events and sessions; the other tests bring their own
 * data.
 */
import { expect, test } from 'vitest';
import { effectiveChoice, filterOptions, sessionsOf } from './grid/job-filter.ts';
import { isDone, newestFirst } from './grid/job-rows.ts';
import { runSheetJobsFile, templateFile } from './job-list-file.ts';
import { convertJobPriorityEnum, jobPriorityRank } from './job-priorities.ts';
import { jobStatus, jobStatusRank } from './job-status.ts';
import { sortJobs } from './sortJobs.ts';

// Closed outweighs acknowledged, which outweighs cancelled, and one mark of a pair is enough.
test.each([
  [{}, 'Open', 1],
  [{ cancelledBy: { _id: 'a' } }, 'Cancelled', 1],
  [{ cancelledAt: 'now', acknowledgedAt: 'now' }, 'Acknowledged', 2],
  // Whoever closed it has left the team.
  [{ closedAt: 'now', closedBy: null, acknowledgedAt: 'now' }, 'Closed', 3],
  [{ closedBy: { _id: 'a' } }, 'Closed', 3],
])('the marks %j make a job %s', (marks, status, rank) => {
  expect([jobStatus(marks), jobStatusRank(marks)]).toEqual([status, rank]);
});

test('older priorities are read and sorted like those of today', () => {
  // PRIO9_NEW isn't among the options: it is passed on unchanged, but has no older name and so
  // becomes NONE, and it ranks with none at 4.
  const both = [undefined, '', 'HIGH', 'PRIO2_HIGH', 'PRIO9_NEW', 'ODD'] as never[];
  const written = ['PRIO5_NONE', 'PRIO5_NONE', 'PRIO2_HIGH', 'PRIO2_HIGH', 'PRIO9_NEW', 'PRIO5_NONE'];
  expect(both.map((value) => convertJobPriorityEnum(value))).toEqual(written);
  const older = ['NONE', 'NONE', 'HIGH', 'HIGH', 'NONE', 'NONE'];
  expect(both.map((value) => convertJobPriorityEnum(value, true))).toEqual(older);
  expect(both.map((priority) => jobPriorityRank({ priority }))).toEqual([4, 4, 1, 1, 4, 4]);
});

test('jobs without a number are last, then first, and equal ones stay as they were', () => {
  // A missing index counts as Number.MAX_VALUE, so a and d are last upwards and first downwards.
  // All four jobs are open, so StatusDesc moves none of them.
  const jobs = [{ _id: 'a' }, { _id: 'b', index: 2 }, { _id: 'c', index: 0 }, { _id: 'd' }];
  const ids = (order: Parameters<typeof sortJobs>[1]) => sortJobs(jobs, order).map(({ _id }) => _id);
  expect(['IndexAsc', 'IndexDesc', 'StatusDesc'].map((order) => ids(order as never).join(''))).toEqual([
    'cbad',
    'adbc',
    'abcd',
  ]);
});

test('a job-list file has every key, and nothing that belongs to one run', () => {
  const subTask = { description: 'Front', index: 1, closedAt: 'now' };
  const job = { _id: 'a', description: 'Wheels', priority: 'HIGH' as const, assigneeIDs: ['x'], subTasks: [subTask] };
  const shared = { priority: null, assigneeIDs: null };
  const jobs = [
    {
      index: null,
      description: 'Wheels',
      priority: 'HIGH',
      assigneeIDs: ['x'],
      subTasks: [{ index: 1, description: 'Front', ...shared }],
    },
  ];
  // Compared as text, so the order of the keys counts as well. The `_id` and `closedAt` from above
  // must not appear in it.
  const file = JSON.stringify({ index: null, title: 'From Runsheet', jobs });
  expect(runSheetJobsFile([null, job])).toBe(file);
  const template = {
    index: 3,
    title: 'Start',
    jobs: [
      { ...job, index: 2 },
      { ...job, index: null },
    ] as never,
  };
  // Templates are sorted on export: the missing index counts as 0 and goes before 2.
  expect(JSON.parse(templateFile(template)).jobs.map(({ index }: { index: number }) => index)).toEqual([null, 2]);
});

const session = (_id: string) => ({ _id, name: _id, shortName: _id });
const event = (_id: string, ...sessions: string[]) => ({
  _id,
  name: _id,
  tEventStart: null,
  sessions: sessions.map(session),
});
/**
 * The two seasons of `gt` have one car each and `fe` has none, so the cars offered show which
 * seasons a choice has reached.
 */
const all = [
  {
    _id: 'gt',
    name: 'GT',
    seasons: [
      { _id: '26', name: '2026', contestants: [{ _id: 'car7', startNumber: '7' }], events: [event('kar', 'fp', 'q')] },
      { _id: '27', name: '2027', contestants: [{ _id: 'car8', startNumber: '8' }], events: [event('ser', 'fp2')] },
    ],
  },
  { _id: 'fe', name: 'FE', seasons: [{ _id: 'fe26', name: '2026', contestants: [], events: [event('adl', 'e')] }] },
];

test.each([
  [{}, [], []],
  [{ contestantIDs: ['car7'] }, [], []],
  [{ raceSeriesIDs: ['gt'] }, ['fp', 'q', 'fp2'], ['GT - 2026 - 7', 'GT - 2027 - 8']],
  [{ raceSeriesIDs: ['gt'], eventIDs: ['kar'] }, ['fp', 'q'], ['GT - 2026 - 7']],
  [{ seasonIDs: ['27'], raceSeriesIDs: ['gt'] }, ['fp2'], ['GT - 2027 - 8']],
  [{ sessionIDs: ['q', 'e'] }, ['q', 'e'], ['GT - 2026 - 7']],
])('the choice %j means these sessions, and offers these cars', (filters, sessions, cars) => {
  expect(sessionsOf(all, filters)).toEqual(sessions);
  expect(filterOptions(all, filters).contestants.map(({ label }) => label)).toEqual(cars);
});

test('places chosen above own jobs before they narrowed them are forgotten', () => {
  // Without `narrowsOwnJobs` the session is dropped and `hideClosed` stays; with it the choice is
  // kept whole.
  const chosen = { dropdownFilters: { sessionIDs: ['fp'], hideClosed: true } };
  expect(effectiveChoice(chosen)).toEqual({ dropdownFilters: { hideClosed: true } });
  const present = { ...chosen, narrowsOwnJobs: true };
  expect([effectiveChoice(present), effectiveChoice(undefined)]).toEqual([present, undefined]);
});

test('a closed job stays in sight while one has something to do below it', () => {
  const job = (...subTasks: object[]) => ({ closedAt: 'now', subTasks }) as never;
  // An acknowledged sub-task of one's own still needs closing. Closed or cancelled ones don't
  // count, nor does an open one of somebody else.
  const mine = { assigneeIDs: ['me'] };
  expect(isDone(job({ ...mine, acknowledgedAt: 'now' }), 'me')).toBe(false);
  expect(
    isDone(job({ ...mine, closedAt: 'now' }, { ...mine, cancelledAt: 'now' }, { assigneeIDs: ['you'] }), 'me'),
  ).toBe(true);
  // Of nobody in particular.
  expect(isDone(job({ assigneeIDs: null }, mine))).toBe(true);
});

test('the newest jobs come first, and a checklist that was added at once stays in its order', () => {
  // Entries 1 and 2 are 10 ms apart, on either side of a full second. They keep their given order
  // although 2 is newer, while the days run backwards.
  const at = ['05-01T08:00:00.100', '05-02T07:59:59.999', '05-02T08:00:00.009', '05-03T08:00:00.000'];
  const jobs = at.map((time, _id) => ({ _id, createdAt: `2026-${time}Z` })) as never;
  expect(newestFirst(jobs).map(({ _id }) => _id)).toEqual([3, 1, 2, 0]);
});
