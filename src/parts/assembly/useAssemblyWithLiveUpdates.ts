import { throttle } from 'es-toolkit';
import { useMemo } from 'react';
import { showPushed } from '../../api/edits/showPushed.ts';
import { AssemblyUpdatedDocument } from '../../api/generated/operations/AssemblyUpdated.ts';
import { useGetAssemblyForEditAssemblyPageQuery } from '../../api/generated/operations/GetAssemblyForEditAssemblyPage.ts';
import { queryClient } from '../../api/queryClient.ts';
import { useSubscription } from '../../api/subscriptions.ts';
import { assemblyOf } from './assembly.ts';
import { readAssembliesAgain } from './assembly-queries.ts';

/** ms between two looks at a car that several people build */
const PACE = 500;

/** An assembly as it is on the server, whoever changes it. */
export function useAssemblyWithLiveUpdates(id: string) {
  const query = useGetAssemblyForEditAssemblyPageQuery(
    { id },
    { enabled: !!id, select: ({ assembly }) => assemblyOf(assembly) ?? null },
  );
  // One person may place twenty parts in a row.
  const readAgain = useMemo(
    () =>
      throttle(() => {
        void readAssembliesAgain();
        void queryClient.invalidateQueries({ queryKey: ['GetDataOverviewAssembliesAdvancedFilter'] });
      }, PACE),
    [],
  );
  useSubscription({ query: AssemblyUpdatedDocument, variables: { id }, pause: !id }, (_, { assemblyUpdated }) => {
    // It brings the names; the lists follow.
    if (assemblyUpdated && '_id' in assemblyUpdated) showPushed(assemblyUpdated, ['GetAssemblyForEditAssemblyPage']);
    readAgain();
  });
  return query;
}
