/*
 * Runs the edit queue against a model server under fake time and checks that the newest entry of
 * one person wins, in whichever window it was typed. The first test plays seeded random histories,
 * the second one fixed order of three entries. Values are numbers that grow with each entry, so a
 * wrong result tells which entry has won.
 */
import { afterEach, beforeEach, test, vi } from 'vitest';
import { valueAt } from './record-path.ts';
import { close, demand, openCalm, pass, REST, untilRead } from './test-clock.ts';
import { type Field, Machine, modelServer, toNumber, World } from './test-harness.ts';

beforeEach(() => {
  // `setImmediate` stays real, because `settled` waits for it between two fake timers.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval', 'Date', 'performance'] });
});
afterEach(() => {
  vi.useRealTimers();
});

test('of what one person types in two windows, the last entry stands, though the server is away or hears it late', async () => {
  // The seed also picks the pace, so both troubles meet all three paces: seed 1 restarts at 400
  // ms, seed 2 is late at 1000 ms.
  for (let seed = 1; seed <= 100; seed++) {
    const world = new World(seed, [modelServer()], 'GetRunSheetByID');
    world.trouble = 0;
    const machine = new Machine(world, { server: 'server0', person: 'ann' });
    machine.open();
    machine.open();
    await untilRead(world);

    // Twenty pauses of at most 1499 ms make 29,980 ms, so everything is typed before the server is
    // back.
    if (seed % 2) world.restart(30_000);
    else world.late = 0.3;
    // The server refuses some of the air temperatures.
    const fields = world.fields.filter(({ name }) => name !== 'weather TAir');
    const last = new Map<Field, number>();
    for (let count = 1; count <= 20; count++) {
      const field = world.pick(fields);
      last.set(field, count);
      world.pick(world.windows).type(field, count);
      await pass(world.below(1500));
    }
    world.late = 0;
    await pass(REST);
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
}, 900_000);

test('a value that arrives late gives way to a newer one of another window, though its own has typed again', async () => {
  for (const name of ['info', 'tyreFL hTyreTread $list 0']) {
    const { world } = await openCalm('GetRunSheetByID', 2);
    await pass(5000);
    const [first, second] = world.windows;
    const field = world.fields.find((one) => one.name === name) as Field;
    world.late = 1;
    // Adds ten seconds to the way of each request sent while `late` is 1; resetting `late` doesn't
    // speed up those under way.
    world.below = () => 10_000;
    first.type(field, 1);
    await pass(500);
    world.late = 0;
    first.type(field, 2);
    await pass(1500);
    second.type(field, 3);
    await pass(60_000);
    const now = toNumber(valueAt(world.recordOf('server0'), field.path));
    demand(now === 3, () => `${name} is ${now}`);
    close(world);
  }
});
