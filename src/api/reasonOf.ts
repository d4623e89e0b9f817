import { MAYBE_SAVED, mayBeSaved } from './sentWrites.ts';

/** What a person is told of a failed request. A browser's own words for a server out of reach help nobody. */
export function reasonOf(error: unknown): string | undefined {
  if (mayBeSaved(error)) return MAYBE_SAVED;
  // No connection, an answer that no server of ours has given, and a request that took too long.
  if (error instanceof TypeError || error instanceof SyntaxError || error instanceof DOMException)
    return 'Unable to connect to the database.';
  return error instanceof Error ? error.message : undefined;
}
