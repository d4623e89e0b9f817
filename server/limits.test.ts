/*
 * Checks on a store in memory of the test what a person limited to some events and cars can read,
 * change and hear of. One test holds the schema against LIMITED and OWNERS. The others build the
 * same season of three runs, sign somebody in and ask as that person, so the order of signing in
 * and asking decides whose sight is tested. The first run is the visible one; the other two each
 * miss the limits in one way.
 */
import { isObjectType, subscribe } from 'graphql';
import { expect, test } from 'vitest';
import { prepare } from './execute.ts';
import { LIMITED, OWNERS } from './limits.ts';
import { isRecord } from './links.ts';
import { collectionOf } from './schema.ts';
import type { Fields } from './store.ts';
import { openStore } from './testing/ask.ts';

/** They name an event or a run, and are of use without it. */
const FREE = ['SimulationDriveFile', 'TimingServiceConfig', 'TyreWear'];

// Goes by the field names of the schema: a record type with a field such as `sessionID` has to be
// in LIMITED or be listed here. A new type that is neither fails the test, so somebody has to
// decide about it.
test('each record that names an event, a car or what hangs on them is limited, or free', () => {
  const { schema } = openStore();
  const naming = Object.values(schema.getTypeMap()).filter(
    (type) => isObjectType(type) && isRecord(type) && Object.keys(type.getFields()).some((name) => name in OWNERS),
  );
  const open = naming.map((type) => collectionOf(schema, type)).filter((name) => !LIMITED.has(name));
  // A season shows the ids of all of its cars.
  expect(open.sort()).toEqual(['Season', ...FREE]);
});

/** Three runs with all that hangs on them. A person who is limited to an event and a car sees the first of them. */
function openSeason() {
  // The links run both ways between a run and its setup, and between a setup and its assembly, so
  // the rows are first added with one direction, then completed.
  const store = openStore();
  const { add, get } = store;
  const seasonID = add('Season', {});
  const [car, otherCar] = ['7', '8'].map((startNumber) => add('Contestant', { seasonID, startNumber }));
  const [event, otherEvent] = ['Round 1', 'Round 2'].map((name) => add('Event', { name, seasonID }));
  // One session for an event, found by the event's id when the rows are made. The first two runs
  // therefore share their session.
  const sessionOf = Object.fromEntries([event, otherEvent].map((eventID) => [eventID, add('Session', { eventID })]));
  const tyreID = add('Tyre', { name: 'FL 1' });
  const partID = add('Part', {});
  // The first pair lies within both limits. The second is out by its car alone and the third by
  // its event alone, so neither limit can stand in for the other.
  const rows = [
    [event, car],
    [event, otherCar],
    [otherEvent, car],
  ].map(([eventID, contestantID]) => {
    const sessionID = sessionOf[eventID];
    const runSheet = add('RunSheet', { sessionID, contestantID, mileage: 5000, tyreFL: { tyreID } });
    const carSetup = add('CarSetup', { runSheetID: runSheet, contestantID });
    const assembly = add('AnyAssembly', { type: 'CHASSIS', carSetupID: carSetup });
    // These links need ids that exist only after the adding above. The rest of each record is
    // spread in, so that it is written back along with the link.
    store.store.transaction(() => {
      store.store.put('RunSheet', { ...get('RunSheet', runSheet), setupID: carSetup });
      store.store.put('CarSetup', { ...get('CarSetup', carSetup), chassisAssemblyID: assembly });
    });
    // The keys are the names of the queries for one record, and the test below asks for them by
    // these names. Renaming one changes what is asked.
    return {
      runSheet,
      carSetup,
      assembly,
      event: eventID,
      session: sessionID,
      partInstance: add('PartInstance', { parentID: assembly, partID }),
      job: add('Job', { runSheetID: runSheet }),
      issue: add('IssueQuery', { eventID, contestantIDs: [contestantID] }),
      simResult: add('SimResult', { carSetupID: carSetup }),
      runPlan: add('RunPlan', { sessionID, contestantID }),
    };
  });
  const limits = { visibleEventIDs: [event], visibleContestantIDs: [car] };
  return { ...store, seasonID, car, otherCar, tyreID, partID, limits, runs: rows };
}

