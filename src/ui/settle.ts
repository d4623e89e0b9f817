import { queryClient } from '../api/queryClient.ts';
import { whenIdle } from '../frame/base/whenIdle.ts';

const idle = () => new Promise<void>((resolve) => whenIdle(resolve));

/** Until the answers of the server are there, at most for some milliseconds, and what follows from them is drawn. */
export async function settle(patience: number) {
  const end = performance.now() + patience;
  do await idle();
  while (queryClient.isFetching() && performance.now() < end);
  await idle();
}
