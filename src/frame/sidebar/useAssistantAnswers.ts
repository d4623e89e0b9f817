import { useQuery } from '@tanstack/react-query';
import { getAiUrl } from '../../api/endpoints.ts';
import { config_default } from '../base/settings.ts';

/** Does the assistant service work? Without it the chat can't be opened. */
export function useAssistantAnswers() {
  const address = getAiUrl();
  const { data = false } = useQuery({
    queryKey: ['aiBackendHealth', address],
    staleTime: 3 * 60_000,
    async queryFn({ signal }) {
      const headers = { authorization: `Bearer ${config_default.get('security.jwt')}` };
      try {
        return (await fetch(`${address}/health`, { headers, signal })).ok;
      } catch {
        return false;
      }
    },
  });
  return data;
}
