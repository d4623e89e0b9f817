/*
 * Finds the cars that a part was mounted on and derives a usage tree and the corrections from
 * them. The part's instances give the chassis assembly IDs, which in turn start the query for the
 * cars, while the tracking query runs beside both and supplies the distance entry with its
 * history. Tree and corrections are computed again only when the cars or that entry change.
 */
import { useMemo } from 'react';
import { useGetChassisAssembliesForPartTrackingSourceRecordsPageQuery } from '../../api/generated/operations/GetChassisAssembliesForPartTrackingSourceRecordsPage.ts';
import { useGetPartInstancesForPartTrackingSourceRecordsPageQuery } from '../../api/generated/operations/GetPartInstancesForPartTrackingSourceRecordsPage.ts';
import { useGetPartTrackingQuery } from '../../api/generated/operations/GetPartTracking.ts';
import { whileInSight } from '../../api/whileInSight.ts';
import { distanceEntry } from '../../domain/distance-item.ts';
import { present } from '../../domain/guards.ts';
import { known } from '../fields/known.ts';
import { correctionsOf } from './mileage-runs.ts';
import { buildUsageTree, drivenCars } from './usage-tree.ts';

/** The cars that a part was on, by the runs that they were driven in, and what was set by hand in between. */
export function usePartUsage(partID: string) {
  const instances = useGetPartInstancesForPartTrackingSourceRecordsPageQuery(
    { partID },
    {
      ...whileInSight,
      // A null superParentID adds nothing, duplicates fall out, and sorting gives the same
      // variables to the next query in whatever order the instances arrive.
      select: ({ partInstances }) =>
        [...new Set(present(partInstances?.items).flatMap(({ superParentID }) => superParentID ?? []))].sort(),
    },
  );
  const chassisAssemblyIDs = instances.data ?? [];
  // Held back until at least one ID is known.
  const cars = useGetChassisAssembliesForPartTrackingSourceRecordsPageQuery(
    { chassisAssemblyIDs },
    { enabled: chassisAssemblyIDs.length > 0, ...whileInSight },
  );
  const tracking = useGetPartTrackingQuery({ partID }, whileInSight);
  const entry = distanceEntry(tracking.data?.partTracking);
  const tree = useMemo(() => {
    const history = entry ? present(entry.history) : undefined;
    return buildUsageTree(drivenCars(known(cars.data?.assemblies?.items), history), history);
  }, [cars.data, entry]);
  const corrections = useMemo(
    () => correctionsOf(present(entry?.history), known(cars.data?.assemblies?.items)),
    [cars.data, entry],
  );
  // While the instances load, isUsed is false too, so read isLoading first.
  return {
    tree,
    corrections,
    now: entry?.snapshot?.cumulativeValue,
    isLoading: instances.isLoading || cars.isLoading || tracking.isLoading,
    isError: instances.isError || cars.isError,
    isUsed: chassisAssemblyIDs.length > 0,
  };
}
