/*
 * Measures how long a save takes to reach thirty people who look at the same day. A real page is
 * watched once for each figure, to learn what it subscribes to, how many events one save sends it
 * and what it reads in answer. Plain sockets and requests then repeat that for every person,
 * without thirty browsers taking part. The figures share one world, and the sockets are changed
 * when another day is measured.
 */
import { once } from 'node:events';
import { Agent, type IncomingMessage, request } from 'node:http';
import { setTimeout } from 'node:timers/promises';
import type { Page } from 'playwright-core';
import { WebSocket } from 'ws';
import { openWorld } from '../e2e/world.ts';
import { makeToken } from '../server/token.ts';
import { create, newId } from '../server/write.ts';
import { UpdateRunsheetDocument } from '../src/api/generated/operations/UpdateRunsheet.ts';
import type { Figure } from './figure.ts';
import { addLongDay, type Day, openRunSheets, signInFor } from './page/long-day.ts';

const PEOPLE = 30;

interface Asked {
  query: string;
  variables?: object;
}

const world = await openWorld();
const { store } = world.server;
const context = { ...world.server, claims: null, address: '' };
/**
 * One token for each person; the first also does the saving.
 */
const tokens = store.transaction(() =>
  Array.from({ length: PEOPLE }, (_, index) => {
    const { _id } = create(context, 'Person', { name: `Engineer ${index}`, role: 'CHIEF_ENGINEER' });
    return makeToken(store, { sub: _id, role: 'CHIEF_ENGINEER' });
  }),
);

/**
 * Connections are kept and reused, so that the figures aren't mostly about opening them.
 */
const agent = new Agent({ keepAlive: true });

/** Takes the answer and doesn't look into it: people read on machines of their own, and only the server is measured. */
const ask = async (authorization: string, asked: Asked) => {
  const headers = { authorization, 'content-type': 'application/json' };
  const asking = request(`${world.address}/graphql`, { method: 'POST', headers, agent }).end(JSON.stringify(asked));
  const [answer] = (await once(asking, 'response')) as [IncomingMessage];
  // The body has to be drained: without `resume` no `end` would come, and the connection couldn't
  // be used again.
  await once(answer.resume(), 'end');
  if (answer.statusCode !== 200) throw new Error(`${answer.statusCode} for ${asked.query.slice(0, 100)}`);
};

const save = (day: Day) => {
  const [{ _id }] = store.where('RunSheet', 'sessionID', day.sessionID);
  // A new id as the text makes each save a real change.
  return ask(tokens[0], { query: UpdateRunsheetDocument, variables: { id: _id, record: { info: newId() } } });
};

/** What a window that shows this day has subscribed to, and what it is sent and reads after somebody's save. */
async function watchPage(day: Day, laps: number) {
  const page: Page = await signInFor(world, day);
  const subscriptions = new Map<string, Asked>();
  const reads: Asked[] = [];
  let events = 0;
  // These listeners are in place before the reload, so they see the socket that the page opens
  // while it loads.
  page.on('websocket', (socket) => {
    socket.on('framereceived', ({ payload }) => {
      if (String(payload).includes('"type":"next"')) events++;
    });
    socket.on('framesent', ({ payload }) => {
      const { id, type, payload: asked } = JSON.parse(String(payload));
      if (type === 'subscribe') subscriptions.set(id, asked);
      // A subscription that the page has ended is dropped, so what remains is what it holds at the
      // end.
      if (type === 'complete') subscriptions.delete(id);
    });
  });
  await page.reload();
  await page.getByRole('link', { name: 'Protocol' }).waitFor();
  await openRunSheets(page, laps);
  await setTimeout(3000);
  // Reads are noted only from here, after loading has had three seconds to settle. Together with
  // the reset of `events`, this leaves just what follows from the save.
  page.on('request', (request) => {
    if (request.url().endsWith('/graphql') && request.method() === 'POST') reads.push(request.postDataJSON());
  });
  events = 0;
  await save(day);
  await setTimeout(3000);
  await page.context().close();
  return { subscriptions: [...subscriptions.values()], events, reads };
}

/** Somebody with the same subscriptions, who counts what is sent and doesn't look into it. */
async function join(authorization: string, subscriptions: Asked[]) {
  const socket = new WebSocket(`${world.address.replace('http', 'ws')}/graphql`, 'graphql-transport-ws');
  await once(socket, 'open');
  socket.send(JSON.stringify({ type: 'connection_init', payload: { authorization } }));
  // The protocol wants `connection_init` acknowledged before anything is subscribed to; the first
  // message is that answer.
  await once(socket, 'message');
  // The index serves as id, which needs to be unique only within its own socket.
  for (const [id, payload] of subscriptions.entries())
    socket.send(JSON.stringify({ id: `${id}`, type: 'subscribe', payload }));
  return socket;
}

/** Waits for so many messages. */
const messages = (socket: WebSocket, count: number) =>
  new Promise<void>((resolve) => {
    let arrived = 0;
    const listener = () => {
      if (++arrived < count) return;
      socket.off('message', listener);
      resolve();
    };
    socket.on('message', listener);
  });

/**
 * The day that `people` are subscribed to. It is compared by identity, as each figure makes its
 * own.
 */
let watched: Day | undefined;
let people: WebSocket[] = [];

async function figure(name: string, limit: number, runs: number, laps: number): Promise<Figure> {
  const day = addLongDay(world, runs, laps);
  const { subscriptions, events, reads } = await watchPage(day, Math.min(laps, 5));
  const measure = async () => {
    if (watched !== day) {
      // Those of the day before leave first, or the server would go on serving them as well.
      for (const person of people) person.terminate();
      people = await Promise.all(tokens.map((token) => join(token, subscriptions)));
      watched = day;
    }
    // Gives first results and late events of an earlier save time to arrive, since `messages`
    // counts whatever comes.
    await setTimeout(200);
    // Listening begins before the save, so that no event is missed.
    const sent = people.map((person) => messages(person, events));
    const start = performance.now();
    const saved = save(day);
    await Promise.all(
      sent.map(async (first, index) => {
        // Each person waits for their own events and then reads one thing after another, while all
        // people do so side by side. The slowest decides the figure.
        await first;
        for (const asked of reads) await ask(tokens[index], asked);
      }),
    );
    await saved;
    return performance.now() - start;
  };
  return { name, unit: 'ms', limit, measure, times: 20 };
}

export const figures = [
  await figure(`A save that ${PEOPLE} people see on ten run sheets`, 100, 10, 30),
  await figure('The same at 500 laps', 100, 1, 500),
  await figure('The same on a session of 60 runs, with all that they read afterwards', 100, 60, 30),
];

export const end = () => world.close();
