import { useEffect } from 'react';
import { useBlocker } from 'react-router';
import { losesUnsavedChanges } from '../ui/unsaved.ts';
import { isDesktopShell } from './base/settings.ts';
import { lazily } from './lazily.tsx';

const ModalConfirm = lazily(() => import('../ui/ModalConfirm.tsx'), 'ModalConfirm', null);

/** Asks before any way of leaving a form that holds unsaved changes. */
export function LeaveQuestion() {
  const { state, proceed, reset } = useBlocker(
    ({ currentLocation, nextLocation }) =>
      currentLocation.pathname !== nextLocation.pathname && losesUnsavedChanges(nextLocation.pathname),
  );
  useEffect(() => {
    // The desktop window has a question of its own.
    if (isDesktopShell()) return;
    const ask = (event: BeforeUnloadEvent) => losesUnsavedChanges() && event.preventDefault();
    window.addEventListener('beforeunload', ask);
    return () => window.removeEventListener('beforeunload', ask);
  }, []);
  if (state !== 'blocked') return null;
  return (
    <ModalConfirm open setOpen={reset} onConfirm={proceed} confirmButtonLabel="Yes, leave this page">
      You have unsaved changes. Are you sure?
    </ModalConfirm>
  );
}
