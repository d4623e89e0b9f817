import { Suspense, useEffect } from 'react';
import { Outlet, useLocation, useNavigate } from 'react-router';
import { routeIsAllowed } from '../api/routeIsAllowed.ts';
import { useAuth } from './AuthContext.tsx';
import { getRole } from './base/loginChecks.ts';
import { showErrorNotification } from './base/notifications.tsx';
import { authPaths, homePaths } from './base/paths.ts';
import { LoadingText } from './LoadingText.tsx';
import { usePageTitle } from './pageTitle.ts';
import { checkRouteAccess } from './routeAccess.ts';

const roleText =
  'Your role restricts you from accessing this feature. If you think that this is in error please contact your administrator';

/** Where a person who may not see a path goes instead, and what the toast says. */
function refusal(pathname: string, isLoggedIn: boolean): { to: string; message?: string } | undefined {
  if (!isLoggedIn) return routeIsAllowed(pathname) ? undefined : { to: authPaths.getLoginPath() };
  const { status, redirectURL } = checkRouteAccess({ pathname }, getRole());
  if (status === 'ALLOWED') return undefined;
  if (status === 'NOT_FOUND') return { to: homePaths.getIndexPath(), message: "This route doesn't exist" };
  return { to: redirectURL ?? homePaths.getIndexPath(), message: roleText };
}

/** Draws the screen of the current path, and nothing of one that the person may not see. */
export function RouteGuard() {
  const { isLoggedIn } = useAuth();
  const { pathname } = useLocation();
  const navigate = useNavigate();
  const { to, message } = refusal(pathname, isLoggedIn) ?? {};

  usePageTitle();
  useEffect(() => {
    if (!to) return;
    // What was refused is no page to come back to.
    navigate(to, { replace: true });
    if (message) showErrorNotification(message);
  }, [to, message, navigate]);

  if (to) return null;
  return (
    <Suspense fallback={<LoadingText classNames="p-6 text-xl" />}>
      <Outlet />
    </Suspense>
  );
}
