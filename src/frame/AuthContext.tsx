import { createContext, type ReactNode, use, useCallback, useEffect, useMemo, useState } from 'react';
import { useNavigate } from 'react-router';
import { useGetPersonRightsForAuthQuery } from '../api/generated/operations/GetPersonRightsForAuth.ts';
import { queryClient } from '../api/queryClient.ts';
import { reinitializeSubscriptionClient } from '../api/subscriptions.ts';
import { endAbandonedSignOn } from './account/singleSignOn.ts';
import { getUserID } from './base/loginChecks.ts';
import { authPaths, homePaths } from './base/paths.ts';
import { config_default } from './base/settings.ts';
import { noRights, type PersonRights } from './PersonRights.ts';
import { adoptToken } from './signIn.ts';
import { forgetStoredTokens } from './storedLogins.ts';

type AuthState = {
  /** the token while signed in */
  user?: string | null;
  isLoggedIn: boolean;
  /**
   * Signs in with a token, of the server in use unless an address is given. Fails, and changes nothing, when the server
   * does not accept it.
   */
  signin: (token: string, callback?: () => void, address?: string) => Promise<void>;
  signout: () => void;
  restrictions: { person?: PersonRights };
  /** the rights are not known yet */
  isLoading: boolean;
};

const AuthContext = createContext<AuthState>({
  user: null,
  isLoggedIn: false,
  async signin() {},
  signout() {},
  restrictions: {},
  isLoading: false,
});

export const useAuth = () => use(AuthContext);

function usePersonRights() {
  const personID = getUserID();
  const { data, isLoading } = useGetPersonRightsForAuthQuery({ personID: personID ?? '' }, { enabled: !!personID });
  const { isTimeTracker, isTimeTrackerAdmin, hideKPIs } = data?.person ?? noRights;
  const person = useMemo(
    () => ({
      isTimeTracker: isTimeTracker ?? false,
      isTimeTrackerAdmin: isTimeTrackerAdmin ?? false,
      hideKPIs: hideKPIs ?? true,
    }),
    [isTimeTracker, isTimeTrackerAdmin, hideKPIs],
  );
  return { person, isLoading };
}

export function ProvideAuth({ children }: { children: ReactNode }) {
  const navigate = useNavigate();
  const [user, setUser] = useState<string | null>(() => config_default.get('security.jwt') || null);
  const { person, isLoading } = usePersonRights();

  const signin = useCallback(async (token: string, callback?: () => void, address?: string) => {
    await adoptToken(token, address);
    // Together, so that the login page doesn't stand beside the sidebar for a moment.
    setUser(token);
    callback?.();
  }, []);

  const leave = useCallback(() => {
    void queryClient.cancelQueries();
    queryClient.clear();
    reinitializeSubscriptionClient();
    setUser(null);
    navigate(authPaths.getLoginPath(), { replace: true });
  }, [navigate]);

  const signout = useCallback(() => {
    if (!config_default.get('security.jwt')) return leave();
    forgetStoredTokens();
    config_default.set('security.editableContestantIDs', null);
    config_default.set('security.visibleContestantIDs', null);
    config_default.set('security.jwt', '');
  }, [leave]);

  // Whoever empties the token signs the person out.
  useEffect(() => {
    const follow = () => config_default.get('security.jwt') || leave();
    // The sign-out page, when it is the first to be loaded, has done so already.
    if (user) follow();
    return config_default.onDidChange('security.jwt', follow);
  }, [user, leave]);
  useEffect(endAbandonedSignOn, []);

  // Another window of this browser has signed out, or in as somebody else. Both share one sign-in.
  useEffect(() => {
    function follow({ key }: StorageEvent) {
      const token = config_default.get('security.jwt') || null;
      if (key !== 'security.jwt' || token === user) return;
      if (!token) return leave();
      if (!user) location.hash = homePaths.getIndexPath();
      location.reload();
    }
    window.addEventListener('storage', follow);
    return () => window.removeEventListener('storage', follow);
  }, [user, leave]);

  const state = useMemo(
    () => ({ user, isLoggedIn: !!user, signin, signout, restrictions: { person }, isLoading }),
    [user, signin, signout, person, isLoading],
  );
  return <AuthContext value={state}>{children}</AuthContext>;
}
