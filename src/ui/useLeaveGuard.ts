import { type To, useNavigate } from 'react-router';
import { useUnsavedChanges } from './unsaved.ts';
import { useGoBack } from './useGoBack.ts';

/** Leaving a page that may hold unsaved changes: `leave` takes a path, or −1 for one step back. The router asks. */
export function useLeaveGuard(isDirty: boolean, isSaving: boolean) {
  const navigate = useNavigate();
  const goBack = useGoBack();
  useUnsavedChanges(isDirty, { isSaving });
  return { leave: (target: To | number) => (target === -1 ? goBack() : void navigate(target as To)) };
}
