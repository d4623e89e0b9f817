import { queryClient } from '../../api/queryClient.ts';

const whenIdle = window.requestIdleCallback ?? setTimeout;
const idle = () => new Promise((resolve) => whenIdle(resolve));

/** Until the answers of the server are there, at most for some milliseconds, and what follows from them is drawn. */
export async function settle(patience: number) {
  const end = performance.now() + patience;
  do await idle();
  while (queryClient.isFetching() && performance.now() < end);
  await idle();
}
