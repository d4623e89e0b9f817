/*
 * Runs namedGroups in a worker and answers each message with one result, so that an expression
 * that takes too long holds up only this thread.
 */
import { namedGroups } from './namedGroups.ts';

addEventListener('message', ({ data: [expression, text] }: MessageEvent<[string, string]>) =>
  postMessage(namedGroups(expression, text)),
);
