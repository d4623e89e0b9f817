/*
 * Simulates people who edit the same records from several machines and windows against model
 * servers, on a faked clock, and checks what the servers and windows end up with. The random tests
 * build a World from a seed, let windows type, crash, disconnect or sign out, then compare each
 * screen with the log of values the server has held. The remaining tests play one fixed story
 * each, mostly through the queue of a window. Time moves only through the clock helpers, so a save
 * is started first, then time is passed, and only then is its promise awaited or its result read.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { ForwardUpdateCarSetupDocument } from '../generated/operations/ForwardUpdateCarSetup.ts';
import { UpdateCarSetupDocument } from '../generated/operations/UpdateCarSetup.ts';
import { UpdateRunsheetDocument } from '../generated/operations/UpdateRunsheet.ts';
import { isTogether, type Owner } from './edit.ts';
import { type Fields, valueAt, valuesOf } from './record-path.ts';
import { close, demand, openCalm, pass, REST, settled, untilRead } from './test-clock.ts';
import {
  FIELDS,
  type Field,
  Machine,
  modelServer,
  type TestedQuery,
  type TestServer,
  type Typed,
  toNumber,
  type Window,
  World,
} from './test-harness.ts';
import { REPLACED } from './waiting-times.ts';

/**
 * The random tests run the seeds from SEED up to SEED + HISTORIES - 1. A failure names its seed,
 * so SEED=17 with HISTORIES=1 plays number 17 alone.
 */
const HISTORIES = Number(process.env.HISTORIES ?? 50);
const FIRST = Number(process.env.SEED ?? 1);

// Date and performance are faked along with the timers, so that measured times and waits move
// together. Promises still settle by themselves, which is why some steps wait for them apart from
// the clock.
beforeEach(() => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval', 'Date', 'performance'] });
});
afterEach(() => {
  vi.useRealTimers();
});

/**
 * Plays one random history in two halves: 60 random actions with troubled connections, then a calm
 * time in which each owner comes back, so that whatever can still be sent is sent. Only after that
 * can checkEnd call a missing value lost.
 */
async function history(seed: number, servers: TestServer[], query: TestedQuery) {
  const world = new World(seed, servers, query);
  const { below, pick, random } = world;
  for (const person of ['ann', 'ben', 'cay'].slice(0, 2 + below(2))) {
    new Machine(world, { server: 'server0', person }).open();
  }
  await pass(3000);

  // One draw of chance picks the action by rising limits: 0.83 lies between 0.8 and 0.84 and
  // disconnects the window. A machine without an owner or a window is helped to one first,
  // whatever was drawn. For the flex sheet 0.05 fails the first limit and falls through to typing
  // a single value.
  const act = async () => {
    const machine = pick(world.machines);
    const window = pick([...machine.windows]);
    const chance = random();
    if (!machine.owner)
      machine.signIn({ server: pick(Object.keys(world.servers)), person: pick(['ann', 'ben', 'cay']) });
    else if (!window) machine.open();
    else if (chance < 0.1 && query !== 'GetCarSetupForSetupSheetFlex')
      window.choose(world.fields.filter(({ isEntry }) => !isEntry).slice(0, 3));
    else if (chance < 0.8) window.type(pick(world.fields));
    else if (chance < 0.84) window.disconnect();
    else if (chance < 0.88) window.connect();
    else if (chance < 0.9) window.crash();
    else if (chance < 0.92) machine.open();
    else if (chance < 0.94) machine.signOut();
    else if (chance < 0.96) machine.isExpired = true;
    else if (chance < 0.98) world.restart(below(3000));
    else world.trouble = pick([0, 0.1, 0.5, 1]);
    // After each action, every refused value that was not merely replaced has a chance of one in
    // five to be given up by its person.
    for (const { queue } of world.windows) {
      for (const edit of queue.edits) {
        if (!edit.refusal || edit.isReplaced || random() > 0.2) continue;
        // Giving up one part of a choice gives up all of it, so all parts are noted first, while
        // the queue still lists them. checkField would otherwise report them as lost.
        for (const one of queue.edits) if (isTogether(one, edit)) world.discarded.add(Number(one.value));
        queue.discard(edit);
      }
    }
  };
  world.late = 0.05;
  for (let i = 0; i < 60; i++) {
    await act();
    // Mostly short pauses make actions overlap with requests under way; about three in ten may
    // last up to 4 s, so that waits can run out as well. The screens are checked during the pause
    // and not just at its end.
    await pass(below(random() < 0.7 ? 300 : 4000), () => checkShown(world));
  }

  // Everybody comes back and stays.
  world.trouble = 0;
  world.late = 0;
  // A Set compares objects by identity, so the owners are kept as JSON text to drop duplicates and
  // are parsed again when they sign in.
  const owners = new Set(world.typed.map(({ server, person }) => JSON.stringify({ server, person })));
  for (const owner of owners) {
    // A value may still wait on any machine under an owner who has signed out since. So each owner
    // who ever typed signs in on all machines in turn and gets time to send it.
    for (const machine of world.machines) {
      if (!machine.windows.size) machine.open();
      machine.signOut();
      machine.signIn(JSON.parse(owner));
    }
    await pass(2 * REPLACED);
  }
  // All windows end with the same owner on server0, because checkEnd compares each of them with
  // the last values of that server.
  for (const machine of world.machines) {
    machine.signOut();
    machine.signIn({ server: 'server0', person: 'ann' });
  }
  await pass(REST);
  const { requests } = world;
  await pass(60_000);
  // Once everything is at rest, a whole minute must pass without a single request. This catches
  // values that are sent again and again without changing anything.
  demand(world.requests === requests, () => `${world.requests - requests} requests for nothing`);
  checkEnd(world);
  close(world);
}

