import type { Query } from '@tanstack/react-query';
import { delay } from 'es-toolkit';
import { queryClient } from '../../api/queryClient.ts';
import type { Refresh } from '../../api/useWrite.ts';

/** The answers that show what assemblies are built of, for `refresh`. */
export const assemblyQueries = [
  'GetAssemblyForEditAssemblyPage',
  'GetAssembliesForAssemblyTree',
  'GetDataOverviewAssembliesAdvancedFilter',
  'GetDataOverviewAssembliesAdvancedFilterInfiniteQuery',
] as const;

/** Reads the tree on the screen again. What else is cached waits until somebody opens it. */
export const readAssembliesAgain = () =>
  Promise.all(assemblyQueries.slice(0, 2).map((name) => queryClient.invalidateQueries({ queryKey: [name] })));

const mileageQueries = [
  'GetPartMileagesForAssemblyPage',
  'GetTrackingSourceRecordsOnChassisAssemblyForAssemblyPage',
] as const satisfies Refresh;
/** ms in which the screen asks for what new parts have run */
const ASKING = 200;

/** Reads again what the car and its parts have run, but not what has been read since `change`. */
export async function readMileagesAgain(change: Promise<unknown> = Promise.resolve()) {
  const isOld = mileageQueries.map((name) => {
    // What is on its way may have been read before.
    const since = queryClient.isFetching({ queryKey: [name] }) ? Number.POSITIVE_INFINITY : Date.now();
    return ({ state }: Query) => state.dataUpdatedAt < since;
  });
  await change;
  await delay(ASKING);
  for (const [at, name] of mileageQueries.entries())
    void queryClient.invalidateQueries({ queryKey: [name], predicate: isOld[at] }, { cancelRefetch: false });
}
