import { useEffect, useLayoutEffect } from 'react';
import { useBlocker } from 'react-router';
import { signIn } from '../api/fetcher.ts';
import { lazily } from '../ui/lazily.tsx';
import { forgetUnsavedChanges, losesUnsavedChanges } from '../ui/unsaved.ts';
import { hidePage, isPageHidden, useAway } from './away.ts';
import { isDesktopShell } from './base/settings.ts';
import { useLeaving } from './leaveSafely.ts';
import { useOutsideAddresses } from './useOutsideAddresses.ts';

export const LeaveConfirm = lazily(() => import('../ui/dialog/LeaveConfirm.tsx'), 'LeaveConfirm', null);

/** Asks before any way of leaving a form that holds unsaved changes. */
export function LeaveQuestion() {
  const { state, proceed, reset } = useBlocker(
    ({ currentLocation, nextLocation }) =>
      currentLocation.pathname !== nextLocation.pathname && losesUnsavedChanges(nextLocation.pathname, signIn.hasEnded),
  );
  useEffect(() => {
    // The desktop window asks by itself, see CloseOverlay.
    if (isDesktopShell()) return;
    const ask = (event: BeforeUnloadEvent) => losesUnsavedChanges() && !isPageHidden() && event.preventDefault();
    window.addEventListener('beforeunload', ask);
    return () => window.removeEventListener('beforeunload', ask);
  }, []);
  const isAway = useAway((state) => state.isAway);
  const hasEnded = state === 'blocked' && (isAway || signIn.hasEnded);
  useLayoutEffect(() => {
    // The way to the login page would lose what was typed, and staying would leave it to whoever comes next.
    if (!hasEnded) return;
    hidePage();
    reset?.();
  }, [hasEnded, reset]);
  useOutsideAddresses();
  const { leave, label = 'Yes, leave this page' } = useLeaving();
  const end = () => useLeaving.setState({ leave: undefined });
  if (leave)
    return (
      <LeaveConfirm
        leave={label}
        onStay={end}
        onLeave={() => {
          end();
          forgetUnsavedChanges();
          leave();
        }}
      />
    );
  if (state !== 'blocked' || hasEnded) return null;
  return <LeaveConfirm onLeave={() => proceed()} onStay={() => reset()} leave="Yes, leave this page" />;
}
