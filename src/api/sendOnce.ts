import { fetcher, ServerRefusal } from './fetcher.ts';
import type { Operation } from './operation.ts';
import { sendAgain } from './sentWrites.ts';
import { Withdrawn } from './writeCheck.ts';

/** ms */
const PAUSE = 1000;
const CUT_OFF = 20_000;
const PATIENCE = 90_000;

/**
 * For a change that must not happen twice. When the connection fails, it may have reached the server all the same: it is
 * sent again only if a look tells that it hasn't. `isRetry` says that an earlier call has given up.
 */
export async function sendOnce<Answer, Variables>(
  document: Operation<Answer, Variables>,
  variables: Variables,
  isDone: () => Promise<boolean>,
  isRetry = false,
  patience = PATIENCE,
): Promise<Answer | undefined> {
  let end: number | undefined;
  /** Why it has no answer. Why a look has failed says nothing about it. */
  let lost: unknown;
  for (; ; isRetry = true) {
    try {
      if (isRetry && (await isDone())) return undefined;
      const request = fetcher<Answer, object>(document as Operation<Answer, object>, variables as object, {
        cutOff: CUT_OFF,
      });
      return await sendAgain(lost, request).catch((error) => {
        lost = error;
        throw error;
      });
    } catch (error) {
      end ??= Date.now() + patience;
      if (error instanceof ServerRefusal || error instanceof Withdrawn) throw error;
      if (Date.now() > end) throw lost ?? error;
      await new Promise((resolve) => setTimeout(resolve, PAUSE));
    }
  }
}
