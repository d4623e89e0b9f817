import type { Query } from '@tanstack/react-query';
import { queryClient } from '../api/queryClient.ts';
import { whenIdle } from '../frame/base/whenIdle.ts';

const idle = () => new Promise<void>((resolve) => whenIdle(resolve));

/** Without a connection what this machine has kept is all there is, and the next tries take seconds. */
const isWorthWaiting = ({ state }: Query) => state.data === undefined || !state.fetchFailureCount;

/** Until the answers of the server are there, at most for some milliseconds, and what follows from them is drawn. */
export async function settle(patience: number) {
  const end = performance.now() + patience;
  do await idle();
  while (queryClient.isFetching({ predicate: isWorthWaiting }) && performance.now() < end);
  await idle();
}
