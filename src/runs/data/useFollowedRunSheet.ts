import { useEffect } from 'react';
import { receiveRecord } from '../../api/edits/edits.ts';
import { RunSheetUpdatedDocument } from '../../api/generated/operations/RunSheetUpdated.ts';
import { subscriptionClient } from '../../api/subscriptions.ts';
import { logger } from '../../frame/base/log.ts';

interface Followed {
  /** How many components show it. */
  count: number;
  unsubscribe(): void;
}

const followed = new Map<string, Followed>();

const follow = (id: string): Followed => ({
  count: 0,
  ...subscriptionClient.subscription(RunSheetUpdatedDocument, { id }).subscribe(({ data }) => {
    logger.log('subscription runSheetUpdated received data');
    if (data?.runSheetUpdated) receiveRecord('UpdateRunsheetMutation', data.runSheetUpdated);
  }),
});

/**
 * Keeps a run sheet in the cache as it is on the server. A card shows values of the run before it, too, which may have a
 * card of its own: the server sends each run once.
 */
export function useFollowedRunSheet(id: string) {
  useEffect(() => {
    if (!id) return;
    const one = followed.get(id) ?? follow(id);
    followed.set(id, one);
    one.count++;
    return () => {
      one.count--;
      if (one.count) return;
      followed.delete(id);
      one.unsubscribe();
    };
  }, [id]);
}
