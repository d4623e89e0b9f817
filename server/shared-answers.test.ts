/*
 * Lets five signed-in persons follow and query the same event: two who see everything, two limited
 * to that event and one limited to another. What each of them gets is compared after every
 * renaming, by subscription and by query. At the end the calls of one resolver are counted, to
 * show that equal viewers share the work.
 */
import type { GraphQLObjectType } from 'graphql';
import { createClient } from 'graphql-ws';
import { afterEach, expect, test, vi } from 'vitest';
import { WebSocket } from 'ws';
import { serve } from './http.ts';
import type { Fields } from './store.ts';
import { openStore } from './testing/ask.ts';
import { makeToken } from './token.ts';

let end = async () => {};
afterEach(() => end());

test('what many ask is worked out once, and nobody gets what only another may see', async () => {
  const { schema, store, add, ask } = openStore();
  const api = await serve({ schema, store, files: '', port: 0 });
  const seasonID = add('Season', { name: 'x' });
  const [open, secret] = ['open', 'secret'].map((name) => add('Event', { name, seasonID }));
  const limits = [{ visibleEventIDs: [open] }, {}, {}, { visibleEventIDs: [open] }, { visibleEventIDs: [secret] }];
  const persons = limits.map((one) => makeToken(store, { sub: add('Person', { role: 'CAR_ENGINEER', ...one }) }));
  const url = `${api.address.replace('http', 'ws')}/graphql`;
  const clients = persons.map((authorization) =>
    createClient({ url, webSocketImpl: WebSocket, connectionParams: { authorization } }),
  );
  // Set as soon as the clients exist, so that they are closed even when an expectation below
  // fails.
  end = async () => {
    await Promise.all(clients.map((client) => client.dispose()));
    await api.close();
  };
  const count = (type: string, field: string) =>
    vi.spyOn((schema.getType(type) as GraphQLObjectType).getFields()[field], 'resolve' as never);

  const listeners = () => store.events.listenerCount('change');
  const fields = 'name sessions { _id } season { events { name } }';
  const sent = async (write: () => unknown) => {
    const query = `subscription { eventUpdated(eventID: "${open}") { ${fields} } }`;
    // Each client adds one listener to the store once its subscription is live, the last one
    // included. A write before that would be missed by those who come late, and their next would
    // never resolve.
    const expected = listeners() + clients.length;
    const next = clients.map((client) => client.iterate<Fields>({ query }).next());
    await expect.poll(listeners).toBe(expected);
    await write();
    // The last one may not see this event, and hears nothing of it.
    const heard = await Promise.all(next.slice(0, -1));
    return [...heard.map(({ value }) => value.data.eventUpdated), null];
  };
  // A query does give the last person an answer, with null as the event. That is why sent puts a
  // null in the same place.
  const asked = () =>
    Promise.all(
      persons.map(async (authorization) => {
        const body = JSON.stringify({ query: `{ event(_id: "${open}") { ${fields} } }` });
        const answer = await fetch(`${api.address}/graphql`, { method: 'POST', headers: { authorization }, body });
        return ((await answer.json()) as Fields).data.event;
      }),
    );
  const rename = (name: string) => () => ask('updateEvent', { _id: open, record: { name } }, '{ recordId }');
  // In the order of the persons: the first and fourth see one event in the season, the second and
  // third also see the secret one, and the last gets nothing.
  const shown = (name: string) => [
    ...[[name], [name, 'secret'], [name, 'secret'], [name]].map((names) => ({
      name,
      sessions: [],
      season: { events: names.map((name) => ({ name })) },
    })),
    null,
  ];

  expect(await sent(rename('first'))).toEqual(shown('first'));
  expect(await asked()).toEqual(shown('first'));
  // Answers to these queries are kept by now, so this shows that a write makes them stale.
  await rename('second')();
  expect(await asked()).toEqual(shown('second'));

  const laps = count('RunSheet', 'laps');
  const runSheetID = add('RunSheet', { info: 'x', sessionID: add('Session', { eventID: open }) });
  const query = `subscription { runSheetUpdated(runSheetID: "${runSheetID}") { info laps { NLapRun } } }`;
  const expected = listeners() + clients.length;
  // All five subscribe here, which the listener count expects, but only the first four are read.
  const events = clients.map((client) => client.iterate<Fields>({ query })).slice(0, -1);
  await expect.poll(listeners).toBe(expected);
  // Two laps for two kinds of viewers make the four calls expected below. Waiting for all four
  // clients between the laps keeps the expected length at 1 and then 2.
  for (const NLapRun of [1, 2]) {
    const next = events.map((one) => one.next());
    add('Lap', { runSheetID, NLapRun });
    for (const { value } of await Promise.all(next)) expect(value.data.runSheetUpdated.laps).toHaveLength(NLapRun);
  }
  // Once for those who see all, and once for those who are limited to the same.
  expect(laps).toHaveBeenCalledTimes(4);
});
