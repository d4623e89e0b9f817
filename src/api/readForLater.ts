import { hashKey } from '@tanstack/react-query';
import { keepAnswers } from './answer-store.ts';
import { cacheOwner } from './cacheOwner.ts';
import { fetcher } from './fetcher.ts';
import type { Given, Operation } from './operation.ts';
import { queryClient } from './queryClient.ts';

/** A question to the server, and the key under which the screens ask it. */
export interface Read<Answer> {
  queryKey: readonly unknown[];
  queryFn: () => Promise<Answer>;
}

/** As the hook of the operation asks it. */
export function readOf<Answer, Variables>(document: Operation<Answer, Variables>, ...[variables]: Given<Variables>) {
  const name = /query (\w+)/.exec(document)?.[1];
  const queryFn = fetcher(document, ...([variables] as Given<Variables, object>));
  return { queryKey: variables === undefined ? [name] : [name, variables], queryFn } satisfies Read<Answer>;
}

/**
 * Reads an answer for a time without a connection, when the screens will find it on this machine. It doesn't stay in
 * memory, where thousands of them would make the program slow.
 */
export async function readForLater<Answer>({ queryKey, queryFn }: Read<Answer>): Promise<Answer> {
  const forWhom = `${cacheOwner()}`;
  const isInUse = !!queryClient.getQueryState(queryKey);
  const answer = await (isInUse ? queryClient.fetchQuery({ queryKey, queryFn }) : queryFn());
  // Kept now, it would be the next person's.
  if (forWhom !== `${cacheOwner()}`) throw new Error('Somebody else has signed in.');
  await keepAnswers(new Map([[hashKey(queryKey), { queryKey, answer, answeredAt: Date.now() }]]));
  return answer;
}
