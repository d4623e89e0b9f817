/*
 * Checks how the next run of a contestant is created and how it gets the jobs of a template, with
 * a stubbed `fetch` in place of the server. The stub reads the operation's name out of the query
 * text, answers from the tables `previous`, `latest` and `templates`, and notes in `writes` what
 * carries a `record` or `records`. The tests call the real functions and compare their results and
 * `writes` with what is expected.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { addTemplateJobsToRunSheet, createNextRunSheet } from './createNextRunSheet.ts';

type Run = { _id: string; sessionID: string; selectedJobListTemplateID?: string };

/** The sessions before each session, and the latest run of each contestant in each session. */
let previous: Record<string, string>;
let latest: Record<string, Run>;
const templates: Record<string, object[]> = {
  empty: [],
  wheels: [
    { description: 'Wheels', index: 4, priority: 'HIGH', assigneeIDs: ['marta'], subTasks: [{ description: 'Nuts' }] },
    { description: null },
  ],
};
const writes: { name: string; variables: object }[] = [];

beforeEach(() => {
  previous = {};
  latest = {};
  // The stub and the tests share this one array, so it is emptied in place.
  writes.length = 0;
  vi.stubGlobal('fetch', async (_: string, { body }: { body: string }) => {
    const { query, variables } = JSON.parse(body);
    const name = /(?:query|mutation) (\w+)/.exec(query)?.[1] ?? '';
    const { sessionIDs, contestantIDs, sessionID, record, records } = variables;
    if (record || records) writes.push({ name, variables });
    // An array of one id turns into that id within a template string, so ['car7'] and ['Q'] give
    // the key 'car7 Q'. All answers are built for each request, hence the `?.` on `record`, which
    // the queries don't send.
    const data: Record<string, object> = {
      GetRunSheetAndSetupIDsBySessionsIDs: { runSheets: { items: [latest[`${contestantIDs} ${sessionIDs}`]] } },
      GetPreviousSessionForSession: { session: { prevSessionID: previous[sessionID] ?? null } },
      AddRunSheet: { addRunSheet: { recordId: `first of ${record?.contestantID}` } },
      GetTemplateJobListByID: { templateJobList: { jobs: templates[variables.id] } },
      IncrementRunSheet: { incrementRunSheet: { runSheet: { _id: `after ${variables.prevRunSheetID}` } } },
    };
    return Response.json({ data: data[name] });
  });
});

// The search goes from Q to FP2 and FP1 and meets Q again, which it has visited. It ends there
// without a run, so a first one is added.
test('the first run of all, though the sessions before lead round in a circle', async () => {
  previous = { Q: 'FP2', FP2: 'FP1', FP1: 'Q' };
  expect(await createNextRunSheet('car7', 'Q')).toEqual({ newRunSheetID: 'first of car7' });
  const record = { contestantID: 'car7', sessionID: 'Q', NRun: 1, NRunTiming: 1 };
  expect(writes).toEqual([{ name: 'AddRunSheet', variables: { record } }]);
});

test.each([
  ['in the same session the server counts on', 'Q', { sessionID: 'Q', selectedJobListTemplateID: 'jobs' }],
  [
    'in the next session the count begins anew',
    'R',
    { sessionID: 'R', selectedJobListTemplateID: 'jobs', NRun: 1, NRunTiming: 1 },
  ],
])('a run continues the last one: %s', async (_, session, record) => {
  // No run is stored for R, so the search for it steps back to Q and finds run3 there. For Q
  // itself this link isn't needed.
  previous = { R: 'Q' };
  latest = { 'car7 Q': { _id: 'run3', sessionID: 'Q', selectedJobListTemplateID: 'jobs' } };
  expect(await createNextRunSheet('car7', session)).toMatchObject({ newRunSheetID: 'after run3' });
  expect(writes).toEqual([{ name: 'IncrementRunSheet', variables: { prevRunSheetID: 'run3', record } }]);
});

// All three calls begin before an answer has come, so the third finds the promise of the first and
// shares it: three results, but two writes.
test('two cars at once get a run each, and a second click none', async () => {
  const made = await Promise.all(['car7', 'car8', 'car7'].map((car) => createNextRunSheet(car, 'Q')));
  expect(made.map(({ newRunSheetID }) => newRunSheetID)).toEqual(['first of car7', 'first of car8', 'first of car7']);
  expect(writes).toHaveLength(2);
});

// The empty template causes no write at all. In the other one, the second job has no index and
// takes its place, 1, while its null description becomes an empty text.
test('a run gets the jobs of a template', async () => {
  await addTemplateJobsToRunSheet('run4', 'empty');
  await addTemplateJobsToRunSheet('run4', 'wheels');
  const nuts = { description: 'Nuts', index: 0, assigneeIDs: [] };
  const wheels = { description: 'Wheels', index: 4, priority: 'HIGH', assigneeIDs: ['marta'], subTasks: [nuts] };
  const unnamed = { description: '', index: 1, assigneeIDs: [], subTasks: [] };
  const records = [wheels, unnamed].map((job) => ({ ...job, runSheetID: 'run4' }));
  expect(writes).toEqual([{ name: 'AddJobListToRunsheetFromTemplate', variables: { records } }]);
});
