import type { EnumPersonRole } from '../api/generated/enumerations/EnumPersonRole.ts';
import { allRolesButDriver, jobListTemplateRoles, type MenuEntry, menuSections } from './menu.ts';

type MenuRouteRule = { path: string; restrictToRoles?: readonly EnumPersonRole[]; baseURL: string };
type MenuTitleEntry = { path: string; name: string; section?: string };

export const rolesThatWrite = allRolesButDriver.filter((role) => role !== 'READ_ONLY');

function flatten(entry: MenuEntry, own: MenuRouteRule): MenuRouteRule[] {
  const rules = (entry.children ?? []).flatMap((child) =>
    flatten(child, {
      path: child.baseURL ?? child.link ?? own.baseURL,
      restrictToRoles: child.restrictToRoles ?? own.restrictToRoles,
      baseURL: child.baseURL ?? own.baseURL,
    }),
  );
  return rules.length > 1 ? rules : [own];
}

let rules: MenuRouteRule[] | undefined;

const tyres = '/system/server-data/data-overview/tyres';

/** Who may open the paths that the menu names. The first rule that fits a route owns it, so the order counts. */
export function menuRouteRules() {
  rules ??= [
    ...menuSections()
      .flatMap((section) => section.children)
      .flatMap((entry) =>
        flatten(entry, {
          path: entry.href || (entry.baseURL ?? ''),
          restrictToRoles: entry.restrictToRoles,
          baseURL: entry.baseURL ?? '',
        }),
      ),
    { path: '/parts/:id', restrictToRoles: allRolesButDriver, baseURL: '/parts' },
    { path: '/assemblies/:id', restrictToRoles: allRolesButDriver, baseURL: '/assemblies' },
    { path: '/admin/track-layout', restrictToRoles: ['ADMIN', 'MANAGEMENT'], baseURL: '/admin' },
    { path: '/jobs/job-list-templates', restrictToRoles: jobListTemplateRoles, baseURL: '/admin' },
    // Whoever may use the tyre manager also makes and edits tyres; the list of all tyres on the server is for fewer.
    { path: `${tyres}/`, restrictToRoles: ['ADMIN', 'CHIEF_ENGINEER'], baseURL: '/system' },
    ...[
      `${tyres}/:id`,
      `${tyres}/create`,
      `${tyres}/create-multi`,
      '/system/server-data/data-overview/tyresets/:id',
    ].map((path) => ({
      path,
      restrictToRoles: allRolesButDriver,
      baseURL: '/tyres',
    })),
    // They stand in no menu, but they repair and delete records, and write laps.
    { path: '/data-checks', restrictToRoles: rolesThatWrite, baseURL: '' },
    { path: '/timing-import', restrictToRoles: rolesThatWrite, baseURL: '' },
  ];
  return rules;
}

const descendants = (entry: MenuEntry): MenuEntry[] =>
  (entry.children ?? []).flatMap((child) => [child, ...descendants(child)]);

let titles: MenuTitleEntry[] | undefined;

/** The words that the window title takes for a path. */
export function menuTitleEntries() {
  titles ??= [
    ...menuSections(true)
      .flatMap((section) => section.children)
      .flatMap((entry): MenuTitleEntry[] => [
        { path: entry.baseURL ?? '', name: entry.name },
        { path: entry.href ?? '', name: entry.name },
        ...descendants(entry).map(({ link = '', name }) => ({ path: link, name: name.trim(), section: entry.name })),
      ])
      .filter(({ path }) => path.startsWith('/')),
    { path: '/profile', name: 'Profile' },
  ];
  return titles;
}
