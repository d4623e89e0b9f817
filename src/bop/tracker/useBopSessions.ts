import { keepPreviousData } from '@tanstack/react-query';
import { useGetBopForBoostTableQuery } from '../../api/generated/operations/GetBopForBoostTable.ts';
import { useGetBopForTrackerTableQuery } from '../../api/generated/operations/GetBopForTrackerTable.ts';
import { useBopTrackerContext } from './BopTrackerContext.tsx';

/** While a further session is read, the others stay in sight. */
function useAsked() {
  const sessionIds = [...useBopTrackerContext().sessionIds];
  return { variables: { sessionIds }, options: { enabled: !!sessionIds.length, placeholderData: keepPreviousData } };
}

/** What the chosen sessions allow, by their start */
export function useBopSessions() {
  const { options, variables } = useAsked();
  return useGetBopForTrackerTableQuery(variables, options);
}

/** The boost that they allow */
export function useBoostSessions() {
  const { options, variables } = useAsked();
  return useGetBopForBoostTableQuery(variables, options);
}
