/*
 * Lets two simulated people edit one run plan through a model server, and checks that the server
 * ends up with what they wanted. `history` plays a long random mix of edits, restarts and crashes,
 * while the other tests set up one kind of collision each. They keep their own account of the
 * wanted runs, let the faked time go on with `pass`, and then compare the two. A world gets its
 * randomness from a seed, which is how a failure can be played again.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { RemoveRunFromRunPlanDocument } from '../generated/operations/RemoveRunFromRunPlan.ts';
import { UpdateRunInRunPlanDocument } from '../generated/operations/UpdateRunInRunPlan.ts';
import { plannedRunAt } from './planned-runs.ts';
import { type Fields, isSame, NEW, ORDER, type Value } from './record-path.ts';
import { close, demand, pass, REST, untilRead } from './test-clock.ts';
import { Machine, modelServer, type Window, World } from './test-harness.ts';

/**
 * SEED=17 with HISTORIES=1 plays the one history of seed 17.
 */
const HISTORIES = Number(process.env.HISTORIES ?? 50);
const FIRST = Number(process.env.SEED ?? 1);
const QUERY = 'GetRunPlannerWithSessionEventData';

beforeEach(() => {
  // `performance` has to go along with the timers, since the age of sent values is measured by it.
  // Promises are not faked and settle by themselves.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval', 'Date', 'performance'] });
});
afterEach(() => {
  vi.useRealTimers();
});

const runsOf = (plan?: Fields): Fields[] => plan?.runs ?? [];

