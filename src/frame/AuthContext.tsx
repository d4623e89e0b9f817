import { createContext, type ReactNode, use, useCallback, useEffect, useMemo, useState } from 'react';
import { useNavigate } from 'react-router';
import { isTakenOver } from '../api/endpoints.ts';
import { signIn } from '../api/fetcher.ts';
import { useGetPersonRightsForAuthQuery } from '../api/generated/operations/GetPersonRightsForAuth.ts';
import { queryClient } from '../api/queryClient.ts';
import { reinitializeSubscriptionClient } from '../api/subscriptions.ts';
import { whileInSight } from '../api/whileInSight.ts';
import { keepOpenForms } from '../ui/form/waitingForms.ts';
import { losesUnsavedChanges } from '../ui/unsaved.ts';
import { endAbandonedSignOn } from './account/singleSignOn.ts';
import { giveUpPage, hidePage, isPageHidden, showPage, tellOfWaitingForms } from './away.ts';
import { getUserID } from './base/loginChecks.ts';
import { authPaths, homePaths } from './base/paths.ts';
import { config_default, sharedSignIn } from './base/settings.ts';
import { noRights, type PersonRights } from './PersonRights.ts';
import { adoptToken } from './signIn.ts';
import { endSession, forgetStoredTokens } from './storedLogins.ts';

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
  const { data, isLoading } = useGetPersonRightsForAuthQuery(
    { personID: personID ?? '' },
    { enabled: !!personID, ...whileInSight },
  );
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

const reload = () => location.reload();
function reloadAtHome() {
  location.hash = homePaths.getIndexPath();
  reload();
}

export function ProvideAuth({ children }: { children: ReactNode }) {
  const navigate = useNavigate();
  const [user, setUser] = useState<string | null>(() => config_default.get('security.jwt') || null);
  const { person, isLoading } = usePersonRights();

  const signin = useCallback(async (token: string, callback?: () => void, address?: string) => {
    const before = getUserID();
    if (isPageHidden()) keepOpenForms();
    await adoptToken(token, address);
    signIn.hasEnded = false;
    if (getUserID() === before) showPage();
    else if (isPageHidden()) giveUpPage();
    // Together, so that the login page doesn't stand beside the sidebar for a moment.
    setUser(token);
    callback?.();
    tellOfWaitingForms();
  }, []);

  const leave = useCallback(() => {
    void queryClient.cancelQueries();
    queryClient.clear();
    reinitializeSubscriptionClient();
    setUser(null);
    navigate(authPaths.getLoginPath(), { replace: true });
  }, [navigate]);

  const signout = useCallback(() => {
    const { hasEnded } = signIn;
    signIn.hasEnded = false;
    if (!config_default.get('security.jwt')) return leave();
    // The sign-in is another person's.
    if (isTakenOver()) return reloadAtHome();
    if (hasEnded) endSession();
    else forgetStoredTokens();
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

  // All windows of this browser share one sign-in, and another one has changed it.
  useEffect(() => {
    function follow() {
      const token = sharedSignIn.get('security.jwt') || null;
      if (!user) return token ? reloadAtHome() : undefined;
      const hasChanges = losesUnsavedChanges();
      // A field that saves itself does so when it is left.
      if (!hasChanges && (!token || isTakenOver())) (document.activeElement as HTMLElement | null)?.blur();
      if (!token && !hasChanges) return sharedSignIn.takeOver();
      if (!isTakenOver()) {
        // The same person, who may have been away.
        sharedSignIn.takeOver();
        signIn.hasEnded = false;
        setUser(token);
        showPage();
      } else if (hasChanges) hidePage();
      else return reload();
      reinitializeSubscriptionClient();
    }
    const listen = ({ key }: StorageEvent) => key === 'security.jwt' && follow();
    window.addEventListener('storage', listen);
    // Nobody tells a page of the browser's history what has happened since it was left.
    const lookAgain = ({ persisted }: PageTransitionEvent) => persisted && follow();
    window.addEventListener('pageshow', lookAgain);
    return () => {
      window.removeEventListener('storage', listen);
      window.removeEventListener('pageshow', lookAgain);
    };
  }, [user]);

  const state = useMemo(
    () => ({ user, isLoggedIn: !!user, signin, signout, restrictions: { person }, isLoading }),
    [user, signin, signout, person, isLoading],
  );
  return <AuthContext value={state}>{children}</AuthContext>;
}
