import { useMemo } from 'react';
import { useAuth } from './AuthContext.tsx';
import { hasRequiredRoles } from './base/loginChecks.ts';
import type { MenuEntry } from './menu.ts';

const none: MenuEntry[] = [];

/** The entries that the signed-in person's role and rights allow; none while the rights are not known. */
export function useVisibleMenuEntries(entries = none) {
  const { user, restrictions, isLoading } = useAuth();
  return useMemo(
    () =>
      isLoading
        ? none
        : entries.filter(
            ({ restrictToRoles, restrictByFunction }) =>
              hasRequiredRoles(restrictToRoles) && (restrictByFunction?.(restrictions) ?? true),
          ),
    [entries, restrictions, isLoading, user],
  );
}
