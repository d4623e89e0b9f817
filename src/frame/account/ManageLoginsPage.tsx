/*
 * Lists the stored logins and switches between them with the token that each one holds. A click on
 * a row signs in directly when there is a token, and opens the form when there is none or when the
 * server no longer accepts it. The sign-in in use is added to the store if its token isn't in the
 * list, so the list also shows logins made elsewhere. Rows and form change the shared store, and
 * `useStoredLogins` brings the result back here.
 */
import { useEffect, useState } from 'react';
import { getHttpUrl } from '../../api/endpoints.ts';
import { useGetPersonInfoQuery } from '../../api/generated/operations/GetPersonInfo.ts';
import { Plus } from '../../ui/icons.ts';
import { PageTitleHeader } from '../../ui/PageTitleHeader.tsx';
import { useAuth } from '../AuthContext.tsx';
import { getUserID } from '../base/loginChecks.ts';
import { showErrorNotification } from '../base/notifications.tsx';
import { addLogin, removeLogin, type StoredLogin, useStoredLogins } from '../storedLogins.ts';
import { AddLoginForm } from './AddLoginForm.tsx';
import { StoredLoginRow } from './StoredLoginRow.tsx';

/** The sign-in in use belongs to the list, however the person got there. */
function usePickUp(logins: StoredLogin[]) {
  // What `useAuth` calls `user` is the token, and the same value marks the active row below.
  const { user: token } = useAuth();
  const id = getUserID();
  const { data } = useGetPersonInfoQuery({ id: id ?? '' }, { enabled: !!id });
  const username = data?.person?.username;
  const isKnown = logins.some((login) => login.token === token);
  // Waits until the query has brought the username. Once the login is stored, `isKnown` turns true
  // and the effect does nothing more; a new token that no entry holds starts it again.
  useEffect(() => {
    if (username && token && !isKnown) addLogin({ serverAddress: getHttpUrl(), username, token });
  }, [username, token, isKnown]);
}

/** One sign-in for each server, and one click from one to the other. */
export function ManageLoginsPage() {
  const { user, signin } = useAuth();
  const logins = useStoredLogins();
  usePickUp(logins);
  // Undefined shows the "Add additional login" button, an empty object an empty form, and a stored
  // login a form filled from it. The form's key holds name and server, so picking another login
  // mounts a fresh form.
  const [form, setForm] = useState<Partial<StoredLogin>>();

  function use(login: StoredLogin) {
    // After a sign-out only the password is missing, and when the stored sign-in has ended.
    if (!login.token) return setForm(login);
    signin(login.token, undefined, login.serverAddress).catch(({ message }: Error) => {
      // The case is told by how the message begins. With other wording, an ended sign-in would
      // show as an error notification and not open the form.
      if (message.startsWith('You must be logged in')) setForm(login);
      else showErrorNotification(message);
    });
  }
  return (
    <div>
      <PageTitleHeader title="Manage Logins" />
      <div className="mt-2 w-[24rem] divide-y divide-line border border-line">
        {logins.map((login) => (
          <StoredLoginRow
            key={`${login.username} ${login.serverAddress}`}
            login={login}
            isActive={login.token !== '' && login.token === user}
            use={() => use(login)}
            remove={() => removeLogin(login)}
          />
        ))}
        {form ? (
          <AddLoginForm
            key={`${form.username} ${form.serverAddress}`}
            initial={form}
            add={(login) => {
              addLogin(login);
              // The password must not wait there for the next click.
              setForm(undefined);
            }}
          />
        ) : (
          <button
            type="button"
            onClick={() => setForm({})}
            className="flex h-10 w-full items-center gap-2 px-3 text-left text-muted outline-offset-[-2px] hover:bg-hover hover:text-strong"
          >
            <Plus size={16} aria-hidden />
            Add additional login
          </button>
        )}
      </div>
    </div>
  );
}
