import type { Message, Protocol } from './protocol.ts';

/**
 * The server's cookies come from another site than the page, so the browser refuses them; here they are stored all the
 * same. Needs "Network.enable".
 */
export function keepCookies(protocol: Protocol, server: () => string | undefined) {
  const addresses = new Map<string, string>();
  protocol.on('Network.requestWillBeSent', ({ requestId, request }) => {
    if (request.url.startsWith(`${server()}/`)) addresses.set(requestId, request.url);
  });
  for (const end of ['Network.loadingFinished', 'Network.loadingFailed'])
    protocol.on(end, ({ requestId }) => addresses.delete(requestId));

  protocol.on('Network.responseReceivedExtraInfo', ({ requestId, blockedCookies }) => {
    const url = addresses.get(requestId)?.replace(/^http:/, 'https:');
    const cookies = blockedCookies.flatMap(({ cookie }: Message) => {
      if (!url || !cookie) return [];
      const { name, value, path, httpOnly, expires } = cookie;
      const lasting = expires > 0 ? { expires } : {};
      return [{ name, value, path, httpOnly, ...lasting, url, secure: true, sameSite: 'None' }];
    });
    if (cookies.length) protocol.send('Storage.setCookies', { cookies }).catch(() => {});
  });
}
