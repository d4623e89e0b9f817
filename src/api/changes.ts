import { fetcher } from './fetcher.ts';
import type { Given, Operation } from './operation.ts';

/** How the hooks of mutations send. `useWrite` puts `sendChange` here, which can't be imported: it needs queries with hooks. */
export const changes = {
  send: <Answer, Variables>(document: Operation<Answer, Variables>, variables: Variables): Promise<Answer> =>
    fetcher(document, ...([variables] as Given<Variables, object>))(),
};
