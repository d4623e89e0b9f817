/*
 * Waits for the outcome of a model request. The returned function takes the request's id, which
 * starts a subscription to that simulation result. A failure is shown to the user; completion ends
 * the subscription and refreshes the chassis specification queries. One id is held at a time, so
 * following another request replaces the earlier one.
 */
import { useQueryClient } from '@tanstack/react-query';
import { useState } from 'react';
import { SimResultUpdatedDocument } from '../../api/generated/operations/SimResultUpdated.ts';
import { useSubscription } from '../../api/subscriptions.ts';
import { showFailure } from '../../frame/base/notifications.tsx';
import { chassisSpecQueries } from '../version/chassis-spec.ts';

/** Follows a request for a model: the specification shows it as soon as the server has put it there. */
export function useModelArrival() {
  const [requestID, follow] = useState<string>();
  const cache = useQueryClient();
  // The subscription is paused without an id; the empty string just fills the variable meanwhile.
  const updates = { query: SimResultUpdatedDocument, variables: { simResultID: requestID ?? '' }, pause: !requestID };
  useSubscription(updates, (_, { simResultUpdated: request }) => {
    if (request?.status === 'FAILED') showFailure('Unable to import the model', request.statusMessage ?? undefined);
    if (request?.status !== 'COMPLETE') return;
    follow(undefined);
    // React Query matches keys by prefix, so the name alone reaches the cached queries of that
    // name whatever their variables.
    for (const name of chassisSpecQueries) void cache.invalidateQueries({ queryKey: [name] });
  });
  return follow;
}