test('a limited person sees what hangs on the own events and cars, wherever it is asked for', async () => {
  const { runs, limits, seasonID, tyreID, partID, ask, signIn, store } = openSeason();
  const [own, ...others] = runs;
  const mileages = async () => [
    await ask('tyre', { _id: tyreID }, '{ mileage }'),
    await ask('part', { _id: partID }, '{ lifetimeMileage }'),
  ];
  // Taken before anybody limited signs in: three runs of 5000 with the same tyre and the same part
  // make 15,000.
  const ofAll = await mileages();
  expect(ofAll).toEqual([{ mileage: 15_000 }, { lifetimeMileage: 15_000 }]);

  // All three setups are listed for the person, though two of them are hidden, to show that a list
  // of ids on a visible record gives nothing away.
  const personID = signIn('CHIEF_ENGINEER', { ...limits, userSetupIDs: runs.map(({ carSetup }) => carSetup) });
  const lists = { assembly: 'assemblies' } as Fields;
  for (const [kind, _id] of Object.entries(own)) {
    const list = await ask(lists[kind] ?? `${kind}s`, {}, '{ items { _id } }');
    expect(list, kind).toEqual({ items: [{ _id }] });
    expect(await ask(kind, { _id }, '{ _id }'), kind).toEqual({ _id });
    // The second run has its event and session in common with the first, so equal ids are skipped.
    // A hidden record is answered with null, like one that isn't there.
    for (const other of others as Fields[])
      if (other[kind] !== _id) expect(await ask(kind, { _id: other[kind] }, '{ _id }'), kind).toBeNull();
  }
  // A count of 3 would tell that two more setups exist, even though the page holds one.
  expect(await ask('carSetups', { perPage: 1 }, '{ count }')).toEqual({ count: 1 });
  // A season is not limited itself, so it is answered, with the hidden event taken out of both its
  // ids and its records. Both cars stay, as Contestant isn't in LIMITED.
  const season = await ask('season', { _id: seasonID }, '{ eventIDs events { _id } contestants { startNumber } }');
  expect(season.events).toEqual([{ _id: own.event }]);
  expect(season.eventIDs).toEqual([own.event]);
  expect(season.contestants).toHaveLength(2);
  expect(await ask('person', { _id: personID }, '{ userSetups { _id } }')).toEqual({
    userSetups: [{ _id: own.carSetup }],
  });
  const inEvent = (eventID: string) => ask('partsInEvent', { eventID }, '{ items { runs { runID } runDistance } }');
  // The list names the visible run alone, while the distance counts both runs of the event: 2 ×
  // 5000 = 10,000.
  expect(await inEvent(own.event)).toEqual({ items: [{ runs: [{ runID: own.runSheet }], runDistance: 10_000 }] });
  expect(await inEvent(others[1].event)).toBeNull();
  expect(await ask('flattenedSetupForSimulation', { carSetupID: others[0].carSetup })).toBeNull();
  expect(await mileages()).toEqual(ofAll);

  // Empty lists count as no limit, so all three setups are seen again. The limits are remembered
  // by the person's record, and the new record has none remembered yet.
  store.transaction(() => store.put('Person', { _id: personID, visibleEventIDs: [], visibleContestantIDs: [] }));
  expect(await ask('carSetups', {}, '{ count }')).toEqual({ count: 3 });
});

