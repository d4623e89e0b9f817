/*
 * Fetches the tracking data of a set of parts in one request and works out a mileage for each,
 * keyed by part id. Parts that the answer doesn't hold are missing from the map.
 */
import { keepPreviousData } from '@tanstack/react-query';
import { useMemo } from 'react';
import { useGetPartMileagesForAssemblyPageQuery } from '../../api/generated/operations/GetPartMileagesForAssemblyPage.ts';
import { whileInSight } from '../../api/whileInSight.ts';
import { present } from '../../domain/guards.ts';
import { getPartMileage, type MileageBasis, type PartMileage } from './part-mileage.ts';

/** How far these parts have run, by their ids. `referenceTime` is the end of the car's run. */
export function usePartMileages(
  partIDs: readonly string[],
  referenceTime: string | null | undefined,
  basis: MileageBasis = 'total',
): ReadonlyMap<string, PartMileage> {
  // `perPage` equals the number of ids, so one page has room for all of them. While a changed list
  // loads, the previous answer stays in use.
  const { data } = useGetPartMileagesForAssemblyPageQuery(
    { partIDs: [...partIDs], perPage: partIDs.length, endDate: referenceTime },
    { enabled: partIDs.length > 0, placeholderData: keepPreviousData, ...whileInSight },
  );
  return useMemo(() => {
    const parts = present(data?.parts?.items);
    return new Map(
      parts.map(({ _id, now, atRunEnd }) => {
        // `now` and `atRunEnd` are matched by position. The history holds the present snapshot
        // first and the one at the run's end second, which is null without a `referenceTime`.
        const tracking = present(now).map(({ trackingItem, snapshot }, index) => ({
          trackingItem,
          history: [snapshot, referenceTime ? (atRunEnd?.[index]?.snapshot ?? null) : null],
        }));
        return [_id, getPartMileage(tracking, referenceTime, basis)];
      }),
    );
  }, [data, referenceTime, basis]);
}