/** At every moment: a value that isn't saved shows, and all others are the server's, none older than an own saved one. */
function checkShown(world: World) {
  for (const window of world.windows) {
    const { owner } = window.machine;
    const record = owner && window.record();
    if (!owner || !record) continue;
    const isOwn = (one: Owner) => one.server === owner.server && one.person === owner.person;
    // The queue may also hold edits of another owner, which must not show here, and replaced ones,
    // which are only listed for information. Neither says anything about what the field should
    // show.
    const open = window.queue.edits.filter((one) => isOwn(one) && !one.isReplaced);
    // Paths are arrays and would be compared by identity, so their joined text is the key:
    // ['frontLeft', 'hRide'] becomes 'frontLeft,hRide'. The lookup below has to build it in the
    // same way.
    const edits = new Map(open.map((edit) => [`${edit.path}`, edit]));
    for (const field of world.fields) {
      const shown = toNumber(valueAt(record, field.path));
      const edit = edits.get(`${field.path}`);
      const state = edit && window.queue.stateOf(edit);
      if (state === 'saving' || state === 'waiting') {
        demand(shown === Number(edit?.value), () => `${field.name} hides ${edit?.value} behind ${shown}`);
        continue;
      }
      const effects = world.effectsOf(owner.server, field);
      // The last occurrence counts, so that a value which came back isn't taken for an old one:
      // with 1, 2, 1 on the server and 1 on the screen, this is index 2 and not 0.
      const at = effects.findLastIndex(({ value }) => value === shown);
      demand(at >= 0, () => `${field.name} shows ${shown}, which the server never had`);
      // Entries of lists and refused values are held only to the rule above, that the server has
      // had what is shown. The order is checked for the rest.
      if (field.isEntry || state === 'refused') continue;
      const saved = world.typed.findLast(
        (one) => one.field === field && one.window === window && !!one.acceptedAt && isOwn(one),
      );
      // Without an accepted value of its own the window gets -1 here, and the check below passes,
      // since any index found is larger.
      const savedAt = effects.findIndex(({ value }) => value === saved?.value);
      // It may have given way to what the same person has typed in another window since.
      const hasGivenWay = world.typed.some(
        (one) =>
          saved &&
          one.field === field &&
          one.window !== window &&
          one.machine === saved.machine &&
          one.value > saved.value &&
          isOwn(one),
      );
      demand(at >= savedAt || hasGivenWay, () => `${field.name} went back to ${shown}`);
    }
  }
}

/**
 * Runs when all is at rest. It collects the refused values from the storage of the machines first,
 * because checkField needs them to tell a refused value from a lost one.
 */
function checkEnd(world: World) {
  demand(new Set(world.forwarded).size === world.forwarded.length, () => `forwarded twice: ${world.forwarded}`);
  const refused = new Set<number>();
  for (const { stored } of world.machines) {
    // Each stored text is a JSON list of edits, and flatMap joins them into one. Whatever is left
    // there must carry a refusal; an edit without one was never dealt with.
    for (const { refusal, variables, choice, ...rest } of [...stored.values()].flatMap((text) => JSON.parse(text))) {
      expect(refusal, `still pending: ${JSON.stringify({ variables, ...rest })}`).toBeTruthy();
      const [[path, value]] = valuesOf(variables.record);
      refused.add(Number(value));
      // A value may be refused as 'No number' only if it belongs to a choice or its path ends in
      // TAir. Any other value with this refusal was dragged down by a neighbour that it was sent
      // with.
      const isBad = refusal === 'No number' && !choice && path.at(-1) !== 'TAir';
      demand(!isBad, () => `${path} ${value} was refused for the sake of another value`);
    }
  }
  for (const window of world.windows) {
    const states = window.queue.edits.map((edit) => window.queue.stateOf(edit));
    expect(new Set(states), 'at the end').not.toContain('saving');
    for (const field of world.fields) {
      expect(toNumber(valueAt(window.record(), field.path)), field.name).toBe(
        world.effectsOf('server0', field).at(-1)?.value,
      );
    }
  }
  for (const server of Object.keys(world.servers))
    for (const field of world.fields) checkField(world, server, field, refused);
  for (const typed of world.typed) if (typed.choice) checkChoice(world, typed, typed.choice);
}

/** Whenever a value is stored that was chosen together with others, those are there, too, or what replaces them. */
function checkChoice(world: World, { server, field, value, machine, person }: Typed, choice: readonly Typed[]) {
  const isLater = (one: Typed, than: Typed) =>
    one.field === than.field && one.value > than.value && one.machine === machine && one.person === person;
  // The same value can be stored more than once, and its companions must be there each time, not
  // only the first.
  for (const { at, value: stored, window } of world.effectsOf(server, field)) {
    if (stored !== value) continue;
    for (const other of choice) {
      // The state of the other field at that moment is its last effect up to then. An empty field
      // counts as 0, which can't be mistaken for a typed value, as their numbers start at 1.
      const now = world.effectsOf(server, other.field).findLast((effect) => effect.at <= at)?.value ?? 0;
      // Another window sends what was typed there by itself.
      const isReplaced = world.typed.some(
        (one) => isLater(one, other) && (one.value === now || (one.window !== window && one.at <= at)),
      );
      demand(
        now === other.value || isReplaced,
        () => `${field.name} is ${value} without ${other.field.name} ${other.value}`,
      );
    }
  }
}