test('nobody changes what they do not see, or makes something out of their sight', async () => {
  const { runs, limits, car, otherCar, seasonID, ask, signIn, get, store } = openSeason();
  const [own, onOtherCar, atOtherEvent] = runs;
  const setups = runs.map(({ carSetup }) => carSetup);
  const personID = signIn('CHIEF_ENGINEER', { ...limits, userSetupIDs: setups });
  // Compared again after the refused calls: none of them may have committed anything, not even a
  // part of its work.
  const before = store.commits;
  const run = { sessionID: own.session, contestantID: otherCar };
  // The calls reach for something hidden in different ways: as the record itself, as a new owner
  // of a visible one, as a source to copy, or beside a visible one in the same list, as with the
  // two jobs.
  const calls: [operation: string, args: Fields, selection?: string][] = [
    ['updateRunSheet', { _id: atOtherEvent.runSheet, record: { info: 'x' } }],
    ['updateRunSheet', { _id: own.runSheet, record: { contestantID: otherCar } }],
    ['updateRunSheet', { _id: own.runSheet, record: { sessionID: atOtherEvent.session } }],
    ['addRunSheet', { record: run }],
    ['removeCarSetup', { _id: onOtherCar.carSetup }],
    ['updateCarSetup', { _id: own.carSetup, record: { chassisAssemblyID: onOtherCar.assembly } }],
    ['copyCarSetup', { sourceSetupID: onOtherCar.carSetup, targetRunSheetID: own.runSheet }, '{ newSetupID }'],
    ['manageJobs', { jobIDs: [own.job, onOtherCar.job], action: 'CLOSE' }, '{ jobIDs }'],
    ['addJob', { target: 'JOB', record: { runSheetID: atOtherEvent.runSheet } }],
    ['addSession', { record: { eventID: atOtherEvent.event } }],
    ['cloneRunPlan', { runPlanID: own.runPlan, contestantID: otherCar, sessionID: own.session }, '{ _id }'],
    ['updateTyrePressureSheet', { eventID: own.event, contestantID: otherCar, record: {} }, '{ _id }'],
  ];
  // A refusal becomes its message, while a call that succeeds gives an object, which fails the
  // match on text. The names of the record's fields tell apart the calls of the same operation.
  for (const [operation, args, selection = '{ recordId }'] of calls) {
    const answer = await ask(operation, args, selection).catch(({ message }) => message);
    expect(answer, `${operation} ${Object.keys(args.record ?? {})}`).toEqual(
      expect.stringMatching(/not exist any more|may not/),
    );
  }
  expect(store.commits).toBe(before);

  // Naming the car that the run already has is no move out of sight, so this one has to pass.
  await ask('updateRunSheet', { _id: own.runSheet, record: { info: 'x', contestantID: car } }, '{ recordId }');
  // The page has read the list without those that stay hidden, and sends it back with one less.
  await ask('updateMe', { record: { userSetupIDs: [] } }, '{ recordId }');
  // The setup that the person could see is gone from the list. The two hidden ones stay, since the
  // person could not know that the empty list would drop them.
  expect(get('Person', personID).userSetupIDs).toEqual(setups.slice(1));
  // The new event can't be in the person's list of visible events yet, but its answer must still
  // show it with its session.
  const event = { eventRecord: { name: 'Test day', seasonID }, sessions: [{ name: 'Morning' }] };
  expect(await ask('addFullEvent', event, '{ name sessions { name } }')).toMatchObject({
    name: 'Test day',
    sessions: [{ name: 'Morning' }],
  });
});

test('why something can not be deleted names nothing that stays hidden', async () => {
  const { runs, limits, add, get, ask, signIn, store } = openSeason();
  const chassisID = add('Chassis', {});
  const titles = ['Wet', 'Race', 'Long run'];
  store.transaction(() =>
    runs.map(({ carSetup }, index) =>
      store.put('CarSetup', { ...get('CarSetup', carSetup), chassisID, title: titles[index] }),
    ),
  );
  const refusal = () => ask('removeChassis', { _id: chassisID }, '{ recordId }').catch(({ message }) => message);
  signIn('CHIEF_ENGINEER', limits);
  // The number covers all that stands in the way, so it stays 3, but of the titles just the
  // visible one is told.
  expect(await refusal()).toBe('It is still used by 3 car setups (Wet)');
  signIn('CHIEF_ENGINEER');
  expect(await refusal()).toBe('It is still used by 3 car setups (Wet, Race, Long run)');
});

test('a limited person is sent no changes of what stays hidden, nor of what is deleted with it', async () => {
  const { runs, limits, add, schema, ask, signIn, asker } = openSeason();
  // The run with the other car is left out; this test needs just the one at the other event.
  const [own, , atOtherEvent] = runs;
  signIn('MECHANIC', limits);
  const document = prepare(schema, 'subscription { jobRemoved { _id } }');
  if (!('kind' in document)) throw document[0];
  // The subscription takes the context of the mechanic who is signed in now. Signing in the admin
  // afterwards changes who removes, not who listens.
  const events = await subscribe({ schema, document, contextValue: asker() });
  if (!(Symbol.asyncIterator in events)) throw events;
  signIn('ADMIN');
  // It names no run itself, and is within the limits by way of its parent job.
  const subTask = add('Job', { parentID: own.job });
  // The hidden run goes first: if its job were sent, it would arrive before the two expected ones
  // and fail the comparison.
  await ask('removeRunSheet', { _id: atOtherEvent.runSheet }, '{ recordId }');
  await ask('removeRunSheet', { _id: own.runSheet }, '{ recordId }');
  const heard = [await events.next(), await events.next()] as Fields[];
  expect(heard.map(({ value }) => value.data.jobRemoved._id)).toEqual([own.job, subTask]);
});
