/*
 * Reads the timing service status once by query and then lets a subscription overwrite the cached
 * answer, so that components see changes without asking again. Both rest while nobody is signed
 * in.
 */
import { useQueryClient } from '@tanstack/react-query';
import { useMemo } from 'react';
import { useGetTimingServiceStatusQuery } from '../../api/generated/operations/GetTimingServiceStatus.ts';
import { TimingServiceStatusUpdatedDocument } from '../../api/generated/operations/TimingServiceStatusUpdated.ts';
import { useSubscription } from '../../api/subscriptions.ts';
import { useAuth } from '../AuthContext.tsx';
import { logger } from '../base/log.ts';
import { statusByConfig } from './timingServiceStatus.ts';

/** What the server's timing service does, by configuration, as it changes. */
export function useTimingServiceStatus() {
  const { isLoggedIn } = useAuth();
  const client = useQueryClient();
  const { data, isLoading, error } = useGetTimingServiceStatusQuery({}, { enabled: isLoggedIn });
  useSubscription(
    { query: TimingServiceStatusUpdatedDocument, pause: !isLoggedIn },
    (_, { timingServiceStatusUpdated: timingServiceStatus }) => {
      logger.log('subscription timingStatusUpdated received data');
      // The key repeats the name and the empty variables of the query above; under another key the
      // update would not reach it. The new status replaces the old one whole.
      client.setQueryData(['GetTimingServiceStatus', {}], { timingServiceStatus });
    },
  );
  // Keeps the same record between renders until the answer changes.
  const timingStatus = useMemo(() => statusByConfig(data?.timingServiceStatus), [data]);
  return { timingStatus, isLoading, error };
}
