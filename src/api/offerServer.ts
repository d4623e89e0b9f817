import { showQuestionNotification } from '../frame/base/notifications.tsx';
import { whenPersonChanges } from './cacheOwner.ts';
import { changeAPIAddress } from './changeAPIAddress.ts';

/** Every request to the old server names the new one; a person who has said no is not asked at each of them. */
const asked = new Set<string>();
whenPersonChanges(() => asked.clear());

/**
 * The server says that another one has taken its place. The client, and the sign-in that goes along, move there only
 * when the person agrees: the name came from outside.
 */
export function offerServer(url: string) {
  if (asked.has(url)) return;
  asked.add(url);
  showQuestionNotification(
    `This server is offline. Go on with ${url.replace(/\/graphql$/i, '')}?`,
    'Change server',
    () => changeAPIAddress(url),
  );
}
