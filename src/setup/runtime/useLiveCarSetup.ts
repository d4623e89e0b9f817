import { useQueryClient } from '@tanstack/react-query';
import { receiveRecord } from '../../api/edits/edits.ts';
import { freshWhileShown } from '../../api/freshWhileShown.ts';
import { CarSetupUpdatedDocument } from '../../api/generated/operations/CarSetupUpdated.ts';
import { useGetCarSetupQuery } from '../../api/generated/operations/GetCarSetup.ts';
import { useSubscription } from '../../api/subscriptions.ts';
import { logger } from '../../frame/base/log.ts';

/** A setup as the sheets of the car models show it, kept as it is on the server. Without an id nothing is asked. */
export function useLiveCarSetup(setupID?: string | null) {
  const id = setupID ?? '';
  const client = useQueryClient();
  useSubscription({ query: CarSetupUpdatedDocument, variables: { id }, pause: !id }, (_, { carSetupUpdated }) => {
    logger.log('subscription carSetupUpdated received data');
    if (!carSetupUpdated) return;
    receiveRecord('UpdateCarSetupMutation', carSetupUpdated);
    // The push tells neither of the lock nor of the run or the specification's version.
    void client.invalidateQueries({ queryKey: ['GetCarSetup', { id }] });
  });
  return useGetCarSetupQuery({ id }, { enabled: !!id, staleTime: freshWhileShown });
}
