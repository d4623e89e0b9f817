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
  const entered = /http:\/\//i.test(address) ? address : address.replace(/https:\/\//i, '');
  const token = signIn['security.jwt'];
  // First, since whoever hears of the new address reads what was chosen there.
  exchangeChoices(config_default.get('api.address') ?? '', entered, token ? personOf(`${token}`) : getUserID());
  config_default.set('api.address', entered);
  // After the address, so that nobody who listens sends the new token to the old server.
  for (const [key, value] of Object.entries(signIn)) config_default.set(key, value);
  if (clear) {
    // What is on screen is asked for anew.
    queryClient.removeQueries({ type: 'inactive' });
    void queryClient.resetQueries();
  }
  reinitializeSubscriptionClient();
}
