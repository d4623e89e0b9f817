/*
 * Measures the server without a browser: its answers over HTTP, the way of a change to a
 * subscriber, and the opening of a large database file. The data lies in a temporary folder and
 * consists of the demo data and many copies of one of its runs. The server has to be listening
 * before the long session is filled and the subscription starts, as both go through its address.
 * The measurements share the subscription and the counter of started runs, and `end` takes
 * everything down.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { setTimeout } from 'node:timers/promises';
import { createClient } from 'graphql-ws';
import { WebSocket } from 'ws';
import { addDemoData } from '../server/demo/demo.ts';
import { serve } from '../server/http.ts';
import { openServer } from '../server/server.ts';
import { Store } from '../server/store.ts';
import { makeToken } from '../server/token.ts';
import { newId } from '../server/write.ts';
import { AddRunSheetDocument } from '../src/api/generated/operations/AddRunSheet.ts';
import { GetRunSheetsBySessionsIDsDocument } from '../src/api/generated/operations/GetRunSheetsBySessionsIDs.ts';
import { RunSheetUpdatedDocument } from '../src/api/generated/operations/RunSheetUpdated.ts';
import { UpdateRunsheetDocument } from '../src/api/generated/operations/UpdateRunsheet.ts';
import { type Figure, time } from './figure.ts';

const folder = mkdtempSync(join(tmpdir(), 'velmora-bench-'));
const server = openServer('src/api', folder);
const { store } = server;
addDemoData(server);
const [runSheet] = store.all('RunSheet');
const sessionID = addRuns(store, 20, 30);
const [changing] = store.where('RunSheet', 'sessionID', sessionID);
const [tom] = store.where('Person', 'username', 'tom');
const idsOf = (collection: string) => store.all(collection).map(({ _id }) => _id);
// The lists name every event and contestant in the store: the limits have to be applied, yet
// exclude none of them.
store.transaction(() =>
  store.put('Person', { ...tom, visibleEventIDs: idsOf('Event'), visibleContestantIDs: idsOf('Contestant') }),
);

/**
 * With port 0 the system picks a free one, which is why the address is read from `api` below.
 */
const api = await serve({ ...server, port: 0 });
const [authorization, ofLimited] = ['admin', 'tom'].map((username) => {
  const [{ _id, role, teamID }] = store.where('Person', 'username', username);
  return makeToken(store, { sub: _id, role, team: teamID });
});
const ask = async (query: string, variables: object, authorization: string) => {
  const body = JSON.stringify({ query, variables });
  const headers = { authorization, 'content-type': 'application/json' };
  const { data, errors } = await (await fetch(`${api.address}/graphql`, { method: 'POST', headers, body })).json();
  // GraphQL can report an error in the body of an answer that is otherwise fine, and a failed
  // query must not pass for a fast one.
  if (errors) throw new Error(errors[0].message);
  return data;
};

/** An answer is kept until something is written: here each is worked out. */
const askForRuns = (authorization: string) => {
  // The run is put back as it was, so the data stays the same from one measurement to the next.
  store.transaction(() => store.put('RunSheet', runSheet));
  return ask(GetRunSheetsBySessionsIDsDocument, { sessionIDs: [sessionID] }, authorization);
};

const longSession = newId();
store.transaction(() => store.put('Session', { _id: longSession, eventID: store.all('Event')[0]._id }));
let started = 0;
/** The car goes out again, a minute after the last time, for two laps. */
const startRun = () => {
  // `Date.UTC` carries minutes beyond 59 into the hours: run 61 starts at 01:01 and run 800 at
  // 13:20.
  const startTimeManual = new Date(Date.UTC(2026, 0, 1, 0, ++started)).toISOString();
  const laps = [1, 2].map((NLapRun) => ({ NLapRun, lapType: 'PUSH', tLapManual: 25 }));
  const record = { sessionID: longSession, contestantID: runSheet.contestantID, startTimeManual, laps };
  return ask(AddRunSheetDocument, { record }, authorization);
};
// One after the other, so the first measured run is number 801, and each measurement adds one
// more.
while (started < 800) await startRun();

const url = `${api.address.replace('http', 'ws')}/graphql`;
const client = createClient({ url, webSocketImpl: WebSocket, connectionParams: { authorization } });
const changes = client.iterate({ query: RunSheetUpdatedDocument, variables: { id: changing._id } });
/**
 * Asked for ahead of the write, so that `next` stands for a change still to come.
 */
let next = changes.next();
// Gives the subscription time to reach the server. A change written before that could be missed,
// and the first measurement would go on waiting for it.
await setTimeout(300);

const many = join(folder, 'many.db');
const manyRuns = new Store(many);
addRuns(manyRuns, 10_000, 0);
// Closed here, because the measurement opens the file anew each time.
manyRuns.close();

/** Copies of a run of the demo data, with copies of one of its laps, in a session of their own. */
function addRuns(target: Store, runs: number, laps: number): string {
  // The lap is read from the main store even when the copies go to another one, which starts
  // without any.
  const [lap] = store.where('Lap', 'runSheetID', runSheet._id);
  const id = newId();
  target.transaction(() => {
    for (let run = 1; run <= runs; run++) {
      const copy = target.put('RunSheet', { ...runSheet, _id: newId(), sessionID: id, NRun: run });
      for (let number = 1; number <= laps; number++)
        target.put('Lap', { ...lap, _id: newId(), runSheetID: copy._id, NLapRun: number });
    }
  });
  return id;
}

export const figures: Figure[] = [
  {
    name: "A session's run sheets answered (20 runs of 30 laps)",
    unit: 'ms',
    limit: 100,
    measure: time(() => askForRuns(authorization)),
  },
  {
    name: '… to somebody who is limited to some events and cars',
    unit: 'ms',
    limit: 100,
    measure: time(() => askForRuns(ofLimited)),
  },
  {
    name: 'From a write until a subscriber has it',
    unit: 'ms',
    limit: 20,
    measure: time(async () => {
      // Not awaited yet, since the change may reach the subscriber before the answer is back. The
      // new ID serves as a text that differs each time.
      const answered = ask(UpdateRunsheetDocument, { id: changing._id, record: { info: newId() } }, authorization);
      await next;
      next = changes.next();
      // No write is left under way when the next measurement starts. The time runs until both the
      // change and the answer are there.
      await answered;
    }),
  },
  {
    name: 'A new run in a session of 800',
    unit: 'ms',
    limit: 20,
    measure: time(startRun),
  },
  {
    name: 'A store of 10,000 run sheets opened',
    unit: 'ms',
    limit: 3000,
    times: 5,
    measure: time(() => new Store(many).close()),
  },
];

/**
 * The client goes before the server it is connected to, and the folder goes last, when the store
 * in it is closed.
 */
export async function end() {
  await client.dispose();
  await api.close();
  store.close();
  rmSync(folder, { recursive: true, force: true });
}
