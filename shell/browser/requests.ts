import type { Service, WindowOptions } from '../platform.ts';
import { readPageFile } from './files.ts';
import type { Message, Protocol } from './protocol.ts';

const isAddress = (page: string) => /^https?:/.test(page);

/**
 * The origin of a page that is served from a folder. Its storage hangs on it, so it can never change; no network ever
 * hears of it. A page that is being worked on has its own.
 */
export const originOf = (page: string) => (isAddress(page) ? new URL(page).origin : 'http://velmora.localhost');

interface Options {
  protocol: Protocol;
  window: WindowOptions;
  /** Only the bridge of this run knows it. */
  bridgeKey: string;
  mainFrame: string;
  /** Another page, such as that of a sign-on, may fill the window. */
  isOwnPage(): boolean;
}

const asList = (headers: Record<string, string>) => Object.entries(headers).map(([name, value]) => ({ name, value }));

/**
 * The headers with which the page sends run sheets and setups to programs nearby, as its preflight names them. No other
 * request has them.
 */
const sentHeaders = 'charset,content-type';

/** Answers the page's requests for its files and for the shell, and helps those for the server along. */
export function answerRequests({ protocol, window, bridgeKey, mainFrame, isOwnPage }: Options) {
  const origin = originOf(window.page);
  const answer = (requestId: string, responseCode: number, body: Buffer | string, headers: Record<string, string>) =>
    protocol.send('Fetch.fulfillRequest', {
      requestId,
      responseCode,
      responseHeaders: asList(headers),
      body: Buffer.from(body).toString('base64'),
    });

  function answerBridge({ requestId, request, frameId }: Message, service: Service) {
    const headers = { 'content-type': 'text/plain; charset=utf-8', 'cache-control': 'no-store' };
    if (request.headers['x-shell-key'] !== bridgeKey || frameId !== mainFrame)
      return answer(requestId, 403, 'This page has no access to the machine.', headers);
    try {
      const result = window.serve(service, JSON.parse(request.postData));
      return answer(requestId, 200, JSON.stringify(result) ?? '', headers);
    } catch (error) {
      return answer(requestId, 400, (error as Error).message, headers);
    }
  }

  async function answerOwn(paused: Message, { pathname }: URL) {
    const [, service] = /^\/\.shell\/(\w+)$/.exec(pathname) ?? [];
    if (service) return answerBridge(paused, service as Service);
    const file = await readPageFile(window.page, pathname);
    if (!file) return answer(paused.requestId, 404, 'There is no such file.', { 'content-type': 'text/plain' });
    return answer(paused.requestId, 200, file.content, { 'content-type': file.type, 'cache-control': 'no-store' });
  }

  /** What the browser asks or looks for before it lets the page read an answer of another origin. */
  const permission = {
    'access-control-allow-origin': origin,
    'access-control-allow-credentials': 'true',
  };

  function passRequest({ requestId, request }: Message, address: URL) {
    const asked = (name: string) => request.headers[`Access-Control-Request-${name}`];
    if (request.method === 'OPTIONS' && asked('Method')) {
      return answer(requestId, 204, '', {
        ...permission,
        'access-control-allow-methods': asked('Method'),
        'access-control-allow-headers': asked('Headers') ?? '',
      });
    }
    const added = window.headersFor(address, request.headers);
    const headers = Object.keys(added).length ? asList({ ...request.headers, ...added }) : undefined;
    return protocol.send('Fetch.continueRequest', { requestId, headers });
  }

  function permit({ requestId, responseStatusCode, responseHeaders }: Message, permission: Record<string, string>) {
    const kept = (responseHeaders as { name: string }[]).filter(({ name }) => !/^access-control-/i.test(name));
    return protocol.send('Fetch.continueResponse', {
      requestId,
      responseCode: responseStatusCode,
      responseHeaders: [...kept, ...asList(permission)],
    });
  }

  function passResponse(paused: Message) {
    const names = (paused.responseHeaders as { name: string }[]).map(({ name }) => name);
    const readable = [...new Set(names)].filter((name) => !/^access-control-/i.test(name)).join(', ');
    return permit(paused, { ...permission, 'access-control-expose-headers': readable });
  }

  /** The programs that get run sheets and setups know nothing of pages from elsewhere. */
  function passToReceiver(paused: Message) {
    const { requestId, request, responseStatusCode } = paused;
    const allowed = { 'access-control-allow-origin': origin };
    const asked = ['Method', 'Headers'].map((name) => request.headers[`Access-Control-Request-${name}`]);
    if (request.method === 'OPTIONS' && asked.join() === `POST,${sentHeaders}`)
      return answer(requestId, 204, '', { ...allowed, 'access-control-allow-headers': sentHeaders });
    if (responseStatusCode && request.method === 'POST' && 'charset' in request.headers) return permit(paused, allowed);
    return protocol.send('Fetch.continueRequest', { requestId });
  }

  /** A person can sign in on another server than the one in use. */
  const isOfServer = ({ origin, pathname }: URL) => origin === window.server() || pathname === '/graphql';
  const isDownload = ({ pathname }: URL) => pathname.startsWith('/upload/file/download/');

  function pass(paused: Message, address: URL) {
    if (paused.responseStatusCode) return isOfServer(address) ? passResponse(paused) : passToReceiver(paused);
    return isOfServer(address) || isDownload(address) ? passRequest(paused, address) : passToReceiver(paused);
  }

  protocol.on('Fetch.requestPaused', async (paused) => {
    const { requestId, request, responseStatusCode, responseErrorReason } = paused;
    const address = new URL(request.url);
    const isOwn = address.origin === origin;
    // A page that is being worked on has its own server for the rest.
    const isAnswered = isOwn && (!isAddress(window.page) || address.pathname.startsWith('/.shell/'));
    try {
      if (isAnswered && !responseStatusCode) await answerOwn(paused, address);
      else if (isOwn || !isOwnPage() || responseErrorReason)
        await protocol.send('Fetch.continueRequest', { requestId });
      else await pass(paused, address);
    } catch (error) {
      // A page that has gone on to something else no longer waits.
      if (!/Invalid InterceptionId|has ended/.test((error as Error).message)) window.log(request.url, error);
    }
  });

  /** Once more after each change of the server. */
  return async function watchRequests() {
    const server = window.server();
    const crossOrigin = ['*://*/graphql', ...(server ? [`${new URL(server).origin}/*`] : [])];
    const patterns = [
      { urlPattern: isAddress(window.page) ? `${origin}/.shell/*` : `${origin}/*` },
      { urlPattern: '*/upload/file/download/*' },
      ...crossOrigin.flatMap((urlPattern) => [{ urlPattern }, { urlPattern, requestStage: 'Response' }]),
      // Preflights go by the type of what they ask for.
      { resourceType: 'Fetch' },
      { resourceType: 'Fetch', requestStage: 'Response' },
    ];
    await protocol.send('Fetch.enable', { patterns });
  };
}
