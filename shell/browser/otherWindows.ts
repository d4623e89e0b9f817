import type { WindowOptions } from '../platform.ts';
import type { Protocol } from './protocol.ts';
import { originOf } from './requests.ts';

interface Options {
  protocol: Protocol;
  /** The one page that stays. */
  targetId: string;
  window: WindowOptions;
  openHere(path: string): Promise<unknown>;
  /** In a window without address bar and tabs. */
  openBeside(url: string): Promise<unknown>;
}

const hasAddress = (url: string) => URL.canParse(url) && !url.startsWith('about:');

/**
 * The program has one window. Here ends every other one, whoever has opened it: the page, a key or menu of the browser,
 * or a link that was dropped.
 */
export async function watchOtherWindows({ protocol, targetId, window, openHere, openBeside }: Options) {
  /** Windows that nobody knows the address of yet, and addresses that the page has asked a window for. */
  const blank: string[] = [];
  const asked: string[] = [];
  /** Files whose plain window is on its way, by the address that it begins with. */
  const beside = new Map<string, string>();
  let count = 0;
  /** The plain windows, by their session. */
  const plain = new Map<string | undefined, string>();

  const close = (target: string) => protocol.send('Target.closeTarget', { targetId: target }).catch(() => {});

  /**
   * A file may hold a link to a page that looks like this program, and no address bar tells the difference. It may lead
   * there at once, so its window begins empty and is watched before the file comes.
   */
  function openFile(url: string) {
    const start = `about:blank?${++count}`;
    beside.set(start, url);
    openBeside(start).catch(() => beside.delete(start));
  }
  async function showFile(target: string, url: string) {
    const { sessionId } = await protocol.send('Target.attachToTarget', { targetId: target, flatten: true });
    plain.set(sessionId, target);
    await protocol.send('Page.enable', {}, sessionId);
    const { isDownload } = await protocol.send('Page.navigate', { url }, sessionId);
    if (isDownload) close(target);
  }
  // The server itself may send on to where it keeps its files: that asks for no other page.
  protocol.on('Page.frameRequestedNavigation', ({ frameId, url }, session) => {
    const target = plain.get(session);
    if (!target || frameId !== target || !/^https?:/.test(url) || new URL(url).origin === window.server()) return;
    close(target);
    window.openOutside(url);
  });

  function place(target: string, url: string) {
    const { protocol: scheme, origin, hash } = new URL(url);
    if (scheme === 'devtools:') return;
    const file = beside.get(url);
    beside.delete(url);
    if (file) return void showFile(target, file).catch(() => {});
    close(target);
    // Files need the sign-in of this program, or exist in it only.
    if (origin === window.server() || scheme === 'blob:') openFile(url);
    else if (origin === originOf(window.page)) openHere(hash.slice(1)).catch(() => {});
    // What remains are the browser's own pages, such as its settings.
    else if (/^(https?|mailto):$/.test(scheme)) window.openOutside(url);
  }
  function match() {
    while (blank.length && asked.length) place(blank.shift() as string, asked.shift() as string);
  }

  protocol.on('Target.targetCreated', ({ targetInfo }) => {
    if (targetInfo.type !== 'page' || targetInfo.targetId === targetId) return;
    if (hasAddress(targetInfo.url)) return place(targetInfo.targetId, targetInfo.url);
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
    if (index < 0 || !hasAddress(targetInfo.url)) return;
    blank.splice(index, 1);
    place(targetInfo.targetId, targetInfo.url);
  });
  protocol.on('Target.detachedFromTarget', ({ sessionId }) => void plain.delete(sessionId));
  protocol.on('Target.targetDestroyed', (gone) => {
    // The browser could go on without a window.
    if (gone.targetId === targetId) protocol.send('Browser.close').catch(() => {});
  });
  await protocol.send('Target.setDiscoverTargets', { discover: true });
}
