/*
 * Adds a part to an assembly, and to the later runs of a session if one is given. `place` picks
 * the mutation and hands it to `sendOnce` with `isPlaced` as the test of whether the part is
 * already there. `usePlacePart` wraps this as a write with its messages and the queries to
 * refresh.
 */
import { fetcher } from '../../api/fetcher.ts';
import { AddPartInstanceDocument } from '../../api/generated/operations/AddPartInstance.ts';
import { ForwardAddPartInstanceDocument } from '../../api/generated/operations/ForwardAddPartInstance.ts';
import { GetAssemblyForEditAssemblyPageDocument } from '../../api/generated/operations/GetAssemblyForEditAssemblyPage.ts';
import type { CreateOnePartInstanceInput } from '../../api/generated/types.ts';
import { sendOnce } from '../../api/sendOnce.ts';
import { inSteps, useWrite } from '../../api/useWrite.ts';
import { assemblyOf, instancesOf } from './assembly.ts';
import { assemblyQueries } from './assembly-queries.ts';

type Placed = CreateOnePartInstanceInput & { parentID: string; partID: string };

interface Placement {
  record: Placed;
  /** It goes into the later runs of this session as well. */
  sessionID?: string;
}

/**
 * Asks the server through `fetcher`, not the query hook. Part and reading location must both
 * match, as the same part id at another location is a different placement.
 */
async function isPlaced({ parentID, partID, readingLocation }: Placed) {
  const { assembly } = await fetcher(GetAssemblyForEditAssemblyPageDocument, { id: parentID })();
  const instances = instancesOf(assemblyOf(assembly));
  return instances.some((one) => one.partID === partID && one.readingLocation === readingLocation);
}

function place({ record, sessionID }: Placement): Promise<unknown> {
  const isDone = () => isPlaced(record);
  if (!sessionID) return sendOnce(AddPartInstanceDocument, { record }, isDone);
  // With a session, `parentID` is sent as the chassis assembly, so the record's parent must be the
  // chassis itself and not a sub-assembly.
  const { partID, parentID: chassisAssemblyID, readingLocation } = record;
  return sendOnce(ForwardAddPartInstanceDocument, { partID, sessionID, readingLocation, chassisAssemblyID }, isDone);
}

/** Builds a part into an assembly. */
export const usePlacePart = (done: string) =>
  useWrite({
    useMutation: inSteps(place),
    done,
    // `||` rather than `??`, so that an empty reason also gives way to the general text.
    failed: (reason) => reason || 'Unable to add the part',
    refresh: assemblyQueries,
  });
