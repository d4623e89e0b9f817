import { MutationCache, onlineManager, type Query, QueryClient } from '@tanstack/react-query';
import { showFailure } from '../frame/base/notifications.tsx';
import { isTest } from '../frame/base/settings.ts';
import { NoAnswer } from './hangingRequests.ts';
import { reasonOf } from './reasonOf.ts';
import { Withdrawn } from './writeCheck.ts';

// Without a network the cache would hold back whatever a page reads or writes, for hours and without a word. What the
// browser calls a network says nothing about a server at the track either: only asking it does.
onlineManager.setEventListener(() => undefined);

/** Everything that came from the server, for a week after its last use. */
export const queryClient = new QueryClient({
  mutationCache: new MutationCache({
    onError(error, _variables, _context, { meta }) {
      if (!meta?.isReported && !(error instanceof Withdrawn)) showFailure('Unable to save', reasonOf(error));
    },
  }),
  defaultOptions: {
    queries: {
      refetchOnWindowFocus: false,
      gcTime: 7 * 24 * 3_600_000,
      retry: (failures, error) => !isTest && failures < 3 && !(error instanceof NoAnswer),
    },
  },
});

/** Nothing else tells a person who isn't signed in yet that the server may be back. */
addEventListener('online', () => {
  void queryClient.refetchQueries({ type: 'active', predicate: ({ state }) => state.status === 'error' });
});

/** So many answers that no screen shows stay for the way back: all that belongs to some sixty run sheets. */
const UNUSED = 300;
/** Answers that had to make room. */
export const displaced = new WeakSet<Query>();
/** Longest unused first. */
const unused = new Set<Query>();
const cache = queryClient.getQueryCache();
cache.subscribe(({ type, query }) => {
  if (type === 'observerAdded' || type === 'removed') unused.delete(query);
  // Answers that aren't stored, the rows of long lists, have a limit of their own.
  const isUnused = (type === 'added' || type === 'observerRemoved') && !query.getObserversCount();
  if (!isUnused || query.meta?.isNotStored) return;
  unused.delete(query);
  unused.add(query);
  const [oldest] = unused;
  if (unused.size <= UNUSED) return;
  displaced.add(oldest);
  cache.remove(oldest);
});
