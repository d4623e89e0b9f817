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
  const persons = [{ visibleEventIDs: [open] }, {}, {}, { visibleEventIDs: [secret] }].map((limits) =>
    makeToken(store, { sub: add('Person', { role: 'CAR_ENGINEER', ...limits }) }),
  );
  const url = `${api.address.replace('http', 'ws')}/graphql`;
  const clients = persons.map((authorization) =>
    createClient({ url, webSocketImpl: WebSocket, connectionParams: { authorization } }),
  );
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
    const expected = listeners() + clients.length;
    const next = clients.map((client) => client.iterate<Fields>({ query }).next());
    await expect.poll(listeners).toBe(expected);
    await write();
    return (await Promise.all(next)).map(({ value }) => value.data.eventUpdated);
  };
  const asked = () =>
    Promise.all(
      persons.map(async (authorization) => {
        const body = JSON.stringify({ query: `{ event(_id: "${open}") { ${fields} } }` });
        const answer = await fetch(`${api.address}/graphql`, { method: 'POST', headers: { authorization }, body });
        return ((await answer.json()) as Fields).data.event;
      }),
    );
  const rename = (name: string) => () => ask('updateEvent', { _id: open, record: { name } }, '{ recordId }');
  const shown = (name: string) =>
    [[name], [name, 'secret'], [name, 'secret'], ['secret']].map((names) => ({
      ...{ name, sessions: [], season: { events: names.map((name) => ({ name })) } },
    }));

  expect(await sent(rename('first'))).toEqual(shown('first'));
  expect(await asked()).toEqual(shown('first'));
  await rename('second')();
  expect(await asked()).toEqual(shown('second'));

  const laps = count('RunSheet', 'laps');
  const runSheetID = add('RunSheet', { info: 'x' });
  const query = `subscription { runSheetUpdated(runSheetID: "${runSheetID}") { info laps { NLapRun } } }`;
  const expected = listeners() + clients.length;
  const events = clients.map((client) => client.iterate<Fields>({ query }));
  await expect.poll(listeners).toBe(expected);
  for (const NLapRun of [1, 2]) {
    const next = events.map((one) => one.next());
    add('Lap', { runSheetID, NLapRun });
    for (const { value } of await Promise.all(next)) expect(value.data.runSheetUpdated.laps).toHaveLength(NLapRun);
  }
  expect(laps).toHaveBeenCalledTimes(2);
});
