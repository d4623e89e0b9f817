import { createStore, useStore } from 'zustand';
import type { GetRunSheetByIdQuery, RunSheetRemovedSubscription } from '../../api/generated/types.ts';
import { queryClient } from '../../api/queryClient.ts';
import { getUserID } from '../../frame/base/loginChecks.ts';

type Removed = NonNullable<RunSheetRemovedSubscription['runSheetRemoved']>;

/** What is said of runs that were deleted while this window showed them, by their ids. */
const texts = createStore<Readonly<Record<string, string>>>(() => ({}));
/** Those that were deleted in this window, where the person goes on with another run. */
const own = new Set<string>();

/** For the server's word that a run is gone. */
export function noteDeleted({ _id, updatedAt, lastModifiedBy }: Removed) {
  const run = queryClient.getQueryData<GetRunSheetByIdQuery>(['GetRunSheetByID', { id: _id }])?.runSheet;
  if (!run) return;
  const name = `Run ${run.NRunTiming ?? run.NRun ?? ''}`.trim();
  // Some servers name whoever deletes a run as the last who has changed it. Others still name the one before.
  const by = updatedAt && updatedAt > (run.updatedAt ?? '') ? lastModifiedBy : null;
  const who = by && (by._id === getUserID() ? 'you' : by.name);
  texts.setState({ [_id]: `${name} was deleted${who ? ` by ${who}` : ''}.` });
}

/** What to say in place of a run that was deleted. */
export const useDeletedRun = (id: string | undefined): string | undefined => useStore(texts, (all) => all[id ?? '']);

/** Deletes a run for the person of this window. */
export async function deleteHere(id: string, remove: () => Promise<unknown>) {
  own.add(id);
  try {
    await remove();
  } catch (error) {
    own.delete(id);
    throw error;
  }
}

export const isDeletedHere = (id: string) => own.has(id);
