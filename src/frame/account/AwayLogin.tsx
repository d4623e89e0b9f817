/*
 * Covers the window with a login card, drawn into the document's body while the page behind it
 * stays mounted. Who was signed in and what can't be kept are read once, at mount, and the card
 * works from those two values. Submitting signs in with the form's fields; the second button puts
 * the open forms aside and leads to the logout route instead.
 */
import { useEffect, useState } from 'react';
import { createPortal } from 'react-dom';
import { useNavigate } from 'react-router';
import { useGetPersonInfoForProfilePageQuery } from '../../api/generated/operations/GetPersonInfoForProfilePage.ts';
import { Button } from '../../ui/Button.tsx';
import { countKeepable, keepOpenForms } from '../../ui/form/waitingForms.ts';
import { countUnsavedForms } from '../../ui/unsaved.ts';
import { WarningMessage } from '../../ui/WarningMessage.tsx';
import { giveUpPage } from '../away.ts';
import { getUserID } from '../base/loginChecks.ts';
import { authPaths, homePaths } from '../base/paths.ts';
import { config_default } from '../base/settings.ts';
import { useSignIn } from '../useSignIn.ts';
import { AccountCard } from './AccountCard.tsx';
import { LoginFields } from './LoginFields.tsx';

/** Stands in place of a page that holds what somebody has typed whose sign-in has ended. */
export function AwayLogin() {
  const navigate = useNavigate();
  const signIn = useSignIn();
  // Fixed at mount, because after a sign-in `getUserID` may name somebody else, and `onSignedIn`
  // compares the two.
  const [person] = useState(getUserID);
  // Nobody may ask the server any more, but the sidebar has.
  const { data } = useGetPersonInfoForProfilePageQuery({ id: person ?? '' }, { enabled: false });
  // With three unsaved forms of which two can be kept, the warning says "Part of it"; with none to
  // keep, "It"; with all three to keep, there is no warning.
  const [lost] = useState(() => {
    const kept = countKeepable();
    if (countUnsavedForms() <= kept) return undefined;
    return kept ? 'Part of it' : 'It';
  });
  const username = data?.person?.username ?? '';

  useEffect(() => {
    const { title } = document;
    document.title = 'VELMORA';
    // The page behind it goes on, and must not hear what is typed here.
    const keep = (event: KeyboardEvent) => event.stopPropagation();
    // On the body while bubbling: the card's fields have had the key by then, and listeners on the
    // document or window that wait for bubbling don't get it.
    document.body.addEventListener('keydown', keep);
    return () => {
      document.title = title;
      document.body.removeEventListener('keydown', keep);
    };
  }, []);

  return createPortal(
    <div data-away-login data-dialog-layer className="fixed inset-0 z-300 overflow-y-auto bg-page p-2 text-text">
      <AccountCard
        aria-label="Log in again"
        onSubmit={(event) => {
          event.preventDefault();
          const form = new FormData(event.currentTarget);
          const [name, password] = ['username', 'password'].map((field) => String(form.get(field)));
          signIn.mutate({
            address: config_default.get('api.address'),
            username: name,
            password,
            onSignedIn() {
              // The same person stays on the page with what was typed. Anybody else is led to the
              // index, and `replace` takes this page's entry out of the history.
              if (getUserID() !== person) navigate(homePaths.getIndexPath(), { replace: true });
            },
          });
        }}
      >
        <h1 className="text-lg font-semibold text-strong">You are logged out</h1>
        <p>
          {username || 'Somebody'} has typed something here that is not saved yet. It waits unseen until{' '}
          {username || 'the same person'} logs in again.
        </p>
        {lost && (
          <WarningMessage level="yellow" isFullWidth condensed isFixed>
            {lost} is lost unless {username || 'the same person'} logs in right here.
          </WarningMessage>
        )}
        <LoginFields username={username} />
        <Button type="submit" primary isLoading={signIn.isPending} className="h-8">
          Login
        </Button>
        <Button
          className="h-8"
          onClick={() => {
            // Has to come first, since `giveUpPage` forgets the unsaved changes and lifts the away
            // state before the route changes.
            keepOpenForms();
            giveUpPage();
            navigate(authPaths.getLogoutPath(), { replace: true });
          }}
        >
          Other ways to log in
        </Button>
        {signIn.error && (
          <WarningMessage isFullWidth condensed>
            {signIn.error.message}
          </WarningMessage>
        )}
      </AccountCard>
    </div>,
    document.body,
  );
}
