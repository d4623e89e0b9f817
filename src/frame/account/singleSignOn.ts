import { config_default } from '../base/settings.ts';

/** Set in this window by the person's own press of a sign-on button. */
const startedKey = 'singleSignOnStarted';

/** "azure-ad" reads "Azure Ad". */
export const ssoProviderLabel = (name: string) =>
  name.replace('-', ' ').replace(/(^|[\s"'([{])(\S)/g, (_, before, first) => before + first.toUpperCase());

function ssoAddress(provider: string) {
  const address = `${config_default.get('api.address') ?? ''}/auth/sso/${provider}`;
  return /^https?:\/\//.test(address) ? address : `https://${address}`;
}

/** Leaves the page; the server leads back to it with a token in the address. */
export function startSingleSignOn(provider: string) {
  sessionStorage.setItem(startedKey, 'true');
  location.assign(ssoAddress(provider));
}

/**
 * Takes the token that a sign-on has brought back out of the page's address. One that the person hasn't asked for, as in
 * a link, counts for nothing.
 */
export function takeReturnedToken() {
  const token = new URLSearchParams(location.search).get('token');
  if (token) history.replaceState(history.state, '', location.pathname + location.hash);
  const isExpected = sessionStorage.getItem(startedKey) !== null;
  sessionStorage.removeItem(startedKey);
  return (isExpected && token) || undefined;
}
