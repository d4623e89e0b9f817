import { useQuery } from '@tanstack/react-query';
import { getAccess, getAiUrl } from '../../api/endpoints.ts';

/** Does the assistant service work? Without it the chat can't be opened. */
export function useAssistantAnswers() {
  const ai = getAiUrl();
  const { data = false } = useQuery({
    queryKey: ['aiBackendHealth', ai],
    staleTime: 3 * 60_000,
    async queryFn({ signal }) {
      try {
        const { server, token } = getAccess();
        // One that is asked again while the server changes still means the old one.
        if (server.ai !== ai) return false;
        return (await fetch(`${ai}/health`, { headers: { authorization: `Bearer ${token}` }, signal })).ok;
      } catch {
        return false;
      }
    },
  });
  return data;
}
