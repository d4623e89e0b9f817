import { throttle } from 'es-toolkit';
import { useMemo } from 'react';
import { showPushed } from '../../api/edits/showPushed.ts';
import { AssemblyUpdatedDocument } from '../../api/generated/operations/AssemblyUpdated.ts';
import { useGetAssemblyForEditAssemblyPageQuery } from '../../api/generated/operations/GetAssemblyForEditAssemblyPage.ts';
import { RunOfAssemblyUpdatedDocument } from '../../api/generated/operations/RunOfAssemblyUpdated.ts';
import type { RunOfAssemblyUpdatedSubscription } from '../../api/generated/types.ts';
import { queryClient } from '../../api/queryClient.ts';
import { useSubscription } from '../../api/subscriptions.ts';
import { logger } from '../../frame/base/log.ts';
import { assemblyOf } from './assembly.ts';
import { readAssembliesAgain, readMileagesAgain } from './assembly-queries.ts';

/** ms between two looks at a car that several people build */
const PACE = 500;

type Run = RunOfAssemblyUpdatedSubscription['runSheetUpdated'];

/** An assembly as it is on the server, whoever changes it, and however far it is driven meanwhile. */
export function useAssemblyWithLiveUpdates(id: string) {
  const query = useGetAssemblyForEditAssemblyPageQuery(
    { id },
    { enabled: !!id, select: ({ assembly }) => assemblyOf(assembly) ?? null },
  );
  const read = useMemo(
    () => ({
      // One person may place twenty parts in a row.
      all: throttle(() => {
        void readMileagesAgain(readAssembliesAgain());
        void queryClient.invalidateQueries({ queryKey: ['GetDataOverviewAssembliesAdvancedFilter'] });
      }, PACE),
      mileages: throttle(() => void readMileagesAgain(), PACE),
    }),
    [],
  );
  useSubscription({ query: AssemblyUpdatedDocument, variables: { id }, pause: !id }, (_, { assemblyUpdated }) => {
    logger.log('subscription assemblyUpdated received data');
    // It brings the names; the lists follow.
    if (assemblyUpdated && '_id' in assemblyUpdated) showPushed(assemblyUpdated, ['GetAssemblyForEditAssemblyPage']);
    read.all();
  });

  const run = query.data?.carSetup?.runSheet;
  useSubscription(
    { query: RunOfAssemblyUpdatedDocument, variables: { id: run?._id ?? '' }, pause: !run },
    (before: Run | undefined, { runSheetUpdated }) => {
      // Most of what is written into a run sheet moves no part.
      if (runSheetUpdated?.endTime !== run?.endTime) read.all();
      else if (runSheetUpdated?.mileage !== before?.mileage) read.mileages();
      return runSheetUpdated;
    },
  );
  return query;
}
