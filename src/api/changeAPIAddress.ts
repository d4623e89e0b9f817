import { exchangeChoices } from '../frame/base/exchangeChoices.ts';
import { getUserID, personOf } from '../frame/base/loginChecks.ts';
import { config_default } from '../frame/base/settings.ts';
import { queryClient } from './queryClient.ts';
import { reinitializeSubscriptionClient } from './subscriptions.ts';

/**
 * Talks to another server from now on. What the last one said is forgotten unless `clear` is false. `signIn` is what is
 * set together with the address, when a person signs in there.
 */
export function changeAPIAddress(url: string, clear = true, signIn: Record<string, unknown> = {}) {
  const address = url.replace(/(\/graphql)?\/*$/i, '');
  const left = config_default.get('api.address') ?? '';
  config_default.set('api.address', /http:\/\//i.test(address) ? address : address.replace(/https:\/\//i, ''));
  const token = signIn['security.jwt'];
  exchangeChoices(left, config_default.get('api.address'), token ? personOf(`${token}`) : getUserID());
  // After the address, so that nobody who listens sends the new token to the old server.
  for (const [key, value] of Object.entries(signIn)) config_default.set(key, value);
  if (clear) {
    // What is on screen is asked for anew.
    queryClient.removeQueries({ type: 'inactive' });
    void queryClient.resetQueries();
  }
  reinitializeSubscriptionClient();
}
