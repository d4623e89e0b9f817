import { useEffect } from 'react';
import { useBlocker } from 'react-router';
import { losesUnsavedChanges } from '../ui/unsaved.ts';
import { isDesktopShell } from './base/settings.ts';
import { lazily } from './lazily.tsx';

const ModalConfirm = lazily(() => import('../ui/dialog/ModalConfirm.tsx'), 'ModalConfirm', null);

type LeaveConfirmProps = { leave: string; onLeave: () => void; onStay: () => void };

export const LeaveConfirm = ({ leave, onLeave, onStay }: LeaveConfirmProps) => (
  <ModalConfirm open setOpen={onStay} onConfirm={onLeave} confirmButtonLabel={leave}>
    You have unsaved changes. Are you sure?
  </ModalConfirm>
);

/** Asks before any way of leaving a form that holds unsaved changes. */
export function LeaveQuestion() {
  const { state, proceed, reset } = useBlocker(
    ({ currentLocation, nextLocation }) =>
      currentLocation.pathname !== nextLocation.pathname && losesUnsavedChanges(nextLocation.pathname),
  );
  useEffect(() => {
    // The desktop window asks by itself, see CloseOverlay.
    if (isDesktopShell()) return;
    const ask = (event: BeforeUnloadEvent) => losesUnsavedChanges() && event.preventDefault();
    window.addEventListener('beforeunload', ask);
    return () => window.removeEventListener('beforeunload', ask);
  }, []);
  if (state !== 'blocked') return null;
  return <LeaveConfirm onLeave={() => proceed()} onStay={() => reset()} leave="Yes, leave this page" />;
}
