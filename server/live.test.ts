/*
 * Checks what reaches subscribers, how lists sort by computed values, and that dates of change
 * keep rising. Each test opens its own store. Subscriptions are opened before the write whose
 * effect they should hear, and then read one event at a time.
 */
import { setTimeout } from 'node:timers/promises';
import { type DocumentNode, subscribe } from 'graphql';
import { expect, onTestFinished, test, vi } from 'vitest';
import { prepare } from './execute.ts';
import type { Fields } from './store.ts';
import { openStore } from './testing/ask.ts';

test('subscribers are sent what follows from other writes', async () => {
  const { schema, store, add, get, ask, asker } = openStore();
  const eventID = add('Event', {});
  const sessionID = add('Session', { eventID });
  const contestantID = add('Contestant', {});
  const assemblyID = add('AnyAssembly', { type: 'CHASSIS' });
  const carSetupID = add('CarSetup', { title: 'old', chassisAssemblyID: assemblyID });
  const runSheetID = add('RunSheet', { sessionID, contestantID, setupID: carSetupID });
  const jobID = add('Job', { description: 'parent' });
  // The setup and its run name each other, so this link can be set only once both have ids.
  store.transaction(() => {
    store.put('CarSetup', { ...get('CarSetup', carSetupID), runSheetID });
  });
  const inSession = { sessionIDs: [sessionID], contestantID };
  // In these cases the id that is sent mostly belongs to another record than the one written: a
  // new part instance, for example, is told as a change of its assembly and of the setup. The case
  // that replaces the setup has to come last, since earlier ones rely on it.
  const cases: [subscription: string, args: Fields, write: () => unknown, sent: string][] = [
    ['carSetupUpdated', { carSetupID }, () => add('PartInstance', { parentID: assemblyID }), carSetupID],
    ['carSetupChangedInSessions', inSession, () => add('PartInstance', { parentID: assemblyID }), carSetupID],
    ['assemblyUpdated', { assemblyID }, () => add('PartInstance', { parentID: assemblyID }), assemblyID],
    ['runSheetUpdated', { runSheetID }, () => add('Lap', { runSheetID }), runSheetID],
    ['runSheetUpdated', { runSheetID }, () => add('SimResult', { runSheetID, status: 'COMPLETE' }), runSheetID],
    ['jobUpdated', { runSheetID: 'any' }, () => add('Job', { parentID: jobID }), jobID],
    [
      'eventUpdated',
      { eventID },
      () => ask('updateSession', { _id: sessionID, record: { debriefNotes: 'x' } }, '{ recordId }'),
      eventID,
    ],
    [
      'reportNoteUpdated',
      { eventID },
      () => ask('addReportNote', { eventID, page: 'pageSession', text: 'x' }, '{ _id }'),
      eventID,
    ],
    ['timingServiceStatusUpdated', {}, () => add('TimingServiceConfig', { active: true }), 'timing'],
    [
      'carSetupRemoved',
      { carSetupID },
      () => ask('addCarSetup', { record: { runSheetID } }, '{ recordId }'),
      carSetupID,
    ],
  ];
  for (const [name, args, write, sent] of cases) {
    // Strings and lists of strings are written alike in JSON and GraphQL. An object would not be,
    // as its keys are quoted in JSON, so the arguments here must stay that simple.
    const passed = Object.entries(args).map(([name, value]) => `${name}: ${JSON.stringify(value)}`);
    const document = prepare(schema, `subscription { ${name}${passed.length ? `(${passed})` : ''} { _id } }`);
    if (!('kind' in document)) throw document[0];
    // Must stand before the write, or the change would be over before anybody listens.
    const events = await subscribe({ schema, document, contextValue: asker() });
    if (!(Symbol.asyncIterator in events)) throw new Error(JSON.stringify(events));
    await write();
    // Only what is missing takes so long: a busy machine may stand still in between.
    const nothing = setTimeout(10_000, { value: { data: { [name]: 'nothing' } } }, { ref: false });
    // If no event comes, the timer wins with 'nothing' in its place, and the comparison fails with
    // the name of the subscription instead of hanging.
    const { value } = (await Promise.race([events.next(), nothing])) as { value: Fields };
    expect(value.data, name).toEqual({ [name]: { _id: sent } });
    // Ends this subscription, so that it doesn't go on listening during the cases that follow.
    await events.return?.();
  }
});

