import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { UpdateCarSetupDocument } from '../generated/operations/UpdateCarSetup.ts';
import { clicksPath } from './damper-clicks.ts';
import { pathOf } from './record-path.ts';
import { close, pass } from './test-clock.ts';
import { Machine, modelServer, World } from './test-harness.ts';

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval', 'Date', 'performance'] });
});
afterEach(() => {
  vi.useRealTimers();
});

const VIEW = 'GetCarSetupForSetupSheetFlex';

/** An engineer at a setup whose damper has these clicks. */
async function openSetup(clicks: Record<string, number | null>) {
  const server = modelServer();
  const world = new World(1, [server], VIEW);
  world.trouble = 0;
  const [id] = world.ids;
  /** Somebody else fits a damper, or gives the one that is there other adjusters. */
  const fit = (clicks: Record<string, number | null>, name = 'damper') => {
    const specification = { name, damperAdjusters: Object.keys(clicks).map((name) => ({ name })) };
    const damper = { specification, adjusters: Object.values(clicks).map((value) => ({ value })) };
    server.answer('ben', UpdateCarSetupDocument, { id, record: { frontLeft: { damper } } });
  };
  fit(clicks);
  const machine = new Machine(world, { server: 'server0', person: 'ann' });
  machine.open();
  await pass(8000);
  const [window] = machine.windows;
  return {
    world,
    window,
    fit,
    type: (place: number, value: number) =>
      window.save([[pathOf(`frontLeft.damper.adjusters[${place}].value`), value]], VIEW),
    stored: () => server.recordOf(id).frontLeft.damper.adjusters.map(({ value }: { value: number }) => value),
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
  expect(stored()).toEqual([12, 5, 4]);
  const refused = [[8, 'The damper has no adjuster "LS" any more.']];
  expect(refusals()).toEqual(refused);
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
  expect([stored(), refusals()]).toEqual([[13, 3], []]);
  close(world);
});

test('another damper has another adjuster at the same place', () => {
  const path = pathOf('rear.damper.adjusters[1].value');
  const seen = { name: 'A', adjusters: ['LS', 'HS'] };
  const placeIn = (name: string, ...adjusters: string[]) => clicksPath(path, seen, { name, adjusters })[4];
  expect([placeIn('B', 'HS', 'Reb'), placeIn('B', 'LS', 'Reb')]).toEqual(['0', 'name=HS']);
});
