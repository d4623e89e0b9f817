import { getRole } from './base/loginChecks.ts';
import { checkRouteAccess } from './routeAccess.ts';

/** Whether the signed-in person may follow a link to this path. One that throws them out is no link: leave it away. */
export const mayOpen = (path: string) =>
  checkRouteAccess({ pathname: path.split(/[?#]/, 1)[0] }, getRole()).status === 'ALLOWED';