/**
 * Judges the whole log of one field on one server: nothing leaked, nothing lost or undone, nobody
 * overruled without notice, and nothing newer replaced by something older. The rules have many
 * excuses, since two windows can't know of each other at once.
 */
function checkField(world: World, server: string, field: Field, refused: Set<number>) {
  const effects = world.effectsOf(server, field);
  const typed = world.typed.filter((one) => one.field === field && one.server === server);
  // In these histories the values are numbered in the order of typing, so a value leads back to
  // who typed it, where and when: 7 is typed[6]. Null gives index -1 and so undefined. This also
  // lets a larger value stand for a later one.
  const by = (value: number | null) => world.typed[(value ?? 0) - 1];
  const values = effects.map(({ value }) => value);
  const where = `${server} ${field.name} ${values}`;

  for (const { value, person } of effects.slice(1)) {
    if (value === null) continue;
    // A value must never turn up on a server other than the one it was typed for. The person is
    // compared only outside of lists, as an entry can also arrive with the list that somebody else
    // sends.
    expect(by(value).server, `${where}: ${value} leaked`).toBe(server);
    if (!field.isEntry) expect(by(value).person, `${where}: ${value} leaked`).toBe(person);
  }

  // Every value has been the server's, unless its person knows better or has typed another one there.
  const open = typed.filter((one) => {
    // Only a later value of the same person on the same machine excuses a missing one. What
    // another person typed doesn't, so a value must have stood on the server at least once before
    // it gave way.
    const isReplaced = typed.some(
      (other) => other.value > one.value && other.machine === one.machine && other.person === one.person,
    );
    return !isReplaced && !one.isRefused && !refused.has(one.value) && !world.discarded.has(one.value);
  });
  const meant = effects.filter(({ isMeant }) => isMeant);
  const lost = open.filter(({ value }) => !meant.some((effect) => effect.value === value));
  demand(!lost.length, () => `${where}: ${lost[0].value} is lost`);
  const end = meant.at(-1)?.value ?? null;
  // The last meant value must still stand, unless what stands now was typed later. With 4 as the
  // last meant value and 3 after it, 4 was undone, which matters only if 4 is still expected in
  // open.
  const isLast = end === values.at(-1) || by(values.at(-1) ?? null)?.at > by(end)?.at;
  demand(isLast || !open.includes(by(end)), () => `${where}: ${end} was undone`);

  // Whoever replaces a value that he has not seen is told of it.
  for (let i = 1; i < effects.length; i++) {
    const [before, after] = [by(effects[i - 1].value), by(effects[i].value)];
    if (!before || !after || !effects[i].isMeant || after.isBlind || before.person === after.person) continue;
    // The defaults excuse a window that has missed something. If it never heard of the earlier
    // value, 0 lies before any typing; if it never saw its own one stored, infinity exceeds the 30
    // s limit. Either way the pair is skipped.
    const [heardAt = 0, seenAt = Number.POSITIVE_INFINITY] = [before, after].map(({ value }) =>
      after.window.heard.get(value),
    );
    // Its person knew it, or the window has missed one of both.
    if (heardAt <= after.at || seenAt > effects[i].at + 30_000) continue;
    // In another window, now closed, they had typed over it before.
    const isSeen = ({ machine, person, window, at }: Typed) =>
      machine === after.machine && person === after.person && Number(window.heard.get(before.value)) <= at;
    // A window that never heard of the value gives NaN in isSeen, and a comparison with NaN is
    // false, so it doesn't count as having seen it.
    if (typed.some((one) => one.at <= after.at && isSeen(one))) continue;
    // It has heard of that one only when it was back.
    const back = effects.slice(i).find(({ value }) => value === before.value);
    if (back && heardAt >= back.at) continue;
    // Another's list had undone it, and nobody has told that it was back.
    if (values.indexOf(before.value) < i - 1) continue;
    demand(world.told.has(before.value), () => `${where}: ${after.value} replaced ${before.value} without a word`);
  }

  // A value may only give way to one that is newer, or as good as new: typed just now, or its window could not know.
  for (let i = 1; i < meant.length; i++) {
    const { value, sentAt = 0, lookedAt = 0 } = meant[i];
    const [before, after] = [by(meant[i - 1].value), by(value)];
    if (before.at <= after.at) continue;
    const isOwn = before.window === after.window && before.person === after.person;
    // The window that knows better sends the later one again.
    const isMended = meant.slice(i + 1).some((later) => by(later.value)?.at >= before.at);
    // One window knows the order of its own values, so an earlier one may follow a later one only
    // if something at least as new as the later one comes afterwards.
    demand(!isOwn || isMended, () => `${where}: ${value} came after a later one`);
    // Of two values that were typed within a second, either may win.
    const since = effects.findLastIndex(({ at }) => at < lookedAt);
    // These are the states between the sender's look at the server and its sending, including the
    // one that stood already. With 3 stored at 100 and 5 at 500, a look at 400 and sending at 600
    // give both; as 3 isn't the replaced 5, the sender met a race.
    const stood = effects.slice(since).filter(({ at }) => at <= sentAt);
    const isRace = stood.some((effect) => effect.value !== before.value);
    const isFair = isRace || sentAt - after.at < 1000 || before.at - after.at < 1000;
    demand(isFair, () => `${where}: ${value} replaced a newer one`);
    // Even a fair replacement must not stay if the window could have known better. It has to be
    // mended or told about, or fall under one of the other exceptions here.
    demand(
      // A window that has never heard of the newer one can't tell.
      field.isEntry ||
        isMended ||
        world.told.has(before.value) ||
        values.indexOf(value) > i ||
        !after.window.heard.has(before.value),
      () => `${where}: ${value} came back`,
    );
  }
}

