import { showQuestionNotification } from '../frame/base/notifications.tsx';
import { changeAPIAddress } from './changeAPIAddress.ts';

/**
 * The server says that another one has taken its place. The client, and the sign-in that goes along, move there only
 * when the person agrees: the name came from outside.
 */
export const offerServer = (url: string) =>
  showQuestionNotification(
    `This server is offline. Go on with ${url.replace(/\/graphql$/i, '')}?`,
    'Change server',
    () => changeAPIAddress(url),
  );