/** Ann adds, moves and deletes runs, while Ben writes into them. Every run is named by its `setupChanges`. */
async function history(seed: number) {
  const server = modelServer();
  const world = new World(seed, [server], QUERY);
  const { below, pick, random } = world;
  const [id] = world.ids;
  world.trouble = seed % 2 ? 0 : 0.1;
  for (const person of ['ann', 'ben']) new Machine(world, { server: 'server0', person }).open();
  const [ann, ben] = world.machines;
  const windowOf = (machine: Machine): Window => [...machine.windows][0];
  const at = { kind: world.kind, id };

  // A change that crosses another one on the wire hits the run that has got its number. The answer tells of it, and only
  // who doesn't hear that can't put it right.
  const hits: { runs: Set<string>; isRemoval: boolean; request: World['request'] }[] = [];
  // When the server last took a write that may have changed the numbers of the runs.
  let movedAt = 0;
  const { answer } = server;
  server.answer = (person, document, variables) => {
    const { sentAt = 0, lookedAt = 0 } = world.request;
    const isRemoval = document === RemoveRunFromRunPlanDocument;
    // The numbers may be stale if runs have moved since the sender looked. The same millisecond
    // counts as well, as the faked clock doesn't tell which came first. This has to come before
    // `movedAt` is set below, or a removal would be measured against itself.
    if ((isRemoval || document === UpdateRunInRunPlanDocument) && movedAt >= lookedAt) {
      // `NRun` counts from 1, so 2 hits `runs[1]`. It is looked up before the server answers,
      // while the list is still the one that gets hit.
      const runs = new Set([runsOf(server.recordOf(id))[variables.NRun - 1]?.setupChanges]);
      hits.push({ runs, isRemoval, request: world.request });
      const [[name, value]] = Object.entries(variables.updatedFields ?? { '': null });
      // The request has only a number, so the run that it was meant for is found by its value:
      // what Ben types holds the number of his step, which tells the runs apart.
      for (const [run, values] of typed) if (isSame(values[name], value)) runs.add(run);
    }
    // Values written into a run leave the numbers as they are, and so does a query.
    const isWrite = document !== UpdateRunInRunPlanDocument && !document.includes('query ');
    if (isWrite && sentAt) movedAt = Date.now();
    return answer(person, document, variables);
  };

  // What each run should hold by its name, with later values over earlier ones.
  const typed = new Map<string, Fields>();
  let count = 0;
  // The names of the wanted runs in their wanted order. It changes at once with each step, long
  // before the server knows.
  const order: string[] = [];
  // Together with `trouble`, four seeds in a row give all four mixes: 1 is calm with Ann alone
  // deleting, 2 has trouble and both delete, 3 is calm and both delete, 4 has trouble with Ann
  // alone.
  const isAnnAlone = seed % 4 < 2;
  /** What a closed window has left may come behind what was typed since. */
  let isInOrder = isAnnAlone;
  const isWanted = ({ setupChanges }: Fields) => order.includes(setupChanges);
  const deleted = new Set<string>();
  const add = async (before?: Fields) => {
    const name = `run ${++count}`;
    // With "run 1, run 2" and `before` being run 2, the place is 1 and the new one comes between
    // them. `before` has to be a wanted run: an index of -1 would put the name in front of the
    // last one.
    const place = before ? order.indexOf(before.setupChanges) : order.length;
    order.splice(place, 0, name);
    const path = ['runs', NEW, name];
    const value = [{ setupChanges: name, lapSequence: [] }, before?._id ?? null];
    const made = await windowOf(ann).queue.make({ ...at, path, value });
    // The `_id` that Ann is given must be that of her own run. One that was deleted in the
    // meantime can't be found any more.
    demand(
      runsOf(server.recordOf(id)).find(({ _id }) => _id === made)?.setupChanges === name || deleted.has(name),
      () => `${name} was told to be ${made}`,
    );
  };
  await untilRead(world);
  for (let i = 0; i < 3; i++) void add();
  while (!world.windows.every((window) => runsOf(window.record()).length === 3)) await pass(1000);

  for (let i = 0; i < 40; i++) {
    const runs = runsOf(windowOf(ann).record());
    // One number decides the step. If a move or a deletion isn't possible yet, the step falls
    // through: 0.15 while an added run is still missing becomes a restart.
    const chance = random();
    if (chance < 0.1) void add(random() < 0.3 ? undefined : pick(runs.filter(isWanted)));
    else if (chance < 0.2 && runs.length === order.length && runs.every(isWanted)) {
      // Gets here only if Ann sees exactly the wanted runs, because an order names all of them and
      // then replaces `order` as a whole.
      const moved = pick(runs);
      const others = runs.filter((run) => run !== moved);
      const next = others.toSpliced(below(runs.length), 0, moved);
      windowOf(ann).save([[['runs', ORDER], next.map(({ _id }) => _id)]], QUERY);
      order.splice(0, order.length, ...next.map(({ setupChanges }) => setupChanges));
    } else if (chance < 0.25 && runs.length > 3 && runs.length === order.length && runs.every(isWanted)) {
      const gone = pick(runs);
      // Noted before anything is sent, so that an addition which is still waiting for its `_id`
      // finds it.
      deleted.add(gone.setupChanges);
      order.splice(order.indexOf(gone.setupChanges), 1);
      windowOf(isAnnAlone ? ann : pick([ann, ben])).save([[plannedRunAt(gone._id), null]], QUERY);
    } else if (chance < 0.28) world.restart(below(4000));
    else if (chance < 0.3) {
      const machine = pick([ann, ben]);
      if (machine === ann) isInOrder = false;
      windowOf(machine).crash();
      await pass(3000);
      machine.open();
      // Later steps pick from the runs in this window, so they have to wait for its record.
      while (!windowOf(machine).record()) await pass(1000);
    } else {
      const run = pick(runsOf(windowOf(ben).record()));
      // The laps go as a whole list, built on what Ben sees at this moment.
      const laps: Value[] = [...run.lapSequence, { tempId: `${i}`, lapType: i }];
      const change = pick<Fields>([
        { description: `${i}` },
        { mFuelRefuel: i, tWaitBeforeRun: i },
        { lapSequence: laps },
      ]);
      typed.set(run.setupChanges, { ...typed.get(run.setupChanges), ...change });
      const values = Object.entries(change).map(([name, value]) => [[...plannedRunAt(run._id), name], value] as const);
      windowOf(ben).save(values, QUERY);
    }
    // Most steps follow within half a second, so that they cross on the wire. The others leave
    // time for answers.
    await pass(below(random() < 0.7 ? 500 : 5000));
  }

  world.trouble = 0;
  await pass(45_000);
  // Whoever deleted a run in which somebody has written since is asked.
  for (const { queue } of world.windows)
    for (const edit of queue.edits) if (edit.refusal && edit.value === null && !edit.isReplaced) void queue.retry(edit);
  await pass(REST);
  // Once all is at rest, another minute must not bring a single request.
  const { requests } = world;
  await pass(60_000);
  demand(world.requests === requests, () => `${world.requests - requests} requests for nothing`);
  const stored = server.recordOf(id);
  const unheard = hits.filter(({ request }) => !request.isHeard);
  const names = runsOf(stored).map(({ setupChanges }) => setupChanges);
  // Of two deletions at once one may bring back what the other one has meant.
  const back = isAnnAlone ? [] : names.filter((name) => deleted.has(name));
  // A run that is added while somebody else deletes one may come to stand beside its place.
  const inOrder = (names: string[]) =>
    (isInOrder ? names : names.filter((name) => !back.includes(name)).toSorted()).join();
  // If the order can't be relied on, both sides are sorted, so a missing or surplus run still
  // fails.
  demand(inOrder(names) === inOrder(order), () => `the runs are ${names} and not ${order}`);
  for (const run of runsOf(stored)) {
    if (back.includes(run.setupChanges)) continue;
    // What was on its way to a run that had to be restored is refused.
    if (hits.some(({ isRemoval, request, runs }) => (isRemoval || !request.isHeard) && runs.has(run.setupChanges)))
      continue;
    const { description, mFuelRefuel, lapSequence = [] } = typed.get(run.setupChanges) ?? {};
    // The refuel value stands here twice because Ben writes the same number into `tWaitBeforeRun`.
    const right = [description, mFuelRefuel, mFuelRefuel, lapSequence.map(({ lapType }: Value) => lapType)];
    const laps = run.lapSequence.map(({ lapType }: Value) => lapType);
    const there = [run.description, run.mFuelRefuel, run.tWaitBeforeRun, laps];
    // Compared as text, in which null and undefined are both empty: a run that nobody has written
    // into passes with either.
    demand(`${there}` === `${right}`, () => `${run.setupChanges} has ${there} and not ${right}`);
  }
  for (const window of world.windows) expect(window.record(), 'shown').toEqual(stored);
  close(world);
  return { unheard: unheard.length, back: back.length };
}

