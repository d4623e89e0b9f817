import { shellBridge } from '../frame/base/settings.ts';

/** A browser doesn't tell a program that is off from one that allows no pages from elsewhere. */
const neededPermission = shellBridge
  ? ''
  : ` For a browser it must answer OPTIONS, and allow ${location.origin} with the headers content-type and charset.`;

/**
 * Gives something to a program on a machine nearby, which knows nothing of our server and gets no sign-in. The window
 * answers for such programs what a browser asks before; it knows these requests by their headers.
 */
export const postToReceiver = (address: string, body: object, redirect: RequestRedirect) =>
  fetch(address, {
    method: 'POST',
    headers: { 'content-type': 'application/json', charset: 'utf-8' },
    body: JSON.stringify(body),
    redirect,
    credentials: 'omit',
  }).catch(() => {
    throw new Error(`${address} doesn't answer.${neededPermission}`);
  });
