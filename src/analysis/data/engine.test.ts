/*
 * Runs a page's engine against a fake server, local cache and socket. A test fills `server.runs`,
 * opens a page with what the cache is to hold, then acts through the store's operations or `push`
 * and polls the state until it settles. `server.asked` records the requests, so tests can also
 * check what was read and in which order. The hooks give each test a new person and four runs, r1
 * to r4, and close the page afterwards.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { queryClient } from '../../api/queryClient.ts';
import { getOverviewEngine } from './engine.ts';
import type { OverviewData } from './overview-data.ts';
import type { PageState } from './page.ts';

/** What the server has, what it was asked, and what it answers only later. */
const server = {
  runs: {} as Record<string, object>,
  lists: {} as Record<string, string[]>,
  asked: [] as [name: string, variables: Record<string, never>][],
  wait: undefined as Promise<void> | undefined,
};
const items = (list: object[]) => ({ items: list });
/**
 * Ids the server doesn't have are left out of the answer, which is how a deleted run shows.
 */
const runsOf = (ids: string[] = []) => items(ids.filter((id) => server.runs[id]).map((id) => server.runs[id]));
const runsIn = (sessionIDs: string[]) =>
  items(Object.values(server.runs).filter((run) => sessionIDs.includes(eventOf(run))));
const answers: Record<string, (variables: Record<string, never>) => unknown> = {
  GetRunSheetsForOverviewsWithAllKpi: ({ ids }) => ({ runSheets: runsOf(ids) }),
  GetRunSheetIDsForSessionAndContestant: ({ contestantID }) => ({
    runSheets: items((server.lists[contestantID] ?? []).map((_id) => ({ _id }))),
  }),
  // Each event has one session with the same id as the event.
  GetSessionIDsforSelectedEventsForOverviewPage: ({ eventIDs }) => ({
    events: items((eventIDs as string[]).map((id) => ({ sessionIDs: [id] }))),
  }),
  GetRunSheetListForEventSelectionForOverviewPage: ({ sessionIDs }) => ({ runSheets: runsIn(sessionIDs) }),
  // Every event asked about gets a session, and every result is said to exist, so in this answer
  // only runs can turn out deleted.
  CheckDataUpdatedAtForOverviewPage: ({ eventIDs, runSheetIDs, simResultIDs }) => ({
    sessions: items((eventIDs as string[]).map((id) => ({ _id: id, eventID: id }))),
    runSheets: runsOf(runSheetIDs),
    simResults: items((simResultIDs as string[]).map((_id) => ({ _id }))),
  }),
  GetUpdatedDataForInitializationForOverviewPage: ({ runSheetIDs, sessionIDs }) => ({
    updatedRunSheets: runsOf(runSheetIDs),
    allowedRunSheetsForSelectedSessions: runsIn(sessionIDs),
  }),
  GetSetupsForDashboardRefresh: () => ({ carSetupsMany: [] }),
  GetSimResultForOverview: ({ id }) => ({ simResult: { _id: id, runSheetID: 'r1' } }),
};
vi.mock('../../api/fetcher.ts', () => ({
  fetcher: (document: string, variables: Record<string, never>) => async () => {
    const name = /(?:query|mutation) (\w+)/.exec(document)?.[1] ?? '';
    server.asked.push([name, variables]);
    // The answer is copied before the wait, so changes to `server` during the wait don't reach it.
    const answer = structuredClone(answers[name](variables));
    await server.wait;
    return answer;
  },
}));

const cached: { choices: Partial<PageState>; records: Partial<PageState> } = { choices: {}, records: {} };
vi.mock('./local-cache.ts', () => ({
  createLocalCache: () => ({
    readChoices: async () => cached.choices,
    readRecords: async () => ({ loadedRunSheets: {}, ownSimResults: {}, ...cached.records }),
    // Nothing is saved, so a page finds only what its test put into `cached`.
    keep() {},
  }),
}));

const listeners = new Map<string, (message: { data: object }) => void>();
vi.mock('../../api/subscriptions.ts', () => ({
  isInReach: async () => true,
  subscriptionClient: {
    subscription: (query: string, variables: object = {}) => ({
      subscribe(next: (message: { data: object }) => void) {
        // A key is the name and the first variable, such as "Overview_RunSheetUpdated r1", or the
        // name alone without variables. A second subscriber to a key replaces the first.
        const key = [/subscription (\w+)/.exec(query)?.[1], ...Object.values(variables).slice(0, 1)].join(' ');
        listeners.set(key, next);
        return { unsubscribe: () => listeners.delete(key) };
      },
    }),
  },
}));
const push = (subscription: string, data: object) => listeners.get(subscription)?.({ data });

