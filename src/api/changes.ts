import { fetcher } from './fetcher.ts';
import type { Given, Operation } from './operation.ts';

/** How the hooks of mutations send. `useWrite` gives it `sendChange`, which knows the queries that look for an addition. */
export const changes = {
  send: <Answer, Variables>(document: Operation<Answer, Variables>, variables: Variables): Promise<Answer> =>
    fetcher(document, ...([variables] as Given<Variables, object>))(),
};
