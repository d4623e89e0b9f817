/*
 * Builds the part of the menu for the signed-in person: the profile, the logout and a few actions
 * on this machine. The username heads it as soon as the query has brought it, and 'Account' stands
 * there until then.
 */
import { useMemo } from 'react';
import { useGetPersonInfoForProfilePageQuery } from '../api/generated/operations/GetPersonInfoForProfilePage.ts';
import { UserRound } from '../ui/icons.ts';
import { clearVelmoraDb } from './base/dashboardDatabase.ts';
import { getUserID } from './base/loginChecks.ts';
import { authPaths } from './base/paths.ts';
import { useThemeContext } from './base/theme.tsx';
import { leaveSafely } from './leaveSafely.ts';
import type { MenuSection } from './menu.ts';
import { exportDbToJson } from './ownData.ts';

export function useAccountMenuSection(): MenuSection {
  const { toggleTheme } = useThemeContext();
  const id = getUserID();
  // The empty ID only satisfies the type, as the query is disabled without a real one.
  const { data } = useGetPersonInfoForProfilePageQuery({ id: id ?? '' }, { enabled: !!id });
  const name = data?.person?.username || 'Account';

  // The menu stays the same object until the name or toggleTheme changes, so a render alone
  // doesn't hand on a new one.
  return useMemo(() => {
    // What the machine has kept of the server's answers counts as old after every start.
    function reload() {
      // Clearing comes before the reload, which ends this page's code. Both go to leaveSafely as
      // one function and are not run directly by the click.
      clearVelmoraDb();
      location.reload();
    }
    return {
      name: 'Profile/ System',
      children: [
        {
          name,
          icon: UserRound,
          href: '/profile',
          baseURL: '/profile',
          isactive: true,
          openChildrenWithHoverOnly: true,
          children: [
            { name: 'Profile', link: '/profile', isactive: true },
            { name: 'Logout', link: authPaths.getLogoutPath(), isactive: true },
            { name: 'Clear Cache / Reload', action: () => leaveSafely(reload), isactive: true },
            { name: 'Switch Light/Dark', action: () => toggleTheme(), isactive: true },
            { name: 'Export Debug File', action: () => void exportDbToJson(), isactive: true },
          ],
        },
      ],
    };
  }, [name, toggleTheme]);
}
