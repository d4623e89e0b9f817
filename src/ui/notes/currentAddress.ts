import { getUrl } from '../../api/endpoints.ts';

/**
 * Where a file of the server is to be had now. Notes hold whole addresses, and the same server has other names at the
 * track than at home. Behind a proxy it gives addresses that only the proxy can reach.
 */
export function currentAddress(address: string): string {
  const [, id] = /^https?:\/\/[^/]+\/upload\/file\/download\/([^/?#]+)$/.exec(address) ?? [];
  return id ? getUrl().fileDownload(id) : address;
}
