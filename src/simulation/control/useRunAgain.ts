/*
 * Gives components a function that requests an existing simulation again by updating its record on
 * the server.
 */
import { whenSaved } from '../../api/edits/edits.ts';
import { useUpdateSimResultMutation } from '../../api/generated/operations/UpdateSimResult.ts';
import { useWrite } from '../../api/useWrite.ts';
import type { repeatedRequest } from './simulation-requests.ts';

type Simulation = { _id: string; simType: string | null };

/** Has a simulation run again, of the setup as it is now. */
export function useRunAgain() {
  const update = useWrite({ useMutation: useUpdateSimResultMutation, failed: 'Unable to request the simulation' });
  return async (
    { _id: id, simType }: Simulation,
    setupID: string | null | undefined,
    request: () => ReturnType<typeof repeatedRequest>,
  ) => {
    // The request is built after this wait, so it takes the conditions of that moment.
    await whenSaved(setupID ?? '');
    // The rejection ends here, so a click leaves no unhandled promise.
    await update({ id, record: request() }, `Running ${simType} requested`).catch(() => {});
  };
}
