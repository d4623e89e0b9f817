import { useEffect, useState } from 'react';
import { simpleServerAdress } from '../api/endpoints.ts';
import { config_default } from './base/settings.ts';

/** A server and a person there. After a sign-out the token is empty, and the password is asked for again. */
export type StoredLogin = { serverAddress: string; username: string; token: string };

const key = 'activeLogins';
const isLogin = (login: StoredLogin | null) => !!login?.serverAddress && typeof login.username === 'string';
const read = (): StoredLogin[] => [config_default.get(key) || []].flat().filter(isLogin);
const write = (logins: StoredLogin[]) => config_default.set(key, logins);

const isSameLogin = (a: StoredLogin, b: StoredLogin) =>
  a.username === b.username && simpleServerAdress(a.serverAddress) === simpleServerAdress(b.serverAddress);

export const removeLogin = (login: StoredLogin) => write(read().filter((one) => !isSameLogin(one, login)));

/** Takes the place of an older login of the same person on the same server. */
export const addLogin = (login: StoredLogin) => write([...read().filter((one) => !isSameLogin(one, login)), login]);

/** The next person at this machine must not go on as the last one, on any server. */
export function forgetStoredTokens() {
  const logins = read();
  if (logins.some(({ token }) => token)) write(logins.map((login) => ({ ...login, token: '' })));
}

/** By server. */
export function useStoredLogins() {
  const [logins, setLogins] = useState(read);
  useEffect(() => config_default.onDidChange(key, () => setLogins(read())), []);
  return logins.toSorted((a, b) =>
    simpleServerAdress(a.serverAddress).localeCompare(simpleServerAdress(b.serverAddress)),
  );
}
