/** The origin of the server that the setting `api.address` names: "team.example.com", "http://localhost:8347/graphql". */
export function configuredServer(address: unknown): string | undefined {
  if (typeof address !== 'string' || !address) return undefined;
  try {
    const url = new URL(/^https?:\/\//i.test(address) ? address : `https://${address}`);
    // Without TLS it is a server of this program's own, which has a port of its own.
    if (url.protocol === 'http:' && !/:\d+(\/|$)/.test(address)) url.port = '8347';
    return url.origin;
  } catch {
    return undefined;
  }
}

/** The sign-in for a file of the server, which a link or an image can't send by itself. */
export function downloadHeaders(
  { origin, pathname }: URL,
  headers: Record<string, string>,
  { server, token }: { server?: string; token: unknown },
): Record<string, string> {
  const isDownload = origin === server && pathname.startsWith('/upload/file/download/');
  const hasOwn = Object.keys(headers).some((name) => name.toLowerCase() === 'authorization');
  return isDownload && token && !hasOwn ? { Authorization: String(token) } : {};
}
