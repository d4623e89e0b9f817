/*
 * Runs operations against a store that each test opens for itself: add puts in the records, ask
 * sends an operation with the fields to read back, and signIn changes who is asking. What is
 * checked is how stored values, computed fields and the rules for deleting play together. The
 * steps within a test build on each other, since later ones rely on what earlier ones have
 * created, refused or removed.
 */
import { expect, test } from 'vitest';
import type { Fields } from '../store.ts';
import { openStore } from '../testing/ask.ts';

test('what others hang on is not deleted', async () => {
  const { store, add, signIn, ask } = openStore();
  const raceSeriesID = add('RaceSeries', { name: 'x' });
  const seasonID = add('Season', { raceSeriesID });
  const contestantID = add('Contestant', { seasonID, driverIDs: ['d'] });
  const record = { name: 'Round 1', seasonID };
  // Day 2 is created before day 1. The check of prevSessionID below therefore holds only if
  // sessionIDs come by start time, not in order of creation.
  const sessions = [2, 1].map((day) => ({ name: `S${day}`, tSessionStart: `2026-05-0${day}T10:00:00.000Z` }));
  const event = await ask('addFullEvent', { eventRecord: record, sessions }, '{ _id sessionIDs }');
  const remove = (type: string, _id: string) => ask(`remove${type}`, { _id }, '{ recordId }');
  for (const [type, id] of [
    ['RaceSeries', raceSeriesID],
    ['Season', seasonID],
    ['Event', event._id],
  ]) {
    // At this point a season hangs on the series, an event and a contestant on the season, and two
    // sessions on the event. The type is passed along so that a failure tells which round of the
    // loop it was.
    await expect(remove(type, id), type).rejects.toThrow('still used by');
  }
  const [first, second] = event.sessionIDs;
  expect(await ask('session', { _id: second }, '{ prevSessionID }')).toEqual({ prevSessionID: first });
  // One run sheet ties down both its session and its contestant, so each of the two is refused.
  const runSheetID = add('RunSheet', { sessionID: first, contestantID });
  await expect(remove('Session', first)).rejects.toThrow('run sheet');
  await expect(remove('Contestant', contestantID)).rejects.toThrow('run sheet');

  // The same contestant is given twice but must be entered once. The entry stores only its _id, so
  // the driver 'd' that is read back comes from the contestant.
  const enter = { eventID: event._id, contestantIDs: [contestantID, contestantID] };
  await ask('addManyEventContestants', enter, '{ success }');
  const entries = await ask('event', { _id: event._id }, '{ contestants { _id driverIDs } }');
  expect(entries.contestants).toEqual([{ _id: contestantID, driverIDs: ['d'] }]);

  // Somebody limited to other events gets empty lists here, not an error.
  signIn('MECHANIC', { visibleEventIDs: ['another'] });
  expect(await ask('season', { _id: seasonID }, '{ events { _id } }')).toEqual({ events: [] });
  expect(await ask('sessions', {}, '{ items { _id } }')).toEqual({ items: [] });
  signIn('ADMIN');
  // The run sheet has to go first, or the contestant would still be refused as above.
  await remove('RunSheet', runSheetID);
  await remove('Contestant', contestantID);
  expect(await ask('event', { _id: event._id }, '{ contestants { _id } }')).toEqual({ contestants: [] });
  // This one is left in place on purpose: it must not hold up the season, but disappear together
  // with it.
  add('Contestant', { seasonID });
  // Sessions go before their event, which is refused as long as it has some.
  for (const [type, id] of [
    ['Session', first],
    ['Session', second],
    ['Event', event._id],
  ]) {
    await remove(type, id);
  }
  await remove('Season', seasonID);
  expect(store.all('Contestant')).toEqual([]);
});

