import { queryClient } from '../../api/queryClient.ts';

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
