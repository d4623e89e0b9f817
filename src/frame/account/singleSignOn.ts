import { config_default } from '../base/settings.ts';

/** When this person has pressed a sign-on button in this window. */
const startedKey = 'singleSignOnStarted';
/** Milliseconds that a sign-on may take. */
const PATIENCE = 10 * 60_000;

/** Who comes back without a token has given the sign-on up: a later link with one counts for nothing. */
export function endAbandonedSignOn() {
  const end = () => new URLSearchParams(location.search).has('token') || sessionStorage.removeItem(startedKey);
  end();
  // The browser's own way back shows the page as it was left, and loads nothing.
  addEventListener('pageshow', end);
  return () => removeEventListener('pageshow', end);
}

/** "azure-ad" reads "Azure Ad". */
export const ssoProviderLabel = (name: string) =>
  name.replace('-', ' ').replace(/(^|[\s"'([{])(\S)/g, (_, before, first) => before + first.toUpperCase());

function ssoAddress(provider: string) {
  const server = `${config_default.get('api.address') ?? ''}`.replace(/\/+$/, '');
  const address = `${server}/auth/sso/${provider}`;
  return /^https?:\/\//.test(address) ? address : `https://${address}`;
}

/** Leaves the page; the server leads back to it with a token in the address. */
export function startSingleSignOn(provider: string) {
  sessionStorage.setItem(startedKey, `${Date.now()}`);
  location.assign(ssoAddress(provider));
}

/**
 * Takes the token that a sign-on has brought back out of the page's address. One that the person hasn't asked for, as in
 * a link, counts for nothing.
 */
export function takeReturnedToken() {
  const token = new URLSearchParams(location.search).get('token');
  if (token) history.replaceState(history.state, '', location.pathname + location.hash);
  const age = Date.now() - Number(sessionStorage.getItem(startedKey) ?? Number.NaN);
  const isExpected = Math.abs(age) < PATIENCE;
  sessionStorage.removeItem(startedKey);
  return (isExpected && token) || undefined;
}
