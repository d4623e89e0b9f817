/*
 * Shows the login form and brings together two ways in: a password sent through `useSignIn`, and a
 * token that a single sign-on has left in the page's address. Both end on the index page, in place
 * of the login page in the history. The address field changes the API address as soon as it is
 * left, before any login is sent. The sign-on buttons come from the server's list of providers and
 * are missing until that has arrived.
 */
import { useEffect, useState } from 'react';
import { Link, useNavigate } from 'react-router';
import { changeAPIAddress } from '../../api/changeAPIAddress.ts';
import { simpleServerAdress } from '../../api/endpoints.ts';
import { ServerRefusal } from '../../api/fetcher.ts';
import { useGetAvailableSsoProvidersQuery } from '../../api/generated/operations/GetAvailableSsoProviders.ts';
import { Button } from '../../ui/Button.tsx';
import { WarningMessage } from '../../ui/WarningMessage.tsx';
import { useAuth } from '../AuthContext.tsx';
import { showPrimaryNotification } from '../base/notifications.tsx';
import { authPaths, homePaths } from '../base/paths.ts';
import { config_default, isTest } from '../base/settings.ts';
import { endedSession } from '../storedLogins.ts';
import { useSignIn } from '../useSignIn.ts';
import { VelmoraLogo } from '../VelmoraLogo.tsx';
import { AccountCard } from './AccountCard.tsx';
import { LoginFields } from './LoginFields.tsx';
import { LoginLogo } from './LoginLogo.tsx';
import { ServerAddressField } from './ServerAddressField.tsx';
import { ssoProviderLabel, startSingleSignOn, takeReturnedToken } from './singleSignOn.ts';

/** Signs in with the token that a single sign-on has brought back. */
function useReturnedToken() {
  const { signin } = useAuth();
  const navigate = useNavigate();
  const [failure, setFailure] = useState<string>();
  // `takeReturnedToken` removes the token from the address and clears the mark of the started
  // sign-on, so a second run of this effect finds nothing and doesn't sign in twice.
  useEffect(() => {
    const token = takeReturnedToken();
    if (token)
      signin(token, () => navigate(homePaths.getIndexPath(), { replace: true })).catch((error: Error) =>
        setFailure(error.message),
      );
  }, [signin, navigate]);
  return failure;
}

/** The server may still be starting. */
const untilAnswered = (_: number, failure: Error) => !isTest && !(failure instanceof ServerRefusal);

/** A small window would hide the reason below its edge. */
const intoView = (element: HTMLElement | null) => element?.scrollIntoView({ block: 'nearest' });

export function LoginPage() {
  const navigate = useNavigate();
  const { isLoggedIn } = useAuth();
  const signIn = useSignIn();
  // Asks again every three seconds while no answer comes. A `ServerRefusal` is an answer and ends
  // the retries, and tests don't retry at all.
  const providers = useGetAvailableSsoProvidersQuery(undefined, { retry: untilAnswered, retryDelay: 3000 });
  // The hook must stay on the left of `??`: the right side is skipped when the left has a value,
  // and a hook has to run on every render.
  const failure = useReturnedToken() ?? signIn.error?.message;
  // Read once, so the notice about the ended session stays as it was when the page opened.
  const [ended] = useState(endedSession);
  const [username] = useState<string>(() => config_default.get('security.username') ?? '');

  // Called by `ServerAddressField` on blur, and just for an address that differs from the last one
  // left, so tabbing through the field changes nothing.
  function leaveAddress(address: string) {
    // Signed in, the address in use has the token that goes with it.
    if (!isLoggedIn) changeAPIAddress(address);
  }
  return (
    <AccountCard
      onSubmit={(event) => {
        event.preventDefault();
        const form = new FormData(event.currentTarget);
        // The names must match the `name` attributes in `ServerAddressField` and `LoginFields`. A
        // missing field would give the text "null", not an error.
        const [address, name, password] = ['address', 'username', 'password'].map((field) => String(form.get(field)));
        signIn.mutate({
          address: address.trim(),
          username: name,
          password,
          // Runs after the sign-in; the greeting uses the name as it was typed into the form.
          onSignedIn() {
            showPrimaryNotification(`Welcome ${name}!`);
            navigate(homePaths.getIndexPath(), { replace: true });
          },
        });
      }}
    >
      <VelmoraLogo classNames="h-[3rem] self-center" />
      <h1 className="mt-4 text-lg font-semibold text-strong">Please Log In</h1>
      {ended && (
        <WarningMessage level="neutral" isFullWidth condensed>
          {simpleServerAdress(ended.server)} has ended your session. Please log in again.
        </WarningMessage>
      )}
      <ServerAddressField advises acceptsRelay initial={config_default.get('api.address')} onLeave={leaveAddress} />
      <LoginFields username={username} />
      <Link to={authPaths.getForgotPasswordPath()} className="self-center text-accent hover:underline">
        Forgot your password?
      </Link>
      <Button type="submit" primary isLoading={signIn.isPending} className="h-8">
        Login
      </Button>
      {failure && (
        <div ref={intoView}>
          <WarningMessage isFullWidth condensed>
            {failure}
          </WarningMessage>
        </div>
      )}
      {providers.data?.ssoProviders?.map(
        (provider) =>
          provider?.name && (
            <Button key={provider.name} className="h-8" onClick={() => startSingleSignOn(provider.name ?? '')}>
              Login with {ssoProviderLabel(provider.name)}
            </Button>
          ),
      )}
      <LoginLogo classNames="mt-4 h-[2rem] self-center" />
    </AccountCard>
  );
}
