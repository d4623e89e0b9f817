import { useEffect, useState } from 'react';
import { getHttpUrl, getUrl, simpleServerAdress } from '../api/endpoints.ts';
import { getUserID, personOf } from './base/loginChecks.ts';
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

const isAt = (server: string, address: string) => getUrl(address).http === server;

/** The next person at this machine must not go on as the last one, on any server. `server` names a single one. */
export function forgetStoredTokens(server?: string) {
  const logins = read();
  const isMeant = ({ token, serverAddress }: StoredLogin) => !!token && (!server || isAt(server, serverAddress));
  if (logins.some(isMeant)) write(logins.map((login) => (isMeant(login) ? { ...login, token: '' } : login)));
}

const endedKey = 'security.ended';

/** Which server has ended whose sign-in, until somebody signs in again. */
export const endedSession = (): { server: string; person?: string } | undefined =>
  config_default.get(endedKey) || undefined;

/** The server has ended the sign-in in use. The person's logins on other servers go on. */
export function endSession() {
  forgetStoredTokens(getHttpUrl());
  config_default.set(endedKey, { server: getHttpUrl(), person: getUserID() });
}

/** After a session has ended, the logins that were left are for the same person only. */
export function beginSession(token: string, address: string) {
  const ended = endedSession();
  if (!ended) return;
  const { http } = getUrl(address);
  const isSame = (person?: string) => !!person && person === personOf(token);
  const isKnown =
    (ended.server === http && isSame(ended.person)) ||
    read().some((login) => isAt(http, login.serverAddress) && isSame(personOf(login.token)));
  if (!isKnown) forgetStoredTokens();
  config_default.set(endedKey, null);
}

/** By server. */
export function useStoredLogins() {
  const [logins, setLogins] = useState(read);
  useEffect(() => config_default.onDidChange(key, () => setLogins(read())), []);
  return logins.toSorted((a, b) =>
    simpleServerAdress(a.serverAddress).localeCompare(simpleServerAdress(b.serverAddress)),
  );
}
