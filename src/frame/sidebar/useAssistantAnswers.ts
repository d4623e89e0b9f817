import { useQuery } from '@tanstack/react-query';
import { getAccess } from '../../api/endpoints.ts';

/** Does the assistant service work? Without it the chat can't be opened. */
export function useAssistantAnswers() {
  // Not read within the query: one that is asked again while the server changes still means the old one.
  const { server, token } = getAccess();
  const { data = false } = useQuery({
    queryKey: ['aiBackendHealth', server.ai],
    staleTime: 3 * 60_000,
    async queryFn({ signal }) {
      try {
        return (await fetch(`${server.ai}/health`, { headers: { authorization: `Bearer ${token}` }, signal })).ok;
      } catch {
        return false;
      }
    },
  });
  return data;
}
