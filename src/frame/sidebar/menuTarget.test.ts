/*
 * Checks, for the roles of the menu, that menuTarget sends nobody to a screen that the route check
 * refuses.
 */
import { expect, test } from 'vitest';
import { hasRequiredRoles } from '../base/loginChecks.ts';
import { config_default } from '../base/settings.ts';
import { allRoles, type MenuEntry, menuSections } from '../menu.ts';
import { checkRouteAccess } from '../routeAccess.ts';
import { menuTarget } from './menuTarget.ts';

/**
 * Repeats for the test which entries a person sees: active ones that the role allows.
 */
const shown = (entries: MenuEntry[] = []) =>
  entries.filter(({ isactive, restrictToRoles }) => isactive && hasRequiredRoles(restrictToRoles));

function targets(role: string) {
  // Puts the role into the middle one of three parts split by dots, where a JWT has its payload.
  // It has to be set before the entries are filtered by role.
  config_default.set('security.jwt', `a.${btoa(JSON.stringify({ role }))}.c`);
  const top = shown(menuSections(true).flatMap(({ children }) => children));
  return [...top, ...top.flatMap(({ children }) => shown(children))].map(
    (entry) => [entry.name, menuTarget(entry, shown(entry.children))] as const,
  );
}

test.each(allRoles)('no entry of the menu that %s sees leads to a refusal', (role) => {
  // Keeps the refused pairs instead of a count, so a failure names the entry and its address.
  const refused = targets(role).filter(([, pathname]) => checkRouteAccess({ pathname }, role).status !== 'ALLOWED');
  expect(refused).toEqual([]);
});

test('an entry opens its own screen, or else the first that the person may open', () => {
  const place = (role: string, name: string) => targets(role).find((entry) => entry[0] === name)?.[1];
  expect(place('MANAGEMENT', 'Admin')).toBe('/admin/persons');
  expect(place('CAR_ENGINEER', 'Admin')).toBe('/admin/chassis');
  expect(place('MECHANIC', 'System')).toBe('/system/agents/timing-service');
});
