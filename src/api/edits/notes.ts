import type { Edit } from './edit.ts';

type Notes = Pick<Edit, 'place' | 'instead'>;

/**
 * What is noted with a value when it is typed, in words: later this machine may not know the record any more. The list of
 * what waits says how.
 */
export const notes: {
  of?: (edit: Omit<Edit, 'server' | 'person'>) => Notes;
  ofRun?: (id: string) => string | undefined;
} = {};
