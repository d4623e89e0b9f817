import { receiveRecord } from '../../api/edits/edits.ts';
import { freshWhileShown } from '../../api/freshWhileShown.ts';
import { FlexCarSetupUpdatedDocument } from '../../api/generated/operations/FlexCarSetupUpdated.ts';
import { useGetCarSetupForSetupSheetFlexQuery } from '../../api/generated/operations/GetCarSetupForSetupSheetFlex.ts';
import { useSubscription } from '../../api/subscriptions.ts';
import { logger } from '../../frame/base/log.ts';

/** A setup as the flexible sheet shows it, kept as it is on the server. Without an id nothing is asked. */
export function useLiveFlexCarSetup(setupID?: string | null) {
  const id = setupID ?? '';
  useSubscription({ query: FlexCarSetupUpdatedDocument, variables: { id }, pause: !id }, (_, { carSetupUpdated }) => {
    logger.log('subscription carSetupUpdated (useCarSetupFlex) received data');
    if (carSetupUpdated) receiveRecord('UpdateCarSetupMutation', carSetupUpdated, 'GetCarSetupForSetupSheetFlex');
  });
  return useGetCarSetupForSetupSheetFlexQuery({ id }, { enabled: !!id, staleTime: freshWhileShown });
}
