import { useMutation, useQueryClient } from '@tanstack/react-query';
import { useCallback, useLayoutEffect, useMemo, useRef, useState } from 'react';
import { logger } from '../frame/base/log.ts';
import { showErrorNotification, showFailure, showSuccessNotification } from '../frame/base/notifications.tsx';
import { changes } from './changes.ts';
import type { CachedName } from './query-names.ts';
import { reasonOf } from './reasonOf.ts';
import { sendChange } from './sendChange.ts';
import { pressable } from './sentWrites.ts';
import { Withdrawn } from './writeCheck.ts';

changes.send = sendChange;

/** Tells the cache of writes that somebody else says why one has failed. */
const reported = { meta: { isReported: true } };

interface Mutation<Variables, Answer> {
  mutateAsync: (variables: Variables) => Promise<Answer>;
  isPending?: boolean;
  error?: Error | null;
}

/** Queries that are read again after a write. */
export type Refresh = readonly (CachedName | readonly [CachedName, ...unknown[]])[];

/** One write to the server, and what is said about it. */
export interface Write<Variables, Answer = unknown> {
  /** The generated hook of the mutation, or one around it that passes the options on. */
  useMutation: (options: typeof reported) => Mutation<Variables, Answer>;
  /** "Team created"; left out where the screen itself shows it. */
  done?: string;
  /**
   * "Unable to create team": the server's reason shows below it. A function where the reason decides about the whole
   * text, or the error itself, which tells a refusal from an answer that never came; `null` where the screen tells all by
   * itself.
   */
  failed: string | ((reason: string, error: unknown) => string) | null;
  /** The screen itself keeps the reason in sight, so that the message leaves it out. */
  isReasonShown?: boolean;
  /** What the log says of a failure; without it the same. */
  log?: string;
  /** The queries that show the record: the name of their operation or grid, alone or with their variables. */
  refresh?: Refresh;
}

/** For a write that takes several requests: `useMutation: inSteps(async (values) => ...)`, each made by `fetcher`. */
export const inSteps = <Variables, Answer>(send: (variables: Variables) => Promise<Answer>) =>
  function useSteps(options: typeof reported) {
    return useMutation<Answer, Error, Variables>({ mutationFn: send, ...options });
  };

/**
 * The one way to write. The function that it gives resolves to the answer when the server has stored it, and fails when
 * it has not; either way the user knows. `start` is the same for buttons that wait for nothing, and always the same
 * function.
 */
export function useWrite<Variables, Answer>(write: Write<Variables, Answer>) {
  const { mutateAsync, isPending = false, error } = write.useMutation(reported);
  // Whoever has taken it back sees no alarm.
  const failure = !error || error instanceof Withdrawn ? undefined : error;
  const cache = useQueryClient();
  const latest = useRef({ write, mutateAsync });
  const [press] = useState(pressable);
  useLayoutEffect(() => {
    latest.current = { write, mutateAsync };
  });

  const save = useCallback(
    async (variables: Variables, done = latest.current.write.done) => {
      const { write, mutateAsync } = latest.current;
      let answer: Answer;
      try {
        answer = await press(variables, mutateAsync);
      } catch (error) {
        report(write, error);
        throw error;
      } finally {
        // A request that was cut off may have had its effect all the same.
        for (const key of write.refresh ?? [])
          void cache.invalidateQueries({ queryKey: typeof key === 'string' ? [key] : key });
      }
      if (done) showSuccessNotification(done);
      return answer;
    },
    [cache, press],
  );
  const start = useCallback((variables: Variables) => void save(variables).catch(() => {}), [save]);
  return useMemo(
    () => Object.assign(save.bind(null), { start, isPending, error: failure }),
    [save, start, isPending, failure],
  );
}

function report(
  { failed, isReasonShown, log }: Pick<Write<never>, 'failed' | 'isReasonShown' | 'log'>,
  error: unknown,
) {
  if (error instanceof Withdrawn) return;
  const reason = reasonOf(error) ?? '';
  if (typeof failed === 'function') showErrorNotification(failed(reason, error));
  else if (failed) showFailure(failed, isReasonShown ? undefined : reason);
  logger.error(log ?? (typeof failed === 'string' ? failed : 'A write has failed'), error);
}
