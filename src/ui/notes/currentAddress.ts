import { getUrl } from '../../api/endpoints.ts';

/**
 * Where a file that a note names is to be had now. Notes hold whole addresses, and the same server has other names at
 * the track than at home.
 */
export function currentAddress(address: string): string {
  const [, id] = /^https?:\/\/[^/]+\/upload\/file\/download\/([^/?#]+)$/.exec(address) ?? [];
  return id ? getUrl().fileDownload(id) : address;
}
