import { authPaths } from '../frame/base/paths.ts';
import { matchPatterns } from '../frame/base/route-patterns.ts';

/** May this path be seen without a sign-in? */
export const routeIsAllowed = (path: string): boolean =>
  path === authPaths.getLoginPath() ||
  path === authPaths.getForgotPasswordPath() ||
  matchPatterns(path.split('?')[0])?.at(-1)?.route.screen === '/resetpassword/:token';
