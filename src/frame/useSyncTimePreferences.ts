import { useEffect } from 'react';
import { config_default } from './base/settings.ts';
import { useCurrentUser } from './useCurrentUser.ts';

/** What the person has chosen on any machine holds on this one too. */
export function useSyncTimePreferences() {
  const { timeLocale, timezoneSelect } = useCurrentUser().query.data?.person?.behaviour ?? {};
  useEffect(() => {
    if (timeLocale) config_default.set('timezone.timeLocale', timeLocale);
  }, [timeLocale]);
  useEffect(() => {
    if (timezoneSelect) config_default.set('timezone.preference', timezoneSelect);
  }, [timezoneSelect]);
}
