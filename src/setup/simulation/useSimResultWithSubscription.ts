/*
 * Loads one simulation result and keeps the cached copy current through subscriptions. Pushed
 * changes are written straight into the query cache, from which the hook's own query renders, and
 * lists of results are marked stale to be fetched again.
 */
import { useQueryClient } from '@tanstack/react-query';
import { useGetSimResultByIdQuery } from '../../api/generated/operations/GetSimResultById.ts';
import { SimResultRemovedDocument } from '../../api/generated/operations/SimResultRemoved.ts';
import { SimResultUpdatedDocument } from '../../api/generated/operations/SimResultUpdated.ts';
import type { GetSimResultByIdQuery } from '../../api/generated/types.ts';
import { useSubscription } from '../../api/subscriptions.ts';
import { logger } from '../../frame/base/log.ts';

const RUN_LIST = 'GetSimResultsByRunsheetId';

/** A simulation result, as it is on the server while it shows. */
export function useSimResultWithSubscription(id: string | undefined) {
  const client = useQueryClient();
  const { data, error, isLoading, isFetching } = useGetSimResultByIdQuery({ id: id ?? '' }, { enabled: !!id });
  // Without an id the query is disabled and both subscriptions pause, so the empty string only
  // satisfies the types.
  const updates = { query: SimResultUpdatedDocument, variables: { simResultID: id ?? '' }, pause: !id };
  useSubscription(updates, (_, { simResultUpdated: pushed }) => {
    logger.log('subscription simResultUpdated received data');
    if (!pushed) return;
    const { runSheetID } = pushed;
    // Touches the lists of this run sheet only, as the key is matched by its parts.
    void client.invalidateQueries({ queryKey: [RUN_LIST, { runSheetID }] });
    // The pushed fields go over the cached ones, so what the push doesn't carry stays. The key has
    // to equal the query's, or the change would land in an entry nobody reads.
    client.setQueryData<GetSimResultByIdQuery>(['GetSimResultById', { id }], (answer) => ({
      simResult: { ...answer?.simResult, ...pushed },
    }));
  });
  // The handler takes nothing from the message, so the bare name as key marks the lists of all run
  // sheets stale.
  useSubscription({ query: SimResultRemovedDocument, pause: !id }, () => {
    logger.log('subscription simResultRemoved received data');
    void client.invalidateQueries({ queryKey: [RUN_LIST] });
  });
  return { simResult: data?.simResult ?? undefined, error, isLoading, isFetching };
}
