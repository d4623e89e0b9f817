/*
 * Plays an engineer, ann, who types damper clicks while a colleague, ben, changes the damper on a
 * model server. Clicks are addressed by the place of their adjuster, so the same number may mean
 * another adjuster once the damper has changed. The tests go through the window's queue on fake
 * time, with and without a connection, and compare what is stored with what still waits or was
 * refused; the last one calls `clicksPath` directly.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { UpdateCarSetupDocument } from '../generated/operations/UpdateCarSetup.ts';
import { clicksPath } from './damper-clicks.ts';
import { type Path, pathOf, recordWith } from './record-path.ts';
import { close, pass } from './test-clock.ts';
import { Machine, modelServer, World } from './test-harness.ts';

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval', 'Date', 'performance'] });
});
afterEach(() => {
  vi.useRealTimers();
});

const VIEW = 'GetCarSetupForSetupSheetFlex';

/**
 * The id has to equal the `specificationID` beside it, or `damperAt` takes the damper as not shown
 * yet.
 */
const specificationOf = (_id: string, ...names: string[]) => ({
  _id,
  name: _id,
  damperAdjusters: names.map((name) => ({ name })),
});

/** An engineer at a setup whose damper has these clicks. */
async function openSetup(clicks: Record<string, number | null>, seed = 1) {
  const server = modelServer();
  const world = new World(seed, [server], VIEW);
  world.trouble = 0;
  const [id] = world.ids;
  /** Somebody else fits a damper, or gives the one that is there other adjusters. */
  const fit = (clicks: Record<string, number | null>, name = 'damper') => {
    // The order of the keys is the order of the adjusters, so `{ HS: 12, LR: 3 }` puts HS at place
    // 0.
    const adjusters = Object.values(clicks).map((value) => ({ value }));
    const damper = { specificationID: name, specification: specificationOf(name, ...Object.keys(clicks)), adjusters };
    server.answer('ben', UpdateCarSetupDocument, { id, record: { frontLeft: { damper } } });
  };
  // Before the window opens, so that ann sees this damper when she types.
  fit(clicks);
  const machine = new Machine(world, { server: 'server0', person: 'ann' });
  machine.open();
  await pass(8000);
  const [window] = machine.windows;
  return {
    world,
    server,
    window,
    fit,
    type: (place: number, value: number) =>
      window.save([[pathOf(`frontLeft.damper.adjusters[${place}].value`), value]], VIEW),
    stored: () => server.recordOf(id).frontLeft.damper.adjusters.map(({ value }: { value: number }) => value),
    // An edit stays in the queue while it is refused; an empty list means that nothing waits any
    // more.
    refusals: () => window.queue.edits.map(({ value, refusal }) => [value, refusal]),
  };
}

test('clicks that were typed without a connection go to their adjuster, or nowhere', async () => {
  const { world, window, fit, type, stored, refusals } = await openSetup({ LS: 7, HS: 12, LR: 3, HR: 4 });
  world.trouble = 1;
  window.disconnect();
  type(0, 8);
  type(2, 5);
  await pass(5000);
  fit({ HS: 12, LR: 3, HR: 4 });
  world.trouble = 0;
  window.connect();
  await pass(60_000);
  // LR stood at place 2 and now stands at 1, so its 5 goes there. LS is gone: its 8 becomes
  // `name=LS` and is refused instead of landing on HS, the new place 0.
  expect(stored()).toEqual([12, 5, 4]);
  const refused = [[8, 'The damper has no adjuster "LS" any more.']];
  expect(refusals()).toEqual(refused);
  // Trying again changes nothing as long as the adjuster is missing, since the edit is still
  // addressed by name.
  window.queue.retry(window.queue.edits[0]).catch(() => {});
  await pass(60_000);
  expect([stored(), refusals()]).toEqual([[12, 5, 4], refused]);
  // It is back, and its clicks may be stored.
  fit({ HS: 12, LS: null, LR: 5, HR: 4 });
  await pass(8000);
  window.queue.retry(window.queue.edits[0]).catch(() => {});
  await pass(60_000);
  expect([stored(), refusals()]).toEqual([[12, 8, 5, 4], []]);
  close(world);
});

test('saved clicks are left alone when the damper has changed since', async () => {
  const { world, fit, type, stored, refusals } = await openSetup({ LS: 7, HS: 12, LR: 3 });
  type(0, 8);
  type(1, 13);
  await pass(5000);
  expect(stored()).toEqual([8, 13, 3]);
  fit({ HS: 13, LR: 3 });
  await pass(60_000);
  // The 8 was meant for LS. Sent again to place 0 it would overwrite the 13 of HS.
  expect([stored(), refusals()]).toEqual([[13, 3], []]);
  close(world);
});

test('clicks of a damper that was chosen without a connection say nothing of the one that a colleague fits then', async () => {
  // In some of these worlds the record comes before the answer.
  for (let seed = 1; seed <= 30; seed++) {
    const { world, server, window, fit, type, stored, refusals } = await openSetup({ LS: 7, HS: 12, LR: 3 }, seed);
    const tell = server.onWrite;
    // The edit carries just the id of the chosen damper. Its specification is added before others
    // are told, so that the record they get shows the damper completely.
    server.onWrite = (id) => {
      const { damper } = server.recordOf(id).frontLeft;
      if (damper.specificationID === 'short') damper.specification = specificationOf('short', 'Preload', 'HS');
      tell(id);
    };
    world.trouble = 1;
    window.disconnect();
    // Choosing a damper empties the clicks at places 0 and 2 in the same edit; place 1 isn't sent
    // and keeps its 12.
    const clicks = [0, 2].map((place): [Path, null] => [pathOf(`frontLeft.damper.adjusters[${place}].value`), null]);
    const record = recordWith([[pathOf('frontLeft.damper.specificationID'), 'short'], ...clicks]);
    window.queue.save(world.kind, { id: world.ids[0], record }, { view: VIEW, together: true }).catch(() => {});
    type(0, 9);
    await pass(5000);
    world.trouble = 0;
    window.connect();
    await pass(10_000);
    expect(stored()).toEqual([9, 12, null]);
    fit({ LS: null, HS: 12, LR: null });
    await pass(60_000);
    // The 9 was typed for the damper `short`. LS stands at place 0 again, but must stay empty.
    expect([stored(), refusals()]).toEqual([[null, 12, null], []]);
    close(world);
  }
});

test('another damper has another adjuster at the same place', () => {
  const path = pathOf('rear.damper.adjusters[1].value');
  const seen = { name: 'A', adjusters: ['LS', 'HS'] };
  const placeIn = (name: string, ...adjusters: string[]) => clicksPath(path, seen, { name, adjusters })[4];
  // HS was at place 1. In the first damper it stands at 0; the second has none, so the name takes
  // the place of the number, though place 1 exists there too.
  expect([placeIn('B', 'HS', 'Reb'), placeIn('B', 'LS', 'Reb')]).toEqual(['0', 'name=HS']);
});
