import { afterEach, beforeEach, test, vi } from 'vitest';
import { valueAt } from './record-path.ts';
import { close, demand, pass } from './test-clock.ts';
import { type Field, Machine, modelServer, toNumber, World } from './test-harness.ts';

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval', 'Date', 'performance'] });
});
afterEach(() => {
  vi.useRealTimers();
});

test('of what one person types in two windows while the server is away, the last entry stands', async () => {
  for (let seed = 1; seed <= 50; seed++) {
    const world = new World(seed, [modelServer()], 'GetRunSheetByID');
    world.trouble = 0;
    const machine = new Machine(world, { server: 'server0', person: 'ann' });
    machine.open();
    machine.open();
    while (!world.windows.every((window) => window.record())) await pass(1000);

    world.restart(30_000);
    // The server refuses some of the air temperatures.
    const fields = world.fields.filter(({ name }) => name !== 'weather TAir');
    const last = new Map<Field, number>();
    for (let count = 1; count <= 20; count++) {
      const field = world.pick(fields);
      last.set(field, count);
      world.pick(world.windows).type(field, count);
      await pass(world.below(1500));
    }
    await pass(90_000);
    for (const [{ name, path }, value] of last) {
      const shown = [world.recordOf('server0'), ...world.windows.map((window) => window.record())];
      const now = shown.map((record) => toNumber(valueAt(record, path)));
      demand(
        now.every((one) => one === value),
        () => `seed ${seed}: ${name} is ${now} and not ${value}`,
      );
    }
    demand(!world.windows.some(({ queue }) => queue.edits.length), () => `seed ${seed}: an edit is left`);
    close(world);
  }
}, 120_000);
