import { getUserID } from '../frame/base/loginChecks.ts';
import { hideNotifications } from '../frame/base/notifications.tsx';
import { config_default } from '../frame/base/settings.ts';
import { version } from '../frame/base/version.ts';
import { getHttpUrl } from './endpoints.ts';

/** Whose answers this machine keeps. Another version of the client may read them differently. */
export const cacheOwner = () => [version, getHttpUrl(), getUserID() ?? ''] as const;

/**
 * Calls `listener` when somebody else has signed in here, or nobody is left. What was the last person's goes then. Gives
 * what ends it.
 */
export function whenPersonChanges(listener: () => void) {
  let before = `${cacheOwner()}`;
  const look = () => {
    const now = `${cacheOwner()}`;
    if (now === before) return;
    before = now;
    listener();
  };
  const ends = ['api.address', 'security.jwt'].map((key) => config_default.onDidChange(key, look));
  return () => {
    for (const end of ends) end();
  };
}

// Before all others who listen, since some have something to say then.
whenPersonChanges(hideNotifications);
