import { hashKey } from '@tanstack/react-query';
import { delay } from 'es-toolkit';
import { readAnswers } from '../../api/answer-store.ts';
import { cacheOwner } from '../../api/cacheOwner.ts';
import { ServerRefusal } from '../../api/fetcher.ts';
import { type Read, readForLater } from '../../api/readForLater.ts';
import { reasonOf } from '../../api/reasonOf.ts';

/** Milliseconds before another try at a server that could not be reached. */
const PAUSES = [1000, 4000, 10_000];

/**
 * Reads an answer and keeps it on this machine. Gives nothing where the server refuses: then `what` is missing. Fails
 * when the download can't go on.
 */
export type Keep = <Answer>(what: string, read: Read<Answer>) => Promise<Answer | undefined>;

/** The same for a part of something: "Run 3" before "jobs". */
export const within =
  (whole: string, keep: Keep): Keep =>
  (part, read) =>
    keep(`${whole}, ${part}`, read);

/** What a download has read. Another try asks the server only for the rest. */
export class Keeper {
  /** What the server has refused, and why. */
  readonly missing = new Map<string, string>();
  readonly #kept = new Set<string>();
  readonly #owner = `${cacheOwner()}`;

  /** Reads until `signal` says why no longer. */
  readonly keeping =
    (signal: AbortSignal): Keep =>
    async <Answer>(what: string, read: Read<Answer>) => {
      const queryHash = hashKey(read.queryKey);
      if (this.#kept.has(queryHash)) return (await readAnswers([queryHash]))[0]?.answer as Answer | undefined;
      try {
        const answer = await this.#read(read, signal, PAUSES);
        this.#kept.add(queryHash);
        return answer;
      } catch (error) {
        if (!(error instanceof ServerRefusal)) throw error;
        this.missing.set(what, error.message);
      }
    };

  async #read<Answer>(read: Read<Answer>, signal: AbortSignal, [pause, ...pauses]: readonly number[]): Promise<Answer> {
    signal.throwIfAborted();
    if (this.#owner !== `${cacheOwner()}`) throw new Error('Somebody else has signed in.');
    try {
      return await readForLater(read);
    } catch (error) {
      signal.throwIfAborted();
      if (error instanceof ServerRefusal) throw error;
      if (error instanceof DOMException && error.name === 'QuotaExceededError')
        throw new Error('This machine has no room for more.');
      if (pause === undefined) throw new Error(reasonOf(error));
    }
    await delay(pause);
    return this.#read(read, signal, pauses);
  }
}