/** Entries of two lists. Each is filled in one window only. */
const SHARES = FIELDS.GetRunSheetByID.filter(
  ({ name }) => name.startsWith('consumptions') || name.startsWith('tyreFL'),
);

/**
 * Several windows fill the same lists at once while the server restarts, and nobody touches the values of another.
 * Answers how many values their persons have to decide about; all others are on the server.
 */
async function rush(seed: number): Promise<number> {
  const world = new World(seed, [modelServer()], 'GetRunSheetByID');
  // Every third seed gets some trouble with its requests; in the others the restarts alone cause
  // the accidents.
  world.trouble = seed % 3 ? 0 : 0.1;
  const { below, pick, random } = world;
  for (const person of ['ann', 'ben', 'cay']) new Machine(world, { server: 'server0', person }).open();
  if (random() < 0.3) pick(world.machines).open();
  await untilRead(world);

  // Each field has a single writer, so the last value noted here is the one that must stand
  // everywhere at the end. This holds only as long as the shares below don't overlap.
  const typed = new Map<Field, number>();
  // Called by map, so place is the index of the window and the last parameter is the array of all
  // windows. Of three windows, the second one fills the fields 1, 4, 7 and so on.
  const write = async (window: Window, place: number, { length }: Window[]) => {
    const own = SHARES.filter((_, i) => i % length === place);
    for (let i = 0; i < 8; i++) {
      const field = pick(own);
      // A value may come back, and others may have the same.
      const value = 1 + below(4);
      typed.set(field, value);
      window.type(field, value);
      await new Promise((resolve) => setTimeout(resolve, below(random() < 0.8 ? 200 : 1500)));
    }
    // About one window in ten crashes right after its last value, and its machine opens a new one,
    // which has to carry on with what was left.
    if (random() > 0.1) return;
    window.crash();
    window.machine.open();
  };
  for (const start of [0, 4000]) setTimeout(() => world.restart(below(3000)), start + below(2000));
  // Not awaited, because the writers sleep on the faked clock, which moves only in pass below;
  // awaiting them here would hang. Eight pauses of less than 1.5 s each fit into the 12 s that
  // follow.
  void Promise.all(world.windows.map(write));
  await pass(12_000);
  world.trouble = 0;
  await pass(20_000);

  // Compares the server and every window with the last typed values, except for refused paths, and
  // answers how many paths were refused. It runs before and after the quiet time, so values must
  // arrive within 20 s and also stay.
  const check = () => {
    const edits = world.windows.flatMap(({ queue }) => queue.edits);
    // A set of paths counts a value once, even if several windows list it as refused.
    const refused = new Set(edits.filter(({ refusal }) => refusal).map(({ path }) => `${path}`));
    const record = world.recordOf('server0');
    for (const [{ name, path }, value] of typed) {
      if (refused.has(`${path}`)) continue;
      const shown = [record, ...world.windows.map((window) => window.record())].map((one) => valueAt(one, path));
      demand(
        shown.every((one) => one === value),
        () => `${name} is ${shown} and not ${value}`,
      );
    }
    return refused.size;
  };
  check();
  await pass(REST);
  const { requests } = world;
  await pass(60_000);
  demand(world.requests === requests, () => `${world.requests - requests} requests for nothing`);
  const refused = check();
  close(world);
  return refused;
}

// Up to one value in 50 histories may be left for somebody to decide. With fewer than 50
// histories, none may.
test('several people fill one list while the server restarts', async () => {
  let refused = 0;
  for (let seed = FIRST; seed < FIRST + HISTORIES; seed++) {
    refused += await rush(seed).catch((error) => {
      error.message = `seed ${seed}: ${error.message}`;
      throw error;
    });
  }
  // At times an accident looks just as if somebody had taken a value back on purpose.
  expect(refused).toBeLessThanOrEqual(HISTORIES / 50);
}, 900_000);

test.each((Object.keys(FIELDS) as TestedQuery[]).filter((query) => FIELDS[query].length))(
  'random histories of %s',
  async (query) => {
    // Both servers serve all seeds of a query. There are two so that a person can sign in at the
    // other one while values for the first still wait, which is how a leak would show.
    const servers = [modelServer(), modelServer()];
    for (let seed = FIRST; seed < FIRST + HISTORIES; seed++) {
      await history(seed, servers, query).catch((error) => {
        error.message = `seed ${seed}: ${error.message}`;
        throw error;
      });
    }
  },
  900_000,
);

