/*
 * Seeded random histories type into two sheets of one car setup while connections drop and windows
 * crash, and what is left must match a plain model of the entries. `history` gives each entry
 * first to the model, through `entered`, and then to the window, so the two have to change
 * together. When the trouble is over and time has passed, the server's record and both sheets are
 * compared with the model. The last test checks the model's own rule for values entered together.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { UpdateCarSetupDocument } from '../generated/operations/UpdateCarSetup.ts';
import type { Placed } from './edit.ts';
import { type Fields, isSame, lay, nameOf, valueAt } from './record-path.ts';
import { setupPathOf } from './setup-path.ts';
import { derivedInSetup } from './setup-rules/setupFieldRules.ts';
import { close, demand, pass, REST } from './test-clock.ts';
import { Machine, modelServer, World } from './test-harness.ts';

/**
 * With SEED=17 and HISTORIES=1 only seed 17 runs, which repeats a failure reported as "seed 17:
 * ...".
 */
const HISTORIES = Number(process.env.HISTORIES ?? 50);
const FIRST = Number(process.env.SEED ?? 1);

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval', 'Date', 'performance'] });
});
afterEach(() => {
  vi.useRealTimers();
});

const corners = ['frontLeft', 'frontRight'];
const atCorners = (...names: string[]) => corners.flatMap((corner) => names.map((name) => `${corner}.${name}`));

/** What is typed in each sheet. Some of it follows from the rest, in the sheet of the car model alone. */
const sheets = {
  GetCarSetup: [
    ...atCorners('hRide', 'hRideMeasurement', 'suspension.aCamberShim', 'suspension.aCamber', 'suspension.aToe'),
    ...atCorners('suspension.xToeMeasurement', 'suspension.aCaster'),
    'powertrain.gearboxGridType',
    ...['powertrain.rGearRatios.gear1', 'powertrain.rGearRatios.gear2'],
  ],
  GetCarSetupForSetupSheetFlex: [...atCorners('hRide', 'hRideMeasurement'), 'mBallasts.nose', 'mBallasts.rear.left'],
};
type Sheet = keyof typeof sheets;
const copied = ['aCamber', 'aCamberShim', 'aToe', 'xToeMeasurement', 'aCaster'].map((name) => `suspension.${name}`);

/** The setup after one entry, as everybody understands it. */
function entered(setup: Fields, values: Placed, sheet: Sheet): Fields {
  // A value that follows from another gives way to one entered along with it, even if that comes
  // later in the list.
  const isEntered = (name: string) => values.some(([path]) => nameOf(path) === name);
  return values.reduce<Fields>((before, [path, value]) => {
    const after = lay(before, path, value);
    // Derived from `after`, so that the followers already see the new value.
    const followers = sheet === 'GetCarSetup' ? derivedInSetup(after, path) : [];
    return followers
      .filter(([path]) => !isEntered(nameOf(path)))
      .reduce<Fields>((all, [path, value]) => lay(all, path, value), after);
  }, setup);
}

async function history(seed: number) {
  const server = modelServer();
  const world = new World(seed, [server], 'GetCarSetup');
  const { below, pick, random } = world;
  const [id] = world.ids;
  const style = { setupSheetStyle: 'VORTAN_ORECA_LMP2' };
  // The server has the style before the window opens, and `expected` starts from the same record.
  server.answer('ann', UpdateCarSetupDocument, { id, record: style });
  let expected: Fields = style;
  world.trouble = 0;
  const machine = new Machine(world, { server: 'server0', person: 'ann' });
  machine.open();
  await pass(8000);

  for (let count = 1; count <= 25; count++) {
    const [window] = machine.windows;
    const sheet = pick<Sheet>(['GetCarSetup', 'GetCarSetup', 'GetCarSetupForSetupSheetFlex']);
    const enter = (values: Placed) => {
      // Nobody types into a sheet that isn't there yet, and what follows shows only where both are.
      if (!Object.keys(sheets).every((one) => window.record(one))) return;
      expected = entered(expected, values, sheet);
      window.save(values, sheet);
    };
    // One draw picks the branch. Copying needs the sheet of the car model: with the other sheet, a
    // draw of 0.7 falls through and disconnects.
    const chance = random();
    if (chance < 0.65) {
      const name = pick(sheets[sheet]);
      // Numbers are the round's `count`, so an older number left in a field differs from the
      // latest. About one in ten is null instead.
      const value = name.endsWith('Type') ? pick(['LS', 'HS', 'LM']) : random() < 0.1 ? null : count;
      enter([[setupPathOf(name), value]]);
    } else if (chance < 0.75 && sheet === 'GetCarSetup') {
      const [from, to] = random() < 0.5 ? corners : corners.toReversed();
      // Taken from the model, not from the window. What the one corner lacks is entered as null in
      // the other.
      const there = (name: string) => valueAt(expected, setupPathOf(`${from}.${name}`)) ?? null;
      enter(copied.map((name) => [setupPathOf(`${to}.${name}`), there(name)]));
    } else if (chance < 0.8) window.disconnect();
    else if (chance < 0.85) window.connect();
    else if (chance < 0.9) world.restart(below(5000));
    else if (chance < 0.95) world.trouble = pick([0, 0.3, 1]);
    else {
      // What was under way may still take effect.
      window.crash();
      await pass(3000);
      machine.open();
      // After only 100 ms the sheets may not be there yet, and then `enter` skips the entry in
      // model and window alike.
      await pass(random() < 0.5 ? 8000 : 100);
    }
    await pass(below(random() < 0.7 ? 300 : 6000));
  }

  world.trouble = 0;
  await pass(REST);
  // The count at rest: another minute must add no request.
  const { requests } = world;
  await pass(60_000);
  demand(world.requests === requests, () => `${world.requests - requests} requests for nothing`);
  const [window] = machine.windows;
  demand(!window.queue.edits.length, () => `left: ${JSON.stringify(window.queue.edits)}`);
  for (const [sheet, names] of Object.entries(sheets))
    for (const name of names) {
      const path = setupPathOf(name);
      const [right, stored, shown] = [expected, server.recordOf(id), window.record(sheet)].map((one) =>
        valueAt(one, path),
      );
      const text = () => `${name} is ${stored}, shown as ${shown} in ${sheet}, and not ${right}`;
      demand(isSame(stored, right) && isSame(shown, right), text);
    }
  close(world);
}

test('what was entered last holds, through both sheets of a setup, whatever is cut off', async () => {
  for (let seed = FIRST; seed < FIRST + HISTORIES; seed++)
    await history(seed).catch((error) => {
      error.message = `seed ${seed}: ${error.message}`;
      throw error;
    });
}, 900_000);

test('"Copy" leaves a caster without a measurement as it is copied', () => {
  const setup = { setupSheetStyle: 'F319', frontRight: {} };
  // The null measurement is laid after the caster of 0.1. Since `aCaster` is itself among the
  // values, anything derived for it is dropped.
  const values = ['aCaster', 'aCasterMeasurement'].map(
    (name, i) => [setupPathOf(`frontRight.suspension.${name}`), i ? null : 0.1] as const,
  );
  expect(entered(setup, values, 'GetCarSetup')).toMatchObject({ frontRight: { suspension: { aCaster: 0.1 } } });
});