const T0 = '2026-06-06T12:00:00Z';
const T1 = '2026-06-06T12:01:00Z';
/**
 * The run number comes from the id: r4 is run 4, n12 is run 12. `more` overrides any field.
 */
const run = (_id: string, more = {}) => ({
  _id,
  updatedAt: T0,
  contestantID: 'car',
  sessionID: 'event',
  laps: [],
  info: null,
  setup: null,
  NRunTiming: Number(_id.slice(1)),
  contestant: { _id: 'car', hidden: false, startNumber: '7' },
  session: { _id: 'event', name: 'FP1', event: { _id: 'event' } },
  ...more,
});
const eventOf = (one: object) => (one as ReturnType<typeof run>).session._id;
const option = (value: string) => ({ label: value, value });

let close = () => {};
/** Nobody finds what somebody else has loaded. */
const visitor = vi.hoisted(() => ({ person: 0 }));
vi.mock('../../api/cacheOwner.ts', () => ({
  cacheOwner: () => ['1', 'server', `${visitor.person}`],
  whenPersonChanges() {},
}));

/** A page that somebody opens, with what this machine has kept of it. */
function openPage(choices: Partial<PageState> = {}, records: Partial<PageState> = {}) {
  // The cache is filled before the engine opens. What comes back is a getter, so `state()` gives
  // the current state each time.
  Object.assign(cached, { choices, records });
  const engine = getOverviewEngine('kpiDashboard');
  close = engine.open();
  return engine.store.getState;
}
/**
 * Sorted as text, so the order of arrival doesn't matter; n10 comes before n2.
 */
const loaded = (state: OverviewData) => Object.keys(state.loadedRunSheets).sort();

beforeEach(() => {
  visitor.person++;
  Object.assign(server, { runs: {}, lists: {}, asked: [], wait: undefined });
  for (const id of ['r1', 'r2', 'r3', 'r4']) server.runs[id] = run(id);
  localStorage.clear();
  sessionStorage.clear();
});
afterEach(() => {
  close();
  queryClient.clear();
  vi.useRealTimers();
});

test('what is chosen and pushed during the first load stays', async () => {
  let answer = () => {};
  server.wait = new Promise((resolve) => {
    answer = resolve;
  });
  const held = { runSheet: run('r1'), NRunConsecutive: 1, simResults: {} };
  const state = openPage(
    { selectedEvents: [option('old')], selectedRuns: [option('r1'), option('lost')] },
    { loadedRunSheets: { r1: held } as never },
  );
  // Once the check is asked, its answer is fixed with r1 at T0. What follows happens while it is
  // under way.
  await expect.poll(() => server.asked.map(([name]) => name)).toContain('CheckDataUpdatedAtForOverviewPage');
  server.runs.r1 = run('r1', { updatedAt: T1, info: 'answered' });
  void state().setSelectedEvents([...state().selectedEvents, option('event')]);
  push('Overview_RunSheetUpdated r1', { runSheetUpdated: run('r1', { updatedAt: T1, info: 'pushed' }) });
  answer();
  await expect.poll(() => state().dataIsLoading).toBe(false);
  expect(state().selectedEvents.map(({ value }) => value)).toEqual(['old', 'event']);
  // The server doesn't know 'lost', so it leaves the selection.
  expect(state().selectedRuns.map(({ value }) => value)).toEqual(['r1']);
  // These come from the event chosen during the wait, whose session has all four runs.
  expect(state().availableRunsForTree.map(({ _id }) => _id)).toEqual(['r1', 'r2', 'r3', 'r4']);
  expect(state().loadedRunSheets.r1.runSheet.info).toBe('pushed');
});

test('the selected run and the one before it come first, then the others of the car', async () => {
  const ids = Array.from({ length: 12 }, (_, index) => `n${index + 1}`);
  for (const id of ids) server.runs[id] = run(id);
  server.lists.car = ids;
  const state = openPage();
  state().setPrimarySelection({ sessionID: 'event', contestantID: 'car', runSheetID: 'n5' });
  await expect.poll(() => loaded(state())).toEqual(ids.toSorted());
  const batches = server.asked.filter(([name]) => name === 'GetRunSheetsForOverviewsWithAllKpi');
  // Only n4 and n5 must be in the first batch; others may be with them, in any order.
  expect(batches[0][1].ids).toEqual(expect.arrayContaining(['n4', 'n5']));
  expect(state().loadedRunSheets.n5.color).toBe('#0077ff');
  // Nothing else selects these runs, so clearing the main selection empties the page.
  state().setPrimarySelection({ contestantID: null, runSheetID: null });
  await expect.poll(() => loaded(state())).toEqual([]);
});

