import type { WindowOptions } from '../platform.ts';
import type { Protocol } from './protocol.ts';
import { originOf } from './requests.ts';

interface Options {
  protocol: Protocol;
  /** The one page that stays. */
  targetId: string;
  window: WindowOptions;
  openHere(path: string): Promise<unknown>;
}

/**
 * The program has one window: what the page opens in another goes to the system's browser, except files of the server,
 * which need the sign-in of this one.
 */
export async function watchOtherWindows({ protocol, targetId, window, openHere }: Options) {
  /** Windows that nobody knows the address of yet, and addresses that the page has asked a window for. */
  const blank: string[] = [];
  const asked: string[] = [];

  function place(target: string, url: string) {
    const address = new URL(url);
    if (address.origin === window.server()) return;
    protocol.send('Target.closeTarget', { targetId: target }).catch(() => {});
    if (address.origin === originOf(window.page)) openHere(address.hash.slice(1)).catch(() => {});
    else window.openOutside(url);
  }
  function match() {
    while (blank.length && asked.length) place(blank.shift() as string, asked.shift() as string);
  }

  protocol.on('Target.targetCreated', ({ targetInfo }) => {
    if (targetInfo.type !== 'page' || targetInfo.targetId === targetId || /^\w+:\/\//.test(targetInfo.url)) return;
    blank.push(targetInfo.targetId);
    match();
  });
  protocol.on('Page.windowOpen', ({ url }) => {
    if (!URL.canParse(url)) return;
    asked.push(url);
    match();
  });
  // A link that is opened with the middle button asks for nothing.
  protocol.on('Target.targetInfoChanged', ({ targetInfo }) => {
    const index = blank.indexOf(targetInfo.targetId);
    if (index < 0 || !/^https?:/.test(targetInfo.url)) return;
    blank.splice(index, 1);
    place(targetInfo.targetId, targetInfo.url);
  });
  protocol.on('Target.targetDestroyed', (gone) => {
    // The browser could go on without a window.
    if (gone.targetId === targetId) protocol.send('Browser.close').catch(() => {});
  });
  await protocol.send('Target.setDiscoverTargets', { discover: true });
}