test('what is derived fits the newest values, though two people fill in the corners while the server restarts', async () => {
  for (let seed = FIRST; seed < FIRST + HISTORIES; seed++) {
    const server = modelServer();
    const world = new World(seed, [server], 'GetCarSetup');
    world.trouble = seed % 3 ? 0 : 0.1;
    // Written straight to the server before any window opens, so that all of them start from a
    // record with this style.
    server.answer('ann', UpdateCarSetupDocument, { id: world.ids[0], record: { setupSheetStyle: 'F319' } });
    for (const person of ['ann', 'ben']) new Machine(world, { server: 'server0', person }).open();
    await untilRead(world);
    setTimeout(() => world.restart(world.below(3000)), world.below(3000));
    for (let i = 0; i < 5; i++) {
      // Each person keeps to one corner, so neither overwrites the other. Any mismatch at the end
      // comes from the derived values, which depend on both corners.
      for (const [place, window] of world.windows.entries()) window.type(world.fields[place], 1 + world.below(9));
      await pass(world.below(1500));
    }
    const last = world.fields.map(({ path }) => world.typed.findLast(({ field }) => field.path === path)?.value ?? 0);
    world.trouble = 0;
    await pass(REST);
    const { requests } = world;
    await pass(60_000);
    demand(world.requests === requests, () => `seed ${seed}: ${world.requests - requests} requests for nothing`);
    // With 3 and 6 in the corners the mean is 4.5, so the front must measure 0.1197 - 4.5 =
    // -4.3803. A value derived from an outdated corner would miss this.
    const mean = (last[0] + last[1]) / 2;
    for (const record of [world.recordOf('server0'), ...world.windows.map((window) => window.record())])
      expect(record, `seed ${seed}`).toMatchObject({
        frontLeft: { hRide: last[0], hRideMeasurement: expect.closeTo(0.1197 - last[0], 9) },
        frontRight: { hRide: last[1], hRideMeasurement: expect.closeTo(0.1197 - last[1], 9) },
        front: { hRide: mean, hRideMeasurement: expect.closeTo(0.1197 - mean, 9) },
      });
    close(world);
  }
}, 900_000);

test('what is typed into a lap goes where the lap stands now, though the run was split twice meanwhile', async () => {
  const { server, world } = await openCalm('GetRunSheetByID');
  const [{ queue }] = world.windows;
  // The lap is addressed by its _id and not by its place in the list, which changes when the run
  // is split.
  const save = (lap: Fields) => queue.save(world.kind, { id: world.ids[0], record: { laps: { $items: lap } } });
  world.restart(10_000);
  const saved = [
    save({ '_id=l2': { lapComment: 'traffic' } }),
    save({ '_id=l2': { tSectorsManual: { $list: { 1: 31 } } } }),
  ];
  const second = server.split(world.ids[0]);
  // The new run gets a first sector time of its own. The waiting edit sets only index 1, so 30
  // must survive next to 31.
  server.recordOf(second).laps[0].tSectorsManual = [30];
  await pass(90_000);
  await Promise.all(saved);
  expect(server.recordOf(second).laps).toEqual([{ _id: 'l2', lapComment: 'traffic', tSectorsManual: [30, 31] }]);
  expect(server.recordOf(world.ids[0]).laps).toEqual([{ _id: 'l1' }]);
  expect(queue.edits).toEqual([]);

  world.restart(2000);
  // No lap has this id, so the save fails once the server is back. The rejection is caught, as the
  // refusal in the queue is what counts.
  save({ '_id=gone': { lapComment: 'late' } }).catch(() => {});
  await pass(30_000);
  expect(queue.edits).toMatchObject([{ refusal: 'This lap does not exist any more.' }]);
  close(world);
});

test('the time that a lap is planned with is sent when somebody types it without a connection', async () => {
  const server = modelServer();
  const world = new World(FIRST, [server], 'GetRunSheetByID');
  world.calm();
  const record = () => server.recordOf(world.ids[0]);
  Object.assign(record().laps[0], { tLapManual: 103.2, NLapRunManual: 0 });
  new Machine(world, { server: 'server0', person: 'ann' }).open();
  await untilRead(world);
  const [{ queue }] = world.windows;
  // The saved time equals the stored 103.2, so the value itself can't show whether anything was
  // sent; a changed updatedAt does. The text 1:43.2 is 60 + 43.2 s, and it alone makes the
  // difference between the two calls.
  const isWritten = async (text?: string) => {
    const before = record().updatedAt;
    world.restart(10_000);
    const laps = { $items: { '_id=l1': { tLapManual: 103.2 } } };
    const saved = queue.save(world.kind, { id: world.ids[0], record: { laps } }, { text });
    await pass(60_000);
    await saved;
    return record().updatedAt !== before;
  };
  expect(await isWritten('1:43.2')).toBe(true);
  // What another lap type brings along is there already.
  expect(await isWritten()).toBe(false);
  expect(queue.edits).toEqual([]);
  close(world);
});

test('the distance of a run follows its two ends, though each is typed by another person and a window closes', async () => {
  for (let seed = FIRST; seed < FIRST + HISTORIES; seed++) {
    const server = modelServer();
    const world = new World(seed, [server], 'GetCarSetupForSetupSheetFlex');
    const source = { name: 'RunDistance', sources: [{ _id: 'typed', aliasType: 'Manual' }] };
    const record = { chassisAssemblyID: 'car', chassisSpec: { trackingSources: [source] } };
    server.answer('ann', UpdateCarSetupDocument, { id: world.ids[0], record });
    for (const person of ['ann', 'ben']) new Machine(world, { server: 'server0', person }).open();
    await untilRead(world);
    const [ann, ben] = world.windows;
    ann.save([[['manualStartMileage'], 1000]], world.query);
    await pass(world.below(300));
    // Nobody types the distance itself. It must come out as 6000 - 1000 = 5000, although neither
    // window entered both ends and the second one closes within 3 s.
    ben.save([[['manualEndMileage'], 6000]], world.query);
    await pass(world.below(3000));
    ben.crash();
    ben.machine.open();
    world.trouble = 0;
    await pass(60_000);
    demand(server.recordOf(world.ids[0]).runDistance === 5000, () => `seed ${seed}: it isn't 5 km`);
    close(world);
  }
});