test('lists sort and filter by what is worked out', async () => {
  const { add, ask } = openStore();
  const personIDs = ['Zoe', 'Ben'].map((name) => add('Person', { name }));
  const teamID = add('Team', { name: 'A' });
  const issues = [
    { description: 'zoe', priority: 'HIGH', assigneeIDs: [personIDs[0]] },
    { description: 'none', priority: 'PRIO3_MEDIUM', teamIDs: [teamID], closedAt: '2026-05-01T00:00:00.000Z' },
    { description: 'ben', assigneeIDs: [personIDs[1], personIDs[0]] },
  ];
  for (const issue of issues) add('IssueQuery', issue);
  const list = async (args: Fields) =>
    (await ask('issues', args, '{ items { description } }')).items.map(({ description }: Fields) => description);
  // Who has no assignee comes first. 'ben' has two, and the first of them counts: Ben stands
  // before Zoe.
  expect(await list({ sort: 'PRIMARY_ASSIGNEE_NAME_ASC' })).toEqual(['none', 'ben', 'zoe']);
  // Just 'none' has a team. The two without one stay in the order in which they were added.
  expect(await list({ sort: 'PRIMARY_TEAM_NAME_DESC' })).toEqual(['none', 'zoe', 'ben']);
  // The most urgent first, by whichever name; without a priority, nothing is urgent.
  expect(await list({ sort: 'PRIORITY_ASC' })).toEqual(['zoe', 'none', 'ben']);
  expect(await list({ filter: { oneWordStatus: 'CLOSED' } })).toEqual(['none']);

  // Numbers in names count as numbers. In ids, which grow with time, they are digits like any other.
  for (const [_id, name] of [
    ['00a10', 'Run 10'],
    ['00a2', 'Run 2'],
  ])
    add('Tyre', { _id, name });
  const tyres = async (sort: string) =>
    (await ask('tyres', { sort }, '{ items { name } }')).items.map(({ name }: Fields) => name);
  // By name 2 is less than 10. By id '00a10' comes before '00a2', because '1' comes before '2'.
  expect(await tyres('NAME_ASC')).toEqual(['Run 2', 'Run 10']);
  expect(await tyres('_ID_ASC')).toEqual(['Run 10', 'Run 2']);
});

test('the later state of a record has the later date, also when the clock was set back', async () => {
  const { add, get, ask } = openStore();
  const runSheetID = add('RunSheet', { sessionID: add('Session', {}), contestantID: add('Contestant', {}) });
  const dates = [get('RunSheet', runSheetID).updatedAt];
  // Sets the clock back by an hour. Just Date is replaced: timers stay real, so that whatever
  // waits for them still goes on.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() - 3_600_000 });
  onTestFinished(() => void vi.useRealTimers());
  await ask('updateRunSheet', { _id: runSheetID, record: { info: 'x' } }, '{ recordId }');
  dates.push(get('RunSheet', runSheetID).updatedAt);
  // The job names the run, which changes the run's date too, though the run itself isn't written
  // here.
  add('Job', { runSheetID });
  dates.push(get('RunSheet', runSheetID).updatedAt);
  // Equal only if the dates rise strictly: a repeated one would be lost in the set, and an earlier
  // one would move in the sorting.
  expect(dates).toEqual([...new Set(dates)].sort());
  expect(dates).toHaveLength(3);
});

test('a subscriber who takes nothing is let go before the changes fill the memory', async () => {
  const { schema, store, add, get, asker } = openStore();
  // Nine million characters, so that a few waiting changes already weigh a lot.
  const id = add('Job', { description: 'x'.repeat(9e6) });
  const document = prepare(schema, 'subscription { jobUpdated { _id } }') as DocumentNode;
  const hangUp = vi.fn();
  // Nobody calls `next` on the result, so the changes pile up. The spy takes the place of what
  // would end the connection.
  await subscribe({ schema, document, contextValue: { ...asker(), hangUp } });
  const after = get('Job', id);
  const change = () => store.events.emit('change', { collection: 'Job', id, before: after, after });
  // 20 changes, or 180 million characters, are still borne; 25, or 225 million, are not. The bound
  // has to lie between them.
  for (let count = 0; count < 20; count++) change();
  expect(hangUp).not.toHaveBeenCalled();
  for (let count = 0; count < 5; count++) change();
  expect(hangUp).toHaveBeenCalled();
});
