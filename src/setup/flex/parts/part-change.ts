/*
 * Turns a change of a built-in part into at most one mutation and sends it. usePartChange adds the
 * car and the forwarding choice of the latest setup to the change, requestsFor picks the request,
 * and send runs it. useWrite wraps this with the pending state, the error and the queries of the
 * setup to refresh.
 */
import { fetcher } from '../../../api/fetcher.ts';
import type { EnumReadingLocation } from '../../../api/generated/enumerations/EnumReadingLocation.ts';
import { AddPartInstanceDocument } from '../../../api/generated/operations/AddPartInstance.ts';
import { ForwardUpsertPartInstanceDocument } from '../../../api/generated/operations/ForwardUpsertPartInstance.ts';
import { RemovePartInstanceDocument } from '../../../api/generated/operations/RemovePartInstance.ts';
import { UpdatePartInstanceDocument } from '../../../api/generated/operations/UpdatePartInstance.ts';
import type {
  AddPartInstanceMutationVariables,
  ForwardUpsertPartInstanceMutationVariables,
  RemovePartInstanceMutationVariables,
  UpdatePartInstanceMutationVariables,
} from '../../../api/generated/types.ts';
import { inSteps, useWrite } from '../../../api/useWrite.ts';
import { useLatestSetup } from '../../runtime/SetupContext.tsx';
import { setupQueries } from '../../runtime/setupQueries.ts';

interface BuiltInPart {
  /** What is built in there now. */
  instance?: { _id: string; readingLocation?: string | null };
  /** The first iteration of the specification that the part is made to. */
  specID: string;
  /** Missing for what the car has once. */
  readingLocation?: string;
}

/** Another part, or none; or from when on the life of this one counts. */
type Change = { partID: string | null } | { trackingItemReferenceDate: string | null };

interface SentChange extends BuiltInPart {
  change: Change;
  chassisAssemblyID?: string | null;
  /** The later runs get it, too. */
  isForwarded: boolean;
}

/**
 * At most one of these is set, because requestsFor returns at the first case that fits. None set
 * means that nothing is sent.
 */
interface Requests {
  add?: AddPartInstanceMutationVariables;
  update?: UpdatePartInstanceMutationVariables;
  remove?: RemovePartInstanceMutationVariables;
  forward?: ForwardUpsertPartInstanceMutationVariables;
}

/** What the server is asked to do. */
export function requestsFor({ change, instance, specID, isForwarded, ...place }: SentChange): Requests {
  // The place asked for wins over the one of the built-in part; SINGLE is left for what has
  // neither.
  const readingLocation = (place.readingLocation ?? instance?.readingLocation ?? 'SINGLE') as EnumReadingLocation;
  // An empty string counts as taken out, just like null.
  const isTakenOut = 'partID' in change && !change.partID;
  // With nothing built in, there is nothing to take out or to date. This comes before the
  // forwarding, so the later runs aren't asked either.
  if (!instance && (isTakenOut || !('partID' in change))) return {};
  if (isForwarded) {
    // Forwarding calls the part newPartId: { partID: 'p' } becomes { newPartId: 'p' }, and null is
    // passed on as null to take the part out. A reference date keeps its name.
    const forwarded = 'partID' in change ? { newPartId: change.partID } : change;
    const where = { chassisAssemblyId: place.chassisAssemblyID, readingLocation, specificationId: specID };
    return { forward: { ...where, ...forwarded } };
  }
  // Only a change that names a part gets here without an instance, so the new record has a partID.
  if (!instance) return { add: { record: { readingLocation, parentID: place.chassisAssemblyID, ...change } } };
  return isTakenOut ? { remove: { id: instance._id } } : { update: { id: instance._id, record: change } };
}

async function send(change: SentChange) {
  const { add, update, remove, forward } = requestsFor(change);
  if (forward) await fetcher(ForwardUpsertPartInstanceDocument, forward)();
  if (remove) await fetcher(RemovePartInstanceDocument, remove)();
  if (update) await fetcher(UpdatePartInstanceDocument, update)();
  if (add) await fetcher(AddPartInstanceDocument, add)();
}

/** Changes what is built into the car of the setup around it. */
export function usePartChange(part: BuiltInPart) {
  const latest = useLatestSetup();
  const { carSetup } = latest();
  const save = useWrite({
    useMutation: inSteps(send),
    failed: 'Unable to change the part',
    refresh: setupQueries(carSetup?._id),
  });
  return {
    isPending: save.isPending,
    error: save.error,
    change(change: Change) {
      // Read when the change is made, not when the field was rendered, so switching the forwarding
      // in between counts.
      const { carSetup, isForwarded } = latest();
      return save({ ...part, change, isForwarded, chassisAssemblyID: carSetup?.chassisAssemblyID });
    },
  };
}
