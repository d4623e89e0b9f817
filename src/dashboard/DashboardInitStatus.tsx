/*
 * Shows which step the dashboard is at while it prepares its data, and adds a line of its own if
 * the wait grows long or the browser is offline. The waiting time is worked out anew on each
 * render from the start of the current status, so 4.9 seconds count as 4 and show nothing yet.
 */
import { useSyncExternalStore } from 'react';
import { useProtocolDashboardContext } from '../analysis/data/contexts.tsx';
import { overviewInitStepLabels } from '../analysis/data/overview-data.ts';
import { useNow } from '../frame/useNow.ts';

/** Seconds after which somebody may wonder whether it goes on */
const LONG = 5;

/**
 * Stands outside the component so that it stays the same function: useSyncExternalStore would
 * subscribe anew whenever it got another one.
 */
function subscribe(listener: () => void) {
  for (const event of ['online', 'offline']) addEventListener(event, listener);
  return () => {
    for (const event of ['online', 'offline']) removeEventListener(event, listener);
  };
}

/** What the dashboard does before it can show its runs. */
export function DashboardInitStatus() {
  const status = useProtocolDashboardContext((data) => data.initStatus);
  const isOnline = useSyncExternalStore(subscribe, () => navigator.onLine);
  const now = useNow();
  const seconds = status ? Math.floor((now - status.startedAt) / 1000) : 0;
  return (
    <div
      role="status"
      className="flex h-full flex-col items-center justify-center gap-1 p-4 text-center text-muted transition-opacity delay-150 starting:opacity-0"
    >
      <p>{status ? `${overviewInitStepLabels[status.step]}...` : 'Preparing data...'}</p>
      {seconds >= LONG && <p className="text-xs tabular-nums">Waiting for {seconds}s</p>}
      {!isOnline && (
        <p className="text-xs text-warning">
          The browser reports no network connection. Some server requests wait until the connection is back.
        </p>
      )}
    </div>
  );
}
