import type { Query, QueryClient, QueryFunction } from '@tanstack/react-query';
import { cacheOwner } from './cacheOwner.ts';
import { ServerRefusal } from './fetcher.ts';
import { IncompleteAnswer } from './IncompleteAnswer.ts';

/** Milliseconds between two rounds. */
const PACE = 5_000;
/** What the server has refused it mostly refuses again. */
const LONGEST = 30_000;

const hasFailed = (query: Query) => query.state.status === 'error' && query.state.fetchStatus === 'idle';

/** Without a word on the screen, which goes on saying that the last try has failed. */
async function askQuietly(client: QueryClient, query: Query) {
  const { queryKey, meta, options } = query;
  const ask = options.queryFn as QueryFunction;
  const context = { client, queryKey, meta, signal: new AbortController().signal };
  const owner = `${cacheOwner()}`;
  try {
    // The persister lays over a record what somebody has typed into it, and may show it by itself.
    const answer = await (options.persister?.(ask, context, query) ?? ask(context));
    const { status, fetchStatus } = query.state;
    // Somebody may have read it meanwhile, or have left.
    const isOpen = fetchStatus === 'idle' && (status === 'error' || options.persister) && `${cacheOwner()}` === owner;
    // As an answer, not by hand: so lists show what was typed, too.
    if (isOpen) query.setData(answer);
  } catch (error) {
    // What came of it shows already.
    if (error instanceof IncompleteAnswer) query.setState({ status: 'error', error });
  }
}

/** A server's socket stands while its database fails, so nothing tells when a screen could read what it lacks. */
export function askAgain(client: QueryClient) {
  let isPlanned = false;
  const round = async (pause: number) => {
    const failed = client.getQueryCache().findAll({ type: 'active', predicate: hasFailed });
    const isLost = failed.some(({ state }) => !(state.error instanceof ServerRefusal));
    await Promise.all(failed.map((query) => askQuietly(client, query)));
    isPlanned = false;
    if (failed.length) plan(isLost ? PACE : Math.min(2 * pause, LONGEST));
  };
  const plan = (pause: number) => {
    if (!isPlanned) setTimeout(round, pause, pause);
    isPlanned = true;
  };
  client.getQueryCache().subscribe((event) => {
    if (event.type === 'updated' && event.action.type === 'error') plan(PACE);
  });
}