test('while the code of a page still loads, only its first runs are read, and leaving it ends everything', async () => {
  const ids = Array.from({ length: 40 }, (_, index) => `n${index + 1}`);
  for (const id of ids) server.runs[id] = run(id);
  let showPage = () => {};
  const code = new Promise<void>((resolve) => {
    showPage = resolve;
  });
  Object.assign(cached, { choices: { selectedRuns: ids.map(option) }, records: {} });
  const engine = getOverviewEngine('kpiDashboard');
  // Until `code` resolves, nine of the 40 runs are read, in one request. The other 31 follow once
  // the page is open and its code is there.
  engine.openEarly(code);
  await expect.poll(() => loaded(engine.store.getState())).toHaveLength(9);
  expect(server.asked.filter(([name]) => name === 'GetRunSheetsForOverviewsWithAllKpi')).toHaveLength(1);
  close = engine.open();
  showPage();
  await expect.poll(() => loaded(engine.store.getState())).toHaveLength(40);
  close();
  // Unsubscribing deletes a key, so an empty map shows that no subscription outlived the page.
  expect([...listeners]).toEqual([]);
});

test('a deleted run is selected nowhere, and the next run of a car is where all others are', async () => {
  const state = openPage({ selectedRuns: ['r1', 'r2', 'r3', 'r4'].map(option) });
  await state().setSelectedEvents([option('event')]);
  state().setPrimarySelection({ runSheetID: 'r2' });
  await expect.poll(() => loaded(state())).toHaveLength(4);
  // Taken from the server first, so that no later read can bring r2 back.
  delete server.runs.r2;
  push('Overview_RunSheetRemoved', { runSheetRemoved: { _id: 'r2' } });
  expect(state().primarySelection.runSheetID).toBeNull();
  server.runs.r5 = run('r5');
  // r1, r3 and r4, all other runs of the car, are selected, so r5 joins them.
  push('Overview_RunSheetAdded', { runSheetAdded: run('r5') });
  await expect.poll(() => loaded(state())).toEqual(['r1', 'r3', 'r4', 'r5']);
  // Without r1 the car is no longer selected as a whole, so r6 appears in the tree but not among
  // the selected runs.
  state().setSelectedRuns((runs) => runs.slice(1));
  const setup = { _id: 's6', setupInfo: 'Quali' };
  push('Overview_RunSheetAdded', { runSheetAdded: run('r6', { setup }) });
  await expect.poll(() => state().availableRunsForTree.find(({ _id }) => _id === 'r6')).toMatchObject({ setup });
  expect(state().selectedRuns.map(({ value }) => value)).toEqual(['r3', 'r4', 'r5']);
});

const tree = (state: OverviewData) =>
  state.availableRunsForTree.map(({ _id, NRunTiming, session }) => `${_id} ${session?.name} ${NRunTiming}`);

test('a run that began while the page was closed is where all others of its car are, and names follow', async () => {
  const car8 = { contestantID: 'car8', contestant: { _id: 'car8', startNumber: '8' } };
  server.runs.r3 = run('r3', car8);
  server.runs.r4 = run('r4', car8);
  const state = openPage();
  await state().setSelectedEvents([option('event')]);
  // Both runs of `car` are selected but only r3 of `car8`, so of the runs added later r5 joins and
  // r6 doesn't.
  state().setSelectedRuns(['r1', 'r2', 'r3'].map(option));
  await expect.poll(() => loaded(state())).toHaveLength(3);
  close();
  // Nothing about the runs themselves has changed.
  const session = { _id: 'event', name: 'Warm-up', event: { _id: 'event' } };
  const contestant = { _id: 'car', hidden: false, startNumber: '77' };
  // `updatedAt` stays T0, so the new names have to arrive without a later time on any run.
  for (const id of ['r1', 'r2', 'r5']) server.runs[id] = run(id, { session, contestant });
  for (const id of ['r3', 'r4', 'r6']) server.runs[id] = run(id, { session, ...car8 });
  close = getOverviewEngine('kpiDashboard').open();
  await expect.poll(() => loaded(state())).toEqual(['r1', 'r2', 'r3', 'r5']);
  const names = Object.values(state().loadedRunSheets).map(
    ({ runSheet }) => `${runSheet.session?.name} ${runSheet.contestant?.startNumber}`,
  );
  expect(names.sort()).toEqual(['Warm-up 77', 'Warm-up 77', 'Warm-up 77', 'Warm-up 8']);
});

