/*
 * Shows the short name of the server in use, or that the machine is offline, as a link to the
 * logins page.
 */
import { useSyncExternalStore } from 'react';
import { Link } from 'react-router';
import { getHttpUrl, simpleServerAdress } from '../../api/endpoints.ts';
import { cn } from '../../ui/cn.ts';
import { WifiOff } from '../../ui/icons.ts';

/**
 * Both events call the same listener, which only says that something changed; the value is read
 * anew from navigator.onLine. The returned function must remove the same listener, or it would
 * outlive the badge.
 */
function followNetwork(listener: () => void) {
  window.addEventListener('online', listener);
  window.addEventListener('offline', listener);
  return () => {
    window.removeEventListener('online', listener);
    window.removeEventListener('offline', listener);
  };
}

/** The server in use, and whether this machine has a network at all. */
export function ServerBadge({ collapsed }: { collapsed: boolean }) {
  // Tells whether the browser sees a network, not whether the server answers. The function is
  // defined outside the component, so React does not subscribe again on each render.
  const isOnline = useSyncExternalStore(followNetwork, () => navigator.onLine);
  const label = simpleServerAdress(getHttpUrl());
  const text = isOnline ? label : 'Disconnected';
  return (
    <Link to="/manage-logins" title="Manage Logins" className="flex h-5 max-w-full items-center gap-1.5 text-2xs">
      {!collapsed && <span className="text-muted">Server</span>}
      <b
        className={cn(
          'truncate rounded-sm px-1.5 font-semibold text-white',
          isOnline ? 'bg-success-fill' : 'bg-error-fill',
          collapsed && 'max-w-11 px-0.5 uppercase',
        )}
      >
        {collapsed && !isOnline ? <WifiOff size={12} aria-label={text} /> : text}
      </b>
    </Link>
  );
}
