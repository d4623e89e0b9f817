import { config_default } from '../frame/base/settings.ts';
import { queryClient } from './queryClient.ts';
import { reinitializeSubscriptionClient } from './subscriptions.ts';

/** Talks to another server from now on. What the last one said is forgotten unless `clear` is false. */
export function changeAPIAddress(url: string, clear = true) {
  const address = url.replace(/\/graphql$/i, '');
  config_default.set('api.address', /http:\/\//i.test(address) ? address : address.replace(/https:\/\//i, ''));
  if (clear) {
    // What is on screen is asked for anew.
    queryClient.removeQueries({ type: 'inactive' });
    void queryClient.resetQueries();
  }
  reinitializeSubscriptionClient();
}