test('the tree follows runs that get another number or session', async () => {
  const state = openPage();
  await state().setSelectedEvents([option('event')]);
  state().setSelectedRuns([option('r4')]);
  await expect.poll(() => loaded(state())).toEqual(['r4']);
  // Somebody puts a run between the others.
  server.runs.r3 = run('r3', { NRunTiming: 4 });
  server.runs.r4 = run('r4', { NRunTiming: 5 });
  server.runs.r5 = run('r5', { NRunTiming: 3 });
  // Only r5 is pushed; the new numbers of r3 and r4 have to come from reading the server's list
  // again.
  push('Overview_RunSheetAdded', { runSheetAdded: server.runs.r5 });
  await expect.poll(() => tree(state())).toEqual(['r1 FP1 1', 'r2 FP1 2', 'r3 FP1 4', 'r4 FP1 5', 'r5 FP1 3']);
  const session = { _id: 'quali', name: 'Quali', event: { _id: 'event' } };
  // The server's own r4 still says FP1 and 5, so the tree must take the new values from the
  // message.
  push('Overview_RunSheetUpdated r4', { runSheetUpdated: run('r4', { sessionID: 'quali', session, NRunTiming: 1 }) });
  await expect.poll(() => tree(state())[3]).toBe('r4 Quali 1');
});

test('a run whose simulations are shown stays when the selection moves on', async () => {
  const state = openPage();
  state().setPrimarySelection({ runSheetID: 'r1' });
  // The fake server says that s1 belongs to r1, so r1 is kept when the selection moves to r2.
  await state().loadSimulation({ _id: 's1' }, true, 'A');
  await expect.poll(() => state().loadedSimResults.s1?.color).toBe('#0077ff');
  state().setPrimarySelection({ runSheetID: 'r2' });
  expect(state().selectedRuns.map(({ value }) => value)).toEqual(['r1']);
  state().unloadSimulation('s1');
  state().setPrimarySelection({ runSheetID: 'r3' });
  expect(state().selectedRuns.map(({ value }) => value)).toEqual(['r1']);
  expect(state().loadedSimResults.s1.color).toBeUndefined();
});

test('a result that has finished takes the place of the last one of its type, one that runs does not', async () => {
  const result = (_id: string, status: string, updatedAt: string) => ({
    _id,
    simType: 'KINEMATICS',
    status,
    updatedAt,
  });
  // `new` has the later time but is still running, so `old` is shown at first.
  server.runs.r1 = run('r1', { simResults: [result('old', 'COMPLETE', T0), result('new', 'RUNNING', T1)] });
  const state = openPage({ selectedRuns: [option('r1')] });
  const shown = () => state().loadedRunSheets.r1?.simResults.KINEMATICS?._id;
  await expect.poll(() => shown()).toBe('old');
  const simResults = [result('old', 'COMPLETE', T0), result('new', 'COMPLETE', T1)];
  // The run's own `updatedAt` is T0 as before; only the status of the result differs.
  push('Overview_RunSheetUpdated r1', { runSheetUpdated: run('r1', { simResults }) });
  await expect.poll(() => shown()).toBe('new');
});

test('setups that change again and again are read once they rest, and at the latest after five seconds', async () => {
  for (const id of ['r1', 'r2'])
    server.runs[id] = run(id, { setupID: `s${id}`, setup: { _id: `s${id}`, updatedAt: T0 } });
  const state = openPage({ selectedRuns: [option('r1'), option('r2')] });
  await expect.poll(() => loaded(state())).toEqual(['r1', 'r2']);
  const reads = () =>
    server.asked.filter(([name]) => name === 'GetSetupsForDashboardRefresh').map(([, { ids }]) => ids);
  const change = (_id: string, updatedAt = T1) =>
    push('SetupChangedInSessionsForDashboard car', { carSetupChangedInSessions: { _id, updatedAt } });
  // Loading was done on the real clock; from here time moves only by `advanceTimersByTime`.
  vi.useFakeTimers();
  // The held setup already has T0, so this message leads to no read.
  change('sr1', T0);
  vi.advanceTimersByTime(2_000);
  expect(reads()).toEqual([]);
  // Changes come at 0, 1 and 2 s, and 3 s have passed at the end: one second of rest isn't enough,
  // one and a half are. Both ids go in one read, sr1 only once.
  for (const id of ['sr1', 'sr2', 'sr1']) {
    change(id);
    vi.advanceTimersByTime(1_000);
  }
  expect(reads()).toEqual([]);
  vi.advanceTimersByTime(500);
  expect(reads()).toEqual([['sr1', 'sr2']]);
  // With a change every second the setup never rests long enough, so this read comes from the
  // limit of five seconds. The fake server returned no setups, so sr1 is still held at T0 and T1
  // still counts as newer.
  for (let second = 0; second < 6; second++) {
    change('sr1');
    vi.advanceTimersByTime(1_000);
  }
  expect(reads()).toHaveLength(2);
});
