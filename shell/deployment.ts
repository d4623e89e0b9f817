import { deployment as page } from '../src/frame/deployment.ts';

/** Names and addresses that belong to a deployment, not to the program. */
export const deployment = {
  website: 'https://velmora.tarnholm.com',
  supportMailbox: 'velmora-support@tarnholm.com',
  issueForm: page.issueFormAddress,
  /** The server of a program that was never told another. */
  server: 'https://velmora.tarnholm.net',
  /** What the system calls the program where it asks what a link of ours should be opened with. */
  linkHandlerName: 'Velmora',
  linkKind: 'VELMORA link',
};
