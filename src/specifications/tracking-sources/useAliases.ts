/*
 * Adds and removes aliases, which are records of their own that a source names in its `sourceIDs`.
 * Adding creates the record and then links it; removing unlinks it and then deletes the record.
 * Links are written as a whole list, so the sources are read from the server just before.
 */
import { fetcher, ServerRefusal } from '../../api/fetcher.ts';
import { useAddTrackingSourceAliasMutation } from '../../api/generated/operations/AddTrackingSourceAlias.ts';
import { RemoveTrackingSourceAliasFromChassisSpecDocument } from '../../api/generated/operations/RemoveTrackingSourceAliasFromChassisSpec.ts';
import { UpdateTrackingSourceDocument } from '../../api/generated/operations/UpdateTrackingSource.ts';
import { inSteps, useWrite } from '../../api/useWrite.ts';
import { notNullish } from '../../domain/guards.ts';
import { useChassisSpecContext } from '../version/ChassisSpecContext.ts';
import {
  aliasesOf,
  readTrackingSources,
  trackingSourceQueries as refresh,
  type TrackingSource,
} from './tracking-sources.ts';

interface Place {
  /** The version on whose page it is done. */
  chassisSpecID: string;
}

/**
 * The alias records stand in only when `sourceIDs` is null or undefined; an empty list stays
 * empty. `['a', null, 'b']` gives `['a', 'b']`.
 */
const idsOf = (source: TrackingSource) =>
  source.sourceIDs?.filter(notNullish) ?? aliasesOf(source).map(({ _id }) => _id);

/**
 * Takes the complete list, not a difference: to add "c" to a source with "a" and "b", `useJoin`
 * passes all three.
 */
const link = ({ _id }: TrackingSource, sourceIDs: string[]) =>
  fetcher(UpdateTrackingSourceDocument, { id: _id, record: { sourceIDs } })();

/** To those that the source has by then: others may have added some. */
const useJoin = inSteps(async ({ id, sourceID, chassisSpecID }: Place & Record<'id' | 'sourceID', string>) => {
  const source = (await readTrackingSources(chassisSpecID)).find(({ _id }) => _id === sourceID);
  if (!source) throw new Error('this tracking source does not exist any more');
  await link(source, [...idsOf(source), id]);
});

/** Makes an alias, and adds it to its source. */
export function useAddAlias() {
  // It has no `refresh`, since the new record belongs to no source yet; `join` refreshes once the
  // link is stored.
  const create = useWrite({
    useMutation: useAddTrackingSourceAliasMutation,
    failed: (reason) => `Unable to create tracking source alias: ${reason}`,
  });
  const join = useWrite({
    useMutation: useJoin,
    failed: (reason) => `Unable to add tracking source alias to tracking source: ${reason}`,
    refresh,
  });
  async function add({ name, ...place }: Place & Record<'name' | 'sourceID', string>) {
    const { addTrackingSourceAlias } = await create({ record: { aliasString: name, aliasType: 'Manual' } });
    const id = addTrackingSourceAlias?.recordId ?? '';
    await join({ ...place, id });
    return id;
  }
  // Covers both steps, so that `AliasTable` refuses another addition until the first alias is
  // linked.
  return { add, isPending: create.isPending || join.isPending };
}

const useRemove = inSteps(async ({ id, chassisSpecID }: Place & { id: string }) => {
  // It leaves its source first, which would otherwise name one that is gone.
  const sources = (await readTrackingSources(chassisSpecID)).filter((source) => idsOf(source).includes(id));
  for (const source of sources)
    await link(
      source,
      idsOf(source).filter((one) => one !== id),
    );
  // `sources` still holds the lists as read before the unlinking, so after a `ServerRefusal`
  // linking `idsOf(source)` restores the alias at its old place. Other errors leave the links
  // removed. The error is thrown on in either case, so the caller sees the failure.
  try {
    await fetcher(RemoveTrackingSourceAliasFromChassisSpecDocument, { id })();
  } catch (error) {
    // It stays, and so does what the runs have from it.
    if (error instanceof ServerRefusal) for (const source of sources) await link(source, idsOf(source));
    throw error;
  }
});

/**
 * The delete dialog passes only the alias, so `mutateAsync` is wrapped to add the version from the
 * context.
 */
export function useRemoveAliasMutation(options: Parameters<typeof useRemove>[0]) {
  const { id: chassisSpecID } = useChassisSpecContext();
  const { mutateAsync, ...mutation } = useRemove(options);
  return { ...mutation, mutateAsync: ({ id }: { id: string }) => mutateAsync({ id, chassisSpecID }) };
}