test('every entry ends on the run that it was made for, while runs come, go and move and the server restarts', async () => {
  const sum = { unheard: 0, back: 0 };
  for (let seed = FIRST; seed < FIRST + HISTORIES; seed++) {
    const { unheard, back } = await history(seed).catch((error) => {
      error.message = `seed ${seed}: ${error.message}`;
      throw error;
    });
    sum.unheard += unheard;
    sum.back += back;
  }
  // Such hits excuse a run from the check above, so they must stay rare: of 50 histories fewer
  // than 10 hits unheard, and at most 2 runs brought back.
  expect(sum.unheard).toBeLessThan(HISTORIES / 5);
  expect(sum.back).toBeLessThan(HISTORIES / 20);
}, 900_000);

/** Two people have the same plan open, and nothing is cut off. */
async function openTogether(seed: number) {
  const server = modelServer();
  const world = new World(seed, [server], QUERY);
  world.trouble = 0;
  for (const person of ['ann', 'ben']) new Machine(world, { server: 'server0', person }).open();
  await untilRead(world);
  // By default two additions have the same value and differ only in the name in their path.
  const add = ({ queue }: Window, name: string, description = 'New Run 1', beforeID: string | null = null) => {
    const value = [{ description, lapSequence: [] }, beforeID];
    return queue.make({ kind: world.kind, id: world.ids[0], path: ['runs', NEW, name], value });
  };
  const runs = () => runsOf(server.recordOf(world.ids[0]));
  return { server, world, add, runs, ids: () => runs().map(({ _id }) => _id) };
}

test('two people who add the same run at once each go on in their own', async () => {
  for (let seed = 1; seed <= 20; seed++) {
    const { world, add, ids } = await openTogether(seed);
    // Both are made before any time passes. Two runs on the server must give two different ids,
    // one for each person.
    const made = Promise.all(world.windows.map((window, index) => add(window, `${index}`)));
    await pass(20_000);
    // Whoever is left without an answer takes the other's for the own one.
    expect(new Set(await made).size, `seed ${seed}`).toBe(ids().length);
    close(world);
  }
});

test('of two new orders at once one holds, and no third', async () => {
  for (let seed = 1; seed <= 20; seed++) {
    const { world, add, ids } = await openTogether(seed);
    for (const name of 'abcd') void add(world.windows[0], name);
    await pass(40_000);
    const [first, ...others] = ids();
    // From a, b, c, d these are "b, c, d, a" and "d, a, b, c". A mix of both would equal neither.
    const orders = [
      [...others, first],
      [others[2], first, others[0], others[1]],
    ];
    world.windows.forEach((window, index) => {
      window.save([[['runs', ORDER], orders[index]]], QUERY);
    });
    await pass(60_000);
    expect(orders, `seed ${seed}`).toContainEqual(ids());
    close(world);
  }
});

