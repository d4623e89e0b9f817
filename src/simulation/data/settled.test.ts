/*
 * Plays the part of the page in memory and checks its state after changes to the slots, ticks and
 * records. Most of the tests go through one `update`, which merges the change and hands the new
 * and the old state to `settled`, so they see slots, views, ticks and records together as they
 * follow from each other. What the server would say is given by hand through `answer`. The last
 * test needs no state and calls `withUserSetups` directly.
 */
import { expect, test, vi } from 'vitest';
import { initialOverview } from '../../analysis/data/overview-data.ts';
import { settled } from './settled.ts';
import { noAmbientConditions, type SimulationData } from './simulation-data.ts';
import { slotOperations } from './slot-operations.ts';
import { emptyRunSlots, emptySetupSlots, newSetupSlot, type SlotResult, withUserSetups } from './slots.ts';
import { takeInSlots } from './takeInSlots.ts';
import { treeOperations } from './tree-operations.ts';

// Vitest moves this above the imports, so whatever imports the database module gets an empty one
// and the real one never runs.
vi.mock('../../frame/base/dashboardDatabase.ts', () => ({}));

const T0 = '2026-06-06T12:00:00Z';
const T1 = '2026-06-06T12:01:00Z';
const result = (_id: string, carSetupID: string, status = 'COMPLETE', updatedAt = T0) =>
  ({ _id, carSetupID, status, updatedAt, createdAt: T0 }) as SlotResult;
const run = (_id: string, setupID: string) => ({ _id, setupID, session: { event: { _id: 'event' } } }) as never;
const setup = (_id: string, updatedAt = T0) => ({ _id, updatedAt }) as never;
const option = (value: string) => ({ label: value, value });

/** The page's state with its operations, as the engine runs them */
function page() {
  let state = {
    ...initialOverview,
    runSlots: emptyRunSlots,
    setupSlots: emptySetupSlots,
    runsOfEvents: [],
    runs: {},
    setups: {},
    results: {},
    heldChannels: {},
    ambientConditions: noAmbientConditions,
  } as unknown as SimulationData;
  // A function gets the newest state, and `settled` needs the old one beside the new to tell that
  // a result has just finished.
  const update = (change: object | ((state: SimulationData) => object)) => {
    const fields = typeof change === 'function' ? change(state) : change;
    state = settled({ ...state, ...fields }, state);
  };
  const store = { getState: () => state } as never;
  // `before` is taken at the call, so by default nothing counts as pushed since the question. An
  // older state passed here plays a slow answer.
  const answer = (runs: object[], setups: object[], results: object[], before = state) =>
    update((now) => takeInSlots(now, { runs, setups, results } as never, { before, gone: new Set() }));
  // `now` is a function because `state` is replaced at each change; a value taken out here would
  // stay the first one.
  return { ...slotOperations(update), ...treeOperations({ store, update }), update, answer, now: () => state };
}
const shown = (slot: SimulationData['runSlots'][number]) =>
  Object.entries(slot?.views ?? {}).map(([id, { show }]) => `${id} ${show}`);

test('ticks and slots are the same thing, whatever is ticked while a run still loads', () => {
  const { setSelectedRuns, now } = page();
  const ids = () => now().runSlots.map((slot) => slot?.runSheetID);
  // No answer comes in this test, so the ticks have to follow from the slots alone, without any
  // record of a run.
  setSelectedRuns(['r1', 'r2', 'r3'].map(option));
  setSelectedRuns((runs) => runs.filter(({ value }) => value !== 'r2'));
  setSelectedRuns((runs) => [...runs, option('r4')]);
  // Without r2, index 1 is empty and r4 takes it with the second colour; r3 doesn't move up. The
  // ticks follow the order of the slots, not that of ticking.
  expect(ids().slice(0, 4)).toEqual(['r1', 'r4', 'r3', undefined]);
  expect(now().runSlots[1]?.color).toBe('#f03333');
  expect(now().selectedRuns.map(({ value }) => value)).toEqual(['r1', 'r4', 'r3']);
});

