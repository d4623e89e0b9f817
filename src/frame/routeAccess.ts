import type { EnumPersonRole } from '../api/generated/enumerations/EnumPersonRole.ts';
import { type RoutePattern, routePatterns } from './base/route-patterns.ts';
import { menuSections } from './menu.ts';
import { menuRouteRules } from './menuRules.ts';

export const RouteAccessStatus = {
  ALLOWED: 'ALLOWED',
  DENIED: 'DENIED',
  NOT_FOUND: 'NOT_FOUND',
  FALLBACK_REDIRECT: 'FALLBACK_REDIRECT',
} as const;
type AccessDecision = { status: keyof typeof RouteAccessStatus; redirectURL?: string };

/** An empty list of roles restricts nobody. */
type RouteAccessRule = {
  path: string;
  segments: string[];
  restrictToRoles: readonly EnumPersonRole[];
  baseURL: string;
};

export const alwaysAllowedPaths = ['/', '/profile', '/logout', '/home', '/auth/login', '/manage-logins'];

const segmentsOf = (path: string) => path.toLowerCase().split('/').filter(Boolean);

/** Lists ask for the link of each row, so this is done without the router, which reads every pattern anew. */
function ruleOf(pathname: string) {
  const given = segmentsOf(pathname);
  return routeAccessRules().find(
    ({ segments }) =>
      segments.length === given.length && segments.every((one, place) => one.startsWith(':') || one === given[place]),
  );
}

const withoutSlashes = (path: string) => path.replaceAll('/', '');

/** "/admin/tracks/:id" holds "/admin/tracks", but "/admin/track-layouts" doesn't hold "/admin/track". */
const holds = (path: string, part: string) =>
  part.endsWith('/') ? path.includes(part) : `${path}/`.includes(`${part}/`);

/** What the menu says about a route holds for the routes below it, until one of them has a menu entry of its own. */
function rulesOf(patterns: RoutePattern[], inherited: readonly EnumPersonRole[]): RouteAccessRule[] {
  return patterns.flatMap(({ path: own, fullPath, children = [] }) => {
    const path = own === '' ? `${fullPath}/` : fullPath;
    const owner = menuRouteRules().find(
      (rule) => withoutSlashes(rule.path) === withoutSlashes(path) || holds(rule.path, path),
    );
    const restrictToRoles = owner?.restrictToRoles ?? inherited;
    const rule = { path, segments: segmentsOf(path), restrictToRoles, baseURL: owner?.baseURL ?? '' };
    return [rule, ...rulesOf(children, restrictToRoles)];
  });
}

let rules: RouteAccessRule[] | undefined;

export function routeAccessRules() {
  rules ??= rulesOf(routePatterns, []);
  return rules;
}

/** The first screen of the same menu area that names the role. */
function fallbackFor(role: string, baseURL: string) {
  const area = menuSections()
    .flatMap((section) => section.children)
    .find((entry) => entry.baseURL === baseURL);
  return area?.children?.find((child) => child.restrictToRoles?.some((one) => one === role))?.link;
}

export function checkRouteAccess({ pathname }: { pathname: string }, role?: string): AccessDecision {
  if (alwaysAllowedPaths.includes(pathname)) return { status: 'ALLOWED' };
  const rule = ruleOf(pathname);
  if (!rule) return { status: 'NOT_FOUND' };
  const { restrictToRoles, baseURL } = rule;
  if (restrictToRoles.length === 0 || role === 'ADMIN') return { status: 'ALLOWED' };
  if (restrictToRoles.some((one) => one === role)) return { status: 'ALLOWED' };
  const redirectURL = role && fallbackFor(role, baseURL);
  return redirectURL ? { status: 'FALLBACK_REDIRECT', redirectURL } : { status: 'DENIED' };
}