test('what a choice empties goes to later runs only when the choice is stored', async () => {
  const server = modelServer();
  const { answer } = server;
  let isRefused = true;
  // Refuses only requests for this one field and hands all others to the original answer, until
  // isRefused is cleared.
  server.answer = (person, document, variables) =>
    isRefused && variables.field === 'frontLeft.hRide'
      ? { errors: [{ message: 'Not today' }] }
      : answer(person, document, variables);
  const world = new World(FIRST, [server], 'GetCarSetupForSetupSheetFlex');
  world.calm();
  new Machine(world, { server: 'server0', person: 'ann' }).open();
  await untilRead(world);
  const [{ queue }] = world.windows;
  const record = { frontLeft: { hRide: 1 }, rear: { hRide: 2 } };
  const typing = { view: world.query, isForwarded: true, together: true };
  queue.save(world.kind, { id: world.ids[0], record }, typing).catch(() => {});
  await pass(30_000);
  expect(queue.edits.map(({ refusal }) => refusal)).toEqual(['Not today', 'Not today']);
  // The 2 must not have gone out, because the choice that it belongs to was refused. After the
  // retry of one part, both follow: 1 once more, then 2.
  expect(world.forwarded).toEqual([1]);

  isRefused = false;
  void queue.retry(queue.edits[1]);
  await pass(30_000);
  expect(world.recordOf('server0')).toMatchObject(record);
  expect(world.forwarded).toEqual([1, 1, 2]);
  close(world);
});

test('what is typed into two setups without a connection is in both, though the first one is passed on to the second', async () => {
  for (let seed = 1; seed <= 10; seed++) {
    const server = modelServer();
    const world = new World(seed, [server], 'GetCarSetupForSetupSheetFlex');
    world.trouble = 0;
    const [first, second] = [world.ids[0], server.add()];
    const { answer } = server;
    server.answer = (person, document, variables) => {
      // The server passes the value on to the second setup only while that one is empty there, so
      // the second setup briefly holds 1. Its own waiting 2 must not take this for a colleague's
      // newer value and give way.
      if (document === ForwardUpdateCarSetupDocument && !server.recordOf(second).frontLeft)
        answer(person, UpdateCarSetupDocument, { id: second, record: { frontLeft: { hRide: variables.value } } });
      return answer(person, document, variables);
    };
    new Machine(world, { server: 'server0', person: 'ann' }).open();
    await pass(3000);
    const [{ queue }] = world.windows;
    world.restart(10_000);
    for (const [id, hRide] of [[first, 1] as const, [second, 2] as const]) {
      const typing = { view: world.query, isForwarded: id === first, over: null };
      queue.save(world.kind, { id, record: { frontLeft: { hRide } } }, typing).catch(() => {});
    }
    await pass(60_000);
    expect([first, second].map((id) => server.recordOf(id).frontLeft.hRide)).toEqual([1, 2]);
    expect(queue.edits, `seed ${seed}`).toEqual([]);
    close(world);
  }
});

test('a choice that waits is refused whole, also when a part of it stands there already and its window was closed', async () => {
  const { server, world, machine } = await openCalm('GetCarSetupForSetupSheetFlex');
  const [first] = world.windows;
  const [id] = world.ids;
  world.restart(10_000);
  const record = { frontLeft: { hRide: 1 }, rear: { hRide: 2 }, front: { hRide: 3 } };
  const typing = { together: true, label: 'Ride heights', text: 'Kerbs' };
  first.queue.save(world.kind, { id, record }, typing).catch(() => {});
  // A short while for the choice to be stored on the machine before its window is gone.
  await pass(100);
  first.crash();
  // The rear already equals the own choice and the front is untouched; only frontLeft differs.
  // Still all three parts must be refused, as a choice is never stored in pieces.
  const theirs = { frontLeft: { hRide: 5 }, rear: { hRide: 2 } };
  server.answer('ben', UpdateCarSetupDocument, { id, record: theirs });
  machine.open();
  await pass(60_000);
  const [{ queue }] = world.windows;
  expect(queue.edits.map(({ path, refusal, text }) => [path[0], !!refusal, text])).toEqual([
    ['frontLeft', true, 'Kerbs'],
    ['rear', true, undefined],
    ['front', true, undefined],
  ]);
  expect(world.recordOf('server0')).toMatchObject(theirs);
  void queue.retry(queue.edits[0]);
  expect(queue.edits[0]).toMatchObject({ text: 'Kerbs', label: 'Ride heights' });
  await pass(30_000);
  expect(world.recordOf('server0')).toMatchObject(record);
  close(world);
});