test('what was there begins hidden, what finishes later shows, and then stays as the person leaves it', () => {
  const { setSelectedRuns, setShowHideSimResult, answer, update, now } = page();
  setSelectedRuns([option('r1'), option('r2')]);
  // Both runs have the same setup.
  const runs = [run('r1', 's'), run('r2', 's')];
  // The slots have no views before this answer, so even the finished result begins hidden.
  answer(runs, [setup('s')], [result('old', 's'), result('new', 's', 'QUEUED')]);
  expect(now().runSlots.slice(0, 2).map(shown)).toEqual([
    ['old false', 'new false'],
    ['old false', 'new false'],
  ]);
  const push = (one: SlotResult) => update(({ results }) => ({ results: { ...results, [one._id]: one } }));
  // This one had a view and was QUEUED in the state before, so finishing shows it. The next has no
  // view yet while the slot already has others, so it shows at once.
  push(result('new', 's', 'COMPLETE', T1));
  push(result('custom', 's'));
  expect(now().runSlots.slice(0, 2).map(shown)).toEqual([
    ['old false', 'new true', 'custom true'],
    ['old false', 'new true', 'custom true'],
  ]);
  setShowHideSimResult('new', false);
  // It was COMPLETE before this push too, so it doesn't count as finishing again and stays hidden.
  push({ ...result('new', 's', 'COMPLETE', T1), name: 'Renamed' });
  expect(shown(now().runSlots[0])).toContain('new false');
});

test('an answer takes out what is gone, and no older state comes over what was pushed since', () => {
  const { setSelectedRuns, answer, update, now } = page();
  setSelectedRuns([option('r1'), option('r2')]);
  const runs = [run('r1', 's1'), run('r2', 's2')];
  const setups = [setup('s1'), setup('s2')];
  answer(runs, setups, [result('a', 's1'), result('b', 's1')]);
  // The state at the time of asking. Below, b is replaced and c added before the answer to it
  // arrives.
  const asked = now();
  const pushed = result('b', 's1', 'COMPLETE', T1);
  update(({ results }) => ({ results: { ...results, b: pushed, c: result('c', 's1') } }));
  // The answer lacks a, which hasn't changed since the question, so it goes. The pushed b wins
  // over the answered one, and c stays although the answer doesn't know it. Without its run, the
  // slot of r2 is emptied and its tick goes too.
  answer([runs[0]], [setups[0]], [result('b', 's1')], asked);
  expect(now().results).toEqual({ b: pushed, c: result('c', 's1') });
  expect(now().selectedRuns).toEqual([option('r1')]);
  // The run gets another setup, whose results nobody has read yet.
  update(({ runs }) => ({ runs: { ...runs, r1: run('r1', 's3') } }));
  // Views stay missing until the setup s3 has been read. No slot has s1 any more, so its results
  // are dropped.
  expect(now().runSlots[0]).toMatchObject({ setupID: 's3', views: undefined });
  expect(now().results).toEqual({});
});

test('slots keep their colours where they go, and results theirs until the slot gets a new one', () => {
  const { setSelectedRuns, answer, shuffleRunSlots, swapRunSlots, updateSimResultColor, updateSlotColor, now } = page();
  setSelectedRuns(['r1', 'r2', 'r3', 'r4'].map(option));
  const ids = ['r1', 'r2', 'r3', 'r4'];
  answer(
    ids.map((id) => run(id, `s${id}`)),
    ids.map((id) => setup(`s${id}`)),
    [result('a', 'sr1')],
  );
  const places = () =>
    now()
      .runSlots.map((slot) => slot?.runSheetID)
      .slice(0, 4);
  swapRunSlots(0, 3);
  expect(places()).toEqual(['r4', 'r2', 'r3', 'r1']);
  expect(now().runSlots[3]?.color).toBe('#66b100');
  shuffleRunSlots(0, 3);
  // r4 is taken out of index 0 and put in at index 3, so the others move up by one and r1 is now
  // at index 2.
  expect(places()).toEqual(['r2', 'r3', 'r1', 'r4']);
  updateSimResultColor('runSlots', 2, 'a', 'red');
  expect(now().runSlots[2]?.views?.a.color).toBe('red');
  updateSlotColor('runSlots', 2, 'blue');
  expect(now().runSlots[2]).toMatchObject({ color: 'blue', views: { a: { show: false } } });
  // `toMatchObject` lets additional fields pass, so the lost colour of the result needs a check of
  // its own.
  expect(now().runSlots[2]?.views?.a.color).toBeUndefined();
});

// Each row has the setups in the slots, the ids on offer with the newest last, and the setups
// expected afterwards.
test.each([
  ['two empty slots take the newest two', [null, null], ['a', 'b', 'c'], ['b', 'c']],
  ['a filled one stays', ['x', null], ['a', 'x', 'b'], ['x', 'b']],
  ['nothing stands in both', [null, 'b'], ['a', 'b'], ['a', 'b']],
  ['there may be too few', [null, null], ['a'], ['a', undefined]],
  ['full ones take none', ['x', 'y'], ['a'], ['x', 'y']],
])('setups from another machine: %s', (_, held, ids, expected) => {
  const slots = held.map((id, index) => (id ? newSetupSlot(id, index) : null));
  expect(withUserSetups(slots, ids).map((slot) => slot?.setupID)).toEqual(expected);
});
