/*
 * Checks who may open which path, which menu area a route belongs to and what the window is
 * called. Nothing is mocked: the tables run against the real route patterns and the real menu, so
 * a change to either can change a result here. The first table goes through checkRouteAccess, the
 * next two tests read the rules it decides by, and the last one covers the titles.
 */
import { expect, test } from 'vitest';
import { version } from './base/version.ts';
import { pageTitle } from './pageTitle.ts';
import { checkRouteAccess, routeAccessRules } from './routeAccess.ts';

// '/logout' stays because it is in alwaysAllowedPaths, which is asked before any rule. '/WEATHER/'
// finds the rule of '/weather' since case and outer slashes are dropped. Without a role no
// fallback is looked up, so '/protocol/run-compare' ends at home instead of at the run sheets.
test.each([
  // path, role, where the person ends up: "stays", "home", "unknown" or a path
  ['/protocol/run-compare', 'DRIVER', '/protocol/runsheets'],
  ['/tyres/warehouse', 'DRIVER', 'home'],
  ['/protocol/tyre-heating', 'DRIVER', 'stays'],
  ['/protocol/runsheet-linking', 'DRIVER', 'stays'],
  ['/setup-compare', 'DRIVER', 'stays'],
  ['/data-checks', 'DRIVER', 'home'],
  ['/data-checks/7', 'READ_ONLY', 'home'],
  ['/timing-import', 'READ_ONLY', 'home'],
  ['/timing-import', 'MECHANIC', 'stays'],
  ['/admin/contestants', 'SETUP_REVIEWER', '/admin/chassis'],
  ['/jobs/job-list-templates', 'SETUP_REVIEWER', '/admin/chassis'],
  ['/jobs/job-list-templates', 'WORKSHOP_MANAGEMENT', 'stays'],
  ['/admin/chassis', 'MECHANIC', 'home'],
  ['/admin/server-settings', 'MECHANIC', 'stays'],
  ['/templates/runsheet-styles', 'TYRE_ENGINEER', 'home'],
  ['/templates/calculations', 'TYRE_ENGINEER', 'stays'],
  ['/analysis/kpi-overview', 'READ_ONLY', '/analysis/car-overview'],
  ['/system/server-data/sso', 'MECHANIC', 'home'],
  ['/system/server-data/data-overview/tyres', 'TYRE_ENGINEER', 'home'],
  ['/system/server-data/data-overview/tyres', 'CHIEF_ENGINEER', 'stays'],
  ['/system/server-data/data-overview/tyres/7', 'TYRE_ENGINEER', 'stays'],
  ['/system/server-data/data-overview/tyres/create-multi', 'MECHANIC', 'stays'],
  ['/system/server-data/data-overview/tyresets/7', 'TYRE_ENGINEER', 'stays'],
  ['/system/server-data/data-overview/tyres/create', 'DRIVER', 'home'],
  ['/system/agents/timing-service/7', 'MECHANIC', 'stays'],
  ['/system/agents/car-data-service/7/kpi', 'MECHANIC', 'home'],
  ['/specifications/chassis-specs/7/brakes', 'DRIVER', 'home'],
  ['/timetracker/projects/7', 'DRIVER', 'home'],
  ['/protocol/run-compare', undefined, 'home'],
  ['/admin/tags', 'ADMIN', 'stays'],
  ['/no/such/path', 'ADMIN', 'unknown'],
  ['/home/more', 'DRIVER', 'unknown'],
  ['/chats', undefined, 'stays'],
  ['/logout', 'DRIVER', 'stays'],
  ['/WEATHER/', 'DRIVER', 'home'],
  ['/WEATHER/', 'READ_ONLY', 'stays'],
])('%s as %s: %s', (pathname, role, result) => {
  const { status, redirectURL } = checkRouteAccess({ pathname }, role);
  // A redirect is compared by its target, so a fallback to the wrong screen fails too.
  const outcomes = { ALLOWED: 'stays', DENIED: 'home', NOT_FOUND: 'unknown', FALLBACK_REDIRECT: redirectURL };
  expect(outcomes[status]).toBe(result);
});

// '/assemblies' and '/assemblies/' are two rules, the frame and its index route, and may belong to
// different areas. Roles pass down to child routes but baseURL doesn't, so a restricted route can
// have an empty one.
test.each([
  ['/', 'DRIVER', '/protocol'],
  ['/assemblies', 'ADMIN', '/assemblies-parts'],
  ['/assemblies/', 'ADMIN', '/assemblies'],
  ['/parts/:id', 'ADMIN', '/parts'],
  ['/setupsheets', 'ADMIN', '/protocol'],
  ['/jobs/job-list-templates', 'ADMIN', '/admin'],
  ['/chat/:threadId', 'ADMIN', ''],
])('%s belongs to %s and %s', (path, role, baseURL) => {
  // The path must be spelled as in the rule, slash at the end included; without a rule both
  // expectations fail.
  const rule = routeAccessRules().find((one) => one.path === path);
  expect(rule?.restrictToRoles).toContain(role);
  expect(rule?.baseURL).toBe(baseURL);
});

test('what no menu entry stands for is open to everybody', () => {
  const open = routeAccessRules().filter(({ restrictToRoles }) => restrictToRoles.length === 0);
  // Only the first segment counts: '/auth/login' gives 'auth'. A new open area fails here until it
  // is listed.
  const areas = [...new Set(open.map(({ path }) => path.split('/')[1]))].sort();
  expect(areas).toEqual(
    ['auth', 'chats', 'circle-of-doom', 'common', 'home', 'manage-logins', 'part-instances', 'profile']
      .concat(['resetpassword', 'settings', 'setup-compare', 'wurstkuchen'])
      .sort(),
  );
});

// Ids leave no trace in the title: '/admin/chassis/5' is called like the list.
test.each([
  ['/protocol/runsheets/42', 'Run Sheet - Protocol'],
  ['/tyres/tyresheet/tyre-pool', 'Tyre Pool - Tyres'],
  ['/system/agents/timing-service/7', 'Timing Service - System'],
  ['/admin/chassis/5', 'Chassis - Admin'],
  ['/issue-manager/importIssue', 'Import Issue - Issue Manager'],
  ['/templates/session-debrief', 'Session Debrief - Templates'],
  ['/auth/login', 'Login'],
  ['/', 'Home'],
  ['/home', 'Home'],
  ['/profile', 'Profile'],
])('the window on %s is called %s', (path, name) => expect(pageTitle(path)).toBe(`${name} | VELMORA ${version}`));