test('a choice that a later one has replaced unseen is put back as one', async () => {
  const { server, world } = await openCalm('GetCarSetupForSetupSheetFlex');
  const [{ queue }] = world.windows;
  const [id] = world.ids;
  const [theirs, own] = [5, 1].map((hRide) => ({ frontLeft: { hRide }, rear: { hRide } }));
  // Both choose in the same moment.
  queue.save(world.kind, { id, record: own }, { together: true, label: 'Ride heights' }).catch(() => {});
  // The own choice is on its way before the other one is written, so the window hasn't seen the 5
  // that it replaces.
  await settled();
  server.answer('ben', UpdateCarSetupDocument, { id, record: theirs });
  await pass(30_000);
  expect(server.recordOf(id)).toMatchObject(own);
  expect(queue.edits).toMatchObject([{ value: 5, isReplaced: true, label: 'Ride heights' }, { value: 5 }]);
  // Retrying the first entry brings back both heights, and the list is empty afterwards. Only that
  // first entry carries the label of the choice.
  void queue.retry(queue.edits[0]);
  await pass(30_000);
  expect(server.recordOf(id)).toMatchObject(theirs);
  expect(queue.edits).toEqual([]);
  close(world);
});

test('what gave way in two windows unseen is listed once when one of them is gone', async () => {
  const { server, world } = await openCalm('GetRunSheetByID', 2);
  const [first, second] = world.windows;
  for (const [window, info] of [[first, 'Ben'] as const, [second, 'Ben again'] as const]) {
    window.save([[['info'], `Ann, after ${info}`]], world.query);
    await settled();
    server.answer('ben', UpdateRunsheetDocument, { id: world.ids[0], record: { info } });
    await pass(40_000);
  }
  first.crash();
  await pass(10_000);
  // Both windows replaced a text in the same field. With the first one gone, the remaining window
  // must show just the latest of them and not a second row for 'Ben'.
  expect(second.queue.edits).toMatchObject([{ value: 'Ben again', isReplaced: true }]);
  close(world);
});

test.each([0, 30_000])(
  'a value that the server reads long after it was given up hides no later one, typed %i ms after it',
  async (pause) => {
    const { server, world } = await openCalm('GetRunSheetByID');
    const [{ queue }] = world.windows;
    const [id] = world.ids;
    const type = (record: Fields) => queue.save(world.kind, { id, record }, { label: 'Info' });
    const { answer } = server;
    let arrive: (() => void) | undefined;
    server.answer = (...request) => {
      // Holds back the first mutation only: it is kept in arrive and answered with nothing, as if
      // it had got stuck on the way. Later requests pass, since arrive is set by then.
      if (arrive || !request[1].includes('mutation')) return answer(...request);
      arrive = () => answer(...request);
      world.restart(2000);
      return {};
    };
    void type({ info: 'Dry', tyreFL: { hTyreTread: { $list: { 0: 3 } } } });
    while (!arrive) await pass(10);
    await pass(pause);
    void type({ info: 'Damp', tyreFL: { hTyreTread: { $list: { 0: 2, 1: 2 } } } });
    await pass(60_000);
    expect(server.recordOf(id)).toMatchObject({ info: 'Damp', tyreFL: { hTyreTread: [2, 2] } });

    // The old request now takes effect after the newer values were stored. The window has to
    // notice this and list all three values as refused, including the second tread, which the old
    // request didn't contain.
    arrive();
    await pass(30_000);
    const late = expect.stringContaining('An earlier value of yours came late');
    expect(queue.edits).toMatchObject([
      { value: 'Damp', label: 'Info', refusal: late },
      { value: 2, refusal: late },
      { value: 2, refusal: late },
    ]);
    for (const edit of queue.edits) void queue.retry(edit);
    await pass(60_000);
    expect(server.recordOf(id)).toMatchObject({ info: 'Damp', tyreFL: { hTyreTread: [2, 2] } });
    expect(queue.edits).toEqual([]);
    close(world);
  },
);

test('a list that a colleague has emptied as a whole stays empty', async () => {
  const { server, world } = await openCalm('GetRunSheetByID');
  const [window] = world.windows;
  const [id] = world.ids;
  for (const field of world.fields.filter(({ name }) => name.startsWith('consumptions'))) window.type(field);
  await pass(30_000);
  expect(server.recordOf(id).consumptions).toHaveLength(2);
  server.answer('ben', UpdateRunsheetDocument, { id, record: { consumptions: null } });
  // Long enough for the window to send its entries again if it took the emptied list for an
  // accident.
  await pass(60_000);
  expect([server.recordOf(id).consumptions, window.queue.edits]).toEqual([null, []]);
  close(world);
});

test('what replaces a part of a waiting choice says what is chosen now', async () => {
  const world = new World(FIRST, [modelServer()], 'GetCarSetupForSetupSheetFlex');
  new Machine(world, { server: 'server0', person: 'ann' }).open();
  await untilRead(world);
  const [{ queue }] = world.windows;
  const [id] = world.ids;
  world.restart(10_000);
  const choose = (record: object, text: string) =>
    queue.save(world.kind, { id, record }, { together: true, label: 'Ride heights', text }).catch(() => {});
  void choose({ frontLeft: { hRide: 1 }, rear: { hRide: 2 }, front: { hRide: 3 } }, 'Kerbs');
  void choose({ frontLeft: { hRide: 4 }, front: { hRide: null } }, 'One corner');
  // Checked at once, before anything is sent: 4 and the emptied front join the waiting 2 of the
  // first choice under one choice, and only the newer text is left.
  expect(new Set(queue.edits.map(({ choice }) => choice)).size).toBe(1);
  expect(queue.edits.flatMap(({ text }) => text ?? [])).toEqual(['One corner']);
  await settled();
  close(world);
});

