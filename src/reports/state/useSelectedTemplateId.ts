import { useCallback } from 'react';
import { useLocalStorage } from '../../frame/base/storage.ts';

/** The id of the chosen report template; empty for none. */
export function useSelectedTemplateId() {
  const [id, store] = useLocalStorage<string>('report.uiState.selectedTemplateId', '');
  const set = useCallback((next: string) => store(next), [store]);
  return [id, set] as const;
}
