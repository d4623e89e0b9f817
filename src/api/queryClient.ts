import { onlineManager, QueryClient } from '@tanstack/react-query';
import { isTest } from '../frame/base/settings.ts';
import { getUrl } from './endpoints.ts';

// Without a network the cache waits for one, but a server on this machine needs none.
onlineManager.setEventListener((setOnline) => {
  const isHere = () => /^(localhost|127\.|\[::1\])/.test(getUrl().domain);
  const end = new AbortController();
  for (const change of ['online', 'offline'])
    addEventListener(change, () => setOnline(navigator.onLine || isHere()), { signal: end.signal });
  return () => end.abort();
});

/** Everything that came from the server, for a week after its last use. */
export const queryClient = new QueryClient({
  defaultOptions: {
    queries: { refetchOnWindowFocus: false, gcTime: 7 * 24 * 3_600_000, ...(isTest && { retry: false }) },
  },
});
