import type { WindowOptions } from '../platform.ts';
import type { Message, Protocol } from './protocol.ts';
import { origin } from './requests.ts';

interface Options {
  protocol: Protocol;
  /** The one page that stays. */
  targetId: string;
  window: WindowOptions;
  openHere(path: string): void;
}

/**
 * The program has one window: what the page opens in another goes to the system's browser, except files of the server,
 * which need the sign-in of this one.
 */
export async function watchOtherWindows({ protocol, targetId, window, openHere }: Options) {
  const known = new Set([targetId]);
  function place({ targetInfo }: Message) {
    const { type, url } = targetInfo;
    if (type !== 'page' || known.has(targetInfo.targetId) || !/^(https?|mailto):/.test(url)) return;
    known.add(targetInfo.targetId);
    const address = new URL(url);
    if (address.origin === window.server()) return;
    protocol.send('Target.closeTarget', { targetId: targetInfo.targetId }).catch(() => {});
    if (address.origin === origin) openHere(address.hash.slice(1));
    else window.openOutside(url);
  }
  protocol.on('Target.targetCreated', place);
  protocol.on('Target.targetInfoChanged', place);
  protocol.on('Target.targetDestroyed', (gone) => {
    // The browser could go on without a window.
    if (gone.targetId === targetId) protocol.send('Browser.close').catch(() => {});
  });
  await protocol.send('Target.setDiscoverTargets', { discover: true });
}