test('no planned run is lost while two people delete and add some at once', async () => {
  for (let seed = FIRST; seed < FIRST + HISTORIES; seed++) {
    const { world, add, runs } = await openTogether(seed);
    const [ann, ben] = world.windows;
    const wanted = new Set('abcdef');
    for (const name of wanted) void add(ann, name, name);
    await pass(40_000);
    for (const [index, window] of [ann, ben, ann, ben].entries()) {
      // The window may still show what the other one has deleted, so its runs are filtered by what
      // is wanted. In the first round Ann deletes a and puts 0 in front of b.
      const [gone, next] = runsOf(window.record()).filter(({ description }) => wanted.has(description));
      wanted.delete(gone.description);
      window.save([[plannedRunAt(gone._id), null]], QUERY);
      void add(window, `${index}`, `${index}`, next?._id);
      wanted.add(`${index}`);
      await pass(world.below(700));
    }
    await pass(60_000);
    const names = runs().map(({ description }) => description);
    // Asks only that no wanted run is missing. A deleted one that came back is let through.
    demand(
      [...wanted].every((name) => names.includes(name)),
      () => `seed ${seed}: ${[...wanted]} became ${names}`,
    );
    close(world);
  }
});

// Ann deletes b of a, b, c, d, which is number 2. After the colleague's change number 2 is a, c, c
// and a in turn, so a run that nobody meant to delete is hit. `left` is sorted by name.
test.each([
  ['adds one in front', ['a', 'c', 'd', 'new'], (runs: Fields[]) => [{ _id: 'new', description: 'new' }, ...runs]],
  ['deletes the same one', ['a', 'c', 'd'], (runs: Fields[]) => runs.toSpliced(1, 1)],
  ['deletes one in front', ['c', 'd'], (runs: Fields[]) => runs.slice(1)],
  ['moves the last one to the front', ['a', 'c', 'd'], (runs: Fields[]) => [...runs.slice(-1), ...runs.slice(0, -1)]],
])('a deletion that hits another run loses none without its answer, when a colleague %s', async (_, left, change) => {
  for (const isClosed of [false, true]) {
    const { world, add, runs, server } = await openTogether(FIRST);
    world.calm();
    const [ann] = world.windows;
    for (const name of 'abcd') void add(ann, name, name);
    await pass(40_000);
    const [id] = world.ids;
    const { answer } = server;
    server.answer = (person, document, variables) => {
      if (document !== RemoveRunFromRunPlanDocument) return answer(person, document, variables);
      // Only the first removal is tampered with. Whatever Ann sends to put it right meets the
      // usual server.
      server.answer = answer;
      // The colleague's change comes between the sending and the removal: the number was right
      // when Ann looked and is wrong now.
      Object.assign(server.recordOf(id), { runs: change(runs()) });
      world.restart(2000);
      return answer(person, document, variables);
    };
    ann.save([[plannedRunAt(runs()[1]._id), null]], QUERY);
    // The window may only crash after the removal has reached the server, which is when the old
    // `answer` is back.
    while (server.answer !== answer) await pass(10);
    if (isClosed) {
      ann.crash();
      ann.machine.open();
    }
    await pass(60_000);
    expect(
      runs()
        .map(({ description }) => description)
        .toSorted(),
    ).toEqual(left);
    close(world);
  }
});

test('a planned run that somebody deletes without a connection stays if another one has written in it since', async () => {
  const server = modelServer();
  const world = new World(FIRST, [server], QUERY);
  const [id] = world.ids;
  world.trouble = 0;
  for (const person of ['ann', 'ben']) new Machine(world, { server: 'server0', person }).open();
  const [ann, ben] = world.windows;
  await pass(5000);
  for (const name of ['long run', 'start']) {
    void ann.queue.make({ kind: world.kind, id, path: ['runs', NEW, name], value: [{ description: name }, null] });
    await pass(10_000);
  }
  const [longRun, start] = runsOf(server.recordOf(id));

  world.restart(3000);
  for (const { _id } of [longRun, start]) ann.save([[plannedRunAt(_id), null]], QUERY);
  // Barely any time passes before the crash, so both deletions are left behind by the closed
  // window and go out when Ann opens again, after Ben has written.
  await pass(1);
  ann.crash();
  await pass(10_000);
  ben.save([[[...plannedRunAt(start._id), 'setupChanges'], 'more wing']], QUERY);
  await pass(10_000);
  ann.machine.open();
  await pass(30_000);
  // The deletion of the long run went through, so the other one has moved up from 2 to 1.
  expect(runsOf(server.recordOf(id))).toMatchObject([{ NRun: 1, setupChanges: 'more wing' }]);
  const { queue } = [...ann.machine.windows][0];
  expect(queue.edits).toMatchObject([{ refusal: expect.stringContaining('has written in it since') }]);

  // Ann insists after she was told, and now the run goes in spite of what Ben wrote.
  void queue.retry(queue.edits[0]);
  await pass(10_000);
  expect(runsOf(server.recordOf(id))).toEqual([]);
  close(world);
});