test('the first tyre of a car at a new event leaves the other cars there', async () => {
  const { add, ask } = openStore();
  const seasonID = add('Season', {});
  const [contestantID, other] = [1, 2].map(() => add('Contestant', { seasonID }));
  const eventID = add('Event', { seasonID });
  // The event has no list of its own, which stands for all cars of the season. A new list with
  // just the first car would shut out the other one, so both have to be in it afterwards.
  await ask('addTyresToEventContestant', { eventID, contestantID, tyreIDs: [add('Tyre', {})] }, '{ success }');
  const { contestants } = await ask('event', { _id: eventID }, '{ contestants { _id } }');
  expect(contestants).toEqual([{ _id: contestantID }, { _id: other }]);
});

test('a status that the system needs keeps its kind, and stays', async () => {
  const { add, get, ask } = openStore();
  const _id = add('AnyUserEnum', { type: 'USER_ENUM_ISSUE_STATUS', systemKey: 'CLOSED', name: 'Closed' });
  const update = (record: object) => ask('updateUserEnum', { _id, record }, '{ recordId }');
  await expect(update({ type: 'USER_ENUM_PART_TYPE' })).rejects.toThrow('required status');
  await expect(ask('removeUserEnum', { _id }, '{ recordId }')).rejects.toThrow('required status');
  // Naming the kind it already has is no change of kind, so the rename goes through.
  await update({ type: 'USER_ENUM_ISSUE_STATUS', name: 'Done' });
  expect(get('AnyUserEnum', _id).name).toBe('Done');

  const inUse = add('AnyUserEnum', { type: 'USER_ENUM_PART_STATUS', name: 'In use' });
  const change = (record: object) => ask('updateUserEnum', { _id: inUse, record }, '{ recordId }');
  // Nothing refers to it yet, so it may still change its kind. Once the part below does, only
  // changes within the same kind pass.
  await change({ type: 'USER_ENUM_PART_TYPE' });
  add('Part', { userEnumPartTypeID: inUse });
  await expect(change({ type: 'USER_ENUM_PART_STATUS' })).rejects.toThrow('in use');
  await change({ type: 'USER_ENUM_PART_TYPE', name: 'Damper' });
});

test('a session follows its neighbour until somebody chooses another one, or none', async () => {
  const { add, ask } = openStore();
  const eventID = add('Event', {});
  const [first, second, third] = [1, 2, 3].map((day) =>
    add('Session', { eventID, tSessionStart: `2026-05-0${day}T10:00:00.000Z` }),
  );
  const links = () => ask('session', { _id: second }, '{ prevSessionID nextSessionID }');
  expect(await links()).toEqual({ prevSessionID: first, nextSessionID: third });
  // Null has to be kept apart from a link that was never set, which would fall back to the
  // neighbour. A chosen session also wins over the order in time: the next one here is the
  // earliest.
  await ask('updateSession', { _id: second, record: { prevSessionID: null, nextSessionID: first } }, '{ recordId }');
  expect(await links()).toEqual({ prevSessionID: null, nextSessionID: first });
});

test('a session has the time up to its planned end, unless somebody has said another', async () => {
  const { add, ask } = openStore();
  const tSessionEnd = new Date(Date.now() + 3_600_000).toISOString();
  const _id = add('Session', { tSessionEnd });
  const read = () => ask('session', { _id }, '{ timeRemaining timeRemainingUpdatedAt }');
  // Seconds by which the reading misses the planned end: read at 10:00:00 with 3600 seconds left
  // and an end at 11:00:00, it gives 0.
  const over = ({ timeRemaining, timeRemainingUpdatedAt }: Fields) =>
    (Date.parse(timeRemainingUpdatedAt) + timeRemaining * 1000 - Date.parse(tSessionEnd)) / 1000;
  // With 0 digits the result may be off by less than half a second, which leaves room for the two
  // fields reading the clock one after the other.
  expect(over(await read())).toBeCloseTo(0, 0);
  await ask('updateSession', { _id, record: { timeRemaining: 600 } }, '{ recordId }');
  expect((await read()).timeRemaining).toBe(600);
  // Null takes back what was said, and the planned end counts again.
  await ask('updateSession', { _id, record: { timeRemaining: null } }, '{ recordId }');
  expect(over(await read())).toBeCloseTo(0, 0);
  expect(await ask('session', { _id: add('Session', {}) }, '{ timeRemaining }')).toEqual({ timeRemaining: null });
});
