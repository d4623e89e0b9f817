import { getUserID, personOf } from '../frame/base/loginChecks.ts';
import { config_default, sharedSignIn } from '../frame/base/settings.ts';

interface Upload {
  targetType: string;
  targetId?: string;
}

/** All addresses of the server, made from the one setting. Read it anew for each request. */
export function getUrl(address: string = config_default.get('api.address') ?? '') {
  const isSecure = !/http:\/\//i.test(address);
  const port = /:(\d+)(?=\/|$)/.exec(address)?.[1] ?? (isSecure ? '443' : '8347');
  const domain = address
    .replace(/(\/graphql)?\/*$/i, '')
    .replace(/https?:\/\//i, '')
    .replace(/:\d+\/?/, '');
  const [http, ws] = isSecure ? ['https', 'wss'] : ['http', 'ws'];
  const at = (path: string, scheme = http) => `${scheme}://${domain}:${port}${path}`;
  return {
    domain,
    http: at('/graphql'),
    ws: at('/graphql', ws),
    ai: at('/api/vlm'),
    fileUpload: ({ targetType, targetId = '' }: Upload) => at(`/upload/file/${targetType}/${targetId}`),
    fileUploadSetTarget: (id: string) => at(`/upload/file/set-target-id/${id}`),
    fileDownload: (id: string) => at(`/upload/file/download/${id}`),
    report: ({ eventId, mode }: { eventId: string; mode: string }) =>
      new URL(at(`/reports/premade/${eventId}/${mode === 'preview' ? '' : mode}`)).href,
  };
}

/**
 * Has somebody else signed in in another window, or this person out? Then this one sends nothing more, and keeps nothing
 * more of what came from the server. A new token of the same person changes nothing.
 */
export function isTakenOver(): boolean {
  const [own, shared] = [config_default.get('security.jwt'), sharedSignIn.get('security.jwt')];
  if (!own || own === shared) return false;
  const isSameServer = getUrl(sharedSignIn.get('api.address') || undefined).http === getHttpUrl();
  return !getUserID() || personOf(shared) !== getUserID() || !isSameServer;
}

/**
 * The server in use and the sign-in that belongs to it. Whoever sends a request takes both from one call, or a token
 * would reach the server that was in use a moment ago.
 */
export function getAccess() {
  if (isTakenOver()) throw new Error('Your sign-in has ended in another window. Reload this one to go on.');
  const isSignedIn = !!config_default.get('security.jwt');
  return { server: getUrl(), token: (isSignedIn && sharedSignIn.get('security.jwt')) || undefined };
}

export const getHttpUrl = () => getUrl().http;
export const getAiUrl = () => getUrl().ai;

/** Domains and hosts of the deployment that the short label of a server leaves out or renames. */
const SUFFIXES = ['.tarnholm.com', '.tarnholm.net'];
const RELAYS = { 'relay-dev.kelvo.com': 'kelvo-dev', 'relay.kelvo.com': 'kelvo-prod' };

/** A server's short label: "team" for a customer's server, "localhost:8347" for another. */
export function simpleServerAdress(address: string): string {
  const left = ['https://', 'http://', ...SUFFIXES, ':443', '/graphql'];
  const label = left.reduce((text, part) => text.replace(part, ''), address.toLowerCase());
  return Object.entries(RELAYS).reduce((text, [host, name]) => text.replace(host, name), label);
}
export const useGetCurrentServer = simpleServerAdress;
