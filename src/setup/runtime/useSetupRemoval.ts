import { useQueryClient } from '@tanstack/react-query';
import { useCallback, useEffect, useState } from 'react';
import { useHasRefusal } from '../../api/edits/edits.ts';
import { CarSetupRemovedDocument } from '../../api/generated/operations/CarSetupRemoved.ts';
import { useSubscription } from '../../api/subscriptions.ts';
import { logger } from '../../frame/base/log.ts';
import { setupQueries } from './setupQueries.ts';

/** Has the setup's run got another one, or has somebody deleted the setup, while it is shown? Then it is read anew. */
export function useSetupRemoval(setupID?: string | null): boolean {
  const client = useQueryClient();
  const [removedID, setRemovedID] = useState<string>();
  const readAgain = useCallback(() => {
    for (const queryKey of setupQueries(setupID)) void client.invalidateQueries({ queryKey });
  }, [client, setupID]);
  const removal = { query: CarSetupRemovedDocument, variables: { carSetupId: setupID }, pause: !setupID };
  useSubscription(removal, (_, { carSetupRemoved }) => {
    logger.log('car setup changed for run');
    setRemovedID(carSetupRemoved?._id);
    readAgain();
  });
  // Of a setup without a run no server need tell that it was deleted. It refuses what is typed there.
  const hasRefusal = useHasRefusal(setupID);
  useEffect(() => {
    if (hasRefusal) readAgain();
  }, [hasRefusal, readAgain]);
  return !!setupID && removedID === setupID;
}
