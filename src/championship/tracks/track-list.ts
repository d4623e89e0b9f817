import { useGetBasicTrackListQuery } from '../../api/generated/operations/GetBasicTrackList.ts';
import type { GetBasicTrackListQuery } from '../../api/generated/types.ts';
import { notNullish } from '../../domain/guards.ts';

const tracksOf = ({ tracks }: GetBasicTrackListQuery) => (tracks?.items ?? []).filter(notNullish);

/** Each track that has layouts, with its layouts beneath, as the options of a select. */
export const createTrackList = (list: GetBasicTrackListQuery) =>
  tracksOf(list)
    .filter(({ layouts }) => layouts?.length)
    .map(({ _id, name, layouts }) => ({
      label: name ?? '',
      value: _id,
      children: (layouts ?? []).filter(notNullish).map(({ _id, name }) => ({ label: name ?? '', value: _id })),
    }));

const both = (list: GetBasicTrackListQuery) => ({ options: createTrackList(list), tracks: tracksOf(list) });
const none: ReturnType<typeof createTrackList> = [];

/** The tracks as options, and the way from a layout to its track. `read` tells whether they are here. */
export function useTrackList() {
  const { data, isError } = useGetBasicTrackListQuery(undefined, { select: both });
  const trackIDOf = (layoutID?: string | null) =>
    layoutID ? data?.tracks.find(({ layoutIDs }) => layoutIDs?.includes(layoutID))?._id : undefined;
  return { read: { data, isError }, options: data?.options ?? none, trackIDOf };
}