test('a waiting value goes out though the clock of the machine is set back', async () => {
  const world = new World(FIRST, [modelServer()], 'GetRunSheetByID');
  const machine = new Machine(world, { server: 'server0', person: 'ann' });
  machine.open();
  await untilRead(world);
  world.restart(2000);
  world.windows[0].type(world.fields[2], 7);
  await settled();
  world.windows[0].crash();
  machine.open();
  await settled();
  // The new window has taken up the waiting value with a time that now lies five hours ahead. A
  // wait reckoned from that time would by far outlast the 30 s given below.
  vi.setSystemTime(Date.now() - 5 * 3_600_000);
  world.calm();
  await pass(30_000);
  expect(world.recordOf('server0')).toMatchObject({ weather: { TTrack: 7 } });
  close(world);
});

test.each([10_000, 40_000])(
  'what is typed after the clock of the server was set back shows in all windows again, %i ms after the last entry',
  async (pause) => {
    const server = modelServer();
    const world = new World(FIRST, [server], 'GetCarSetup');
    world.calm();
    for (const person of ['ann', 'ben']) new Machine(world, { server: 'server0', person }).open();
    await untilRead(world);
    const [ann, ben] = world.windows;
    ann.type(world.fields[0], 1);
    await pass(pause);
    // The second value gets an earlier time from the server than the first. A window that simply
    // trusted the larger time would keep showing 1.
    server.clock = 0;
    ann.type(world.fields[0], 2);
    await pass(40_000);
    for (const window of [ann, ben])
      for (const { name } of world.views) expect(window.record(name)).toMatchObject({ frontLeft: { hRide: 2 } });
    close(world);
  },
);

test('a sheet keeps its own newest value though the other sheet, which lacks the field, hears of a later state first', async () => {
  const world = new World(FIRST, [modelServer()], 'GetCarSetup');
  world.calm();
  new Machine(world, { server: 'server0', person: 'ann' }).open();
  await untilRead(world);
  const [window] = world.windows;
  // Without a connection the window hears only what is handed to it below, in exactly that order.
  window.disconnect();
  window.save([[['frontLeft', 'suspension', 'aCaster'], 23]], 'GetCarSetup');
  const hear = (second: number, view: string, record: Fields) => {
    // The seconds only set the order: 1 gives 00:33:21 and 2 gives 00:33:22 on the first day of
    // 1970.
    const updatedAt = new Date(2e6 + second * 1000).toISOString();
    window.queue.receive(world.kind, { _id: world.ids[0], updatedAt, ...record }, view);
  };
  // The other sheet hears of second 2 first, without the field. If both sheets shared one newest
  // time, the state of second 1 would be dropped as outdated and the 23 would wait for ever.
  hear(2, 'GetCarSetupForSetupSheetFlex', {});
  hear(1, 'GetCarSetup', { frontLeft: { suspension: { aCaster: 23 } } });
  await pass(30_000);
  expect(window.queue.edits).toEqual([]);
  expect(window.record()).toMatchObject({ frontLeft: { suspension: { aCaster: 23 } } });
  close(world);
});

test('a text that is being written is saved when its window is gone, and never over a newer one', async () => {
  const { server, world, machine } = await openCalm('GetRunSheetByID', 2);
  const [first, second] = world.windows;
  const { kind, ids } = world;
  const write = (window: Window, value: string) =>
    window.queue.keepDraft({ kind, id: ids[0], path: ['info'], value, label: 'Info' });
  const stored = () => server.recordOf(ids[0]).info;

  write(first, 'The rear');
  await pass(60_000);
  write(first, 'The rear steps out');
  await pass(60_000);
  // As long as its window lives, a draft is neither sent nor listed as an edit, not even after two
  // minutes.
  expect([stored(), ...[first, second].map(({ queue }) => queue.edits.length)]).toEqual([undefined, 0, 0]);
  first.crash();
  await pass(30_000);
  expect([stored(), second.queue.edits]).toEqual(['The rear steps out', []]);

  write(second, 'The rear steps out in turn 4');
  server.answer('ben', UpdateRunsheetDocument, { id: ids[0], record: { info: 'Fine now' } });
  await pass(3000);
  write(second, 'The rear steps out in turn 4 and 5');
  // A new window opens before the old one goes, so somebody is there to take over the draft. It
  // was begun before the colleague's text, so it must end up as a refused edit and not on the
  // server.
  machine.open();
  second.crash();
  await pass(30_000);
  expect(stored()).toBe('Fine now');
  const [{ queue }] = world.windows;
  expect(queue.edits).toMatchObject([{ value: 'The rear steps out in turn 4 and 5', refusal: expect.any(String) }]);

  // What was left is saved as ever, or was given up.
  write(world.windows[0], 'Never mind');
  // A forgotten draft leaves nothing behind for the next window to save, so the crash below
  // changes nothing.
  queue.forgetDraft({ kind, id: ids[0], path: ['info'] });
  world.windows[0].crash();
  machine.open();
  await pass(30_000);
  expect(stored()).toBe('Fine now');

  // Somebody writes on while the first part is on its way.
  const [last] = world.windows;
  void last.queue.save(kind, { id: ids[0], record: { info: 'Box' } });
  // The longer text builds on the 'Box' that is still being saved. When the window is gone, it
  // must count as a continuation of that text and be saved, not be refused as a conflict.
  write(last, 'Box, box');
  await pass(30_000);
  expect(stored()).toBe('Box');
  last.crash();
  machine.open();
  await pass(30_000);
  expect(stored()).toBe('Box, box');
  close(world);
});
