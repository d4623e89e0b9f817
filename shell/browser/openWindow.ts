/*
 * Starts a browser, attaches to its page and returns the handle by which the rest of the shell
 * drives that window. Scripts, listeners and request handling are set up before the first
 * navigation, so that the first document already has them. Commands from the page come in through
 * a binding and go to `options.onCommand`; messages to the page go out as events that are
 * dispatched by evaluated text. `session` and `shown` are shared by nearly all of it: the
 * connection to the page, and the address it is at.
 */
import { randomBytes } from 'node:crypto';
import { join } from 'node:path';
import { setTimeout } from 'node:timers/promises';
import { valueAt, withValueAt } from '../dotted.ts';
import { logLevels } from '../log.ts';
import type { AppWindow, WindowOptions } from '../platform.ts';
import { keepCookies } from './cookies.ts';
import { watchOtherWindows } from './otherWindows.ts';
import { bridge } from './page/bridge.ts';
import { frame } from './page/frame.ts';
import { menuBar } from './page/menuBar.ts';
import { notice } from './page/notice.ts';
import type { Message, Protocol } from './protocol.ts';
import { answerRequests, originOf } from './requests.ts';
import { startBrowser } from './start.ts';
import { watchClosing } from './watchClosing.ts';
import { watchDownloads } from './watchDownloads.ts';
import { watchPulse } from './watchPulse.ts';
import { prepareZoom } from './zoom.ts';

/** The name of the world in the page that its own scripts can't reach. */
const ownWorld = 'shell';

/** A call of a function as text, to be run in the page. */
const call = (run: unknown, ...values: unknown[]) =>
  `(${run})(${values.map((value) => (typeof value === 'function' ? value : JSON.stringify(value))).join(', ')});`;

/**
 * The browser may have no page yet when it starts to answer, so this asks every 20 ms, without an
 * end.
 */
async function findPage(protocol: Protocol): Promise<string> {
  for (;;) {
    const { targetInfos } = await protocol.send('Target.getTargets');
    const page = targetInfos.find(({ type }: Message) => type === 'page');
    if (page) return page.targetId;
    await setTimeout(20);
  }
}

/** Opens the window as an app window of the browser that is installed, and drives that over its DevTools protocol. */
export async function openWindow(options: WindowOptions): Promise<AppWindow> {
  const { protocol, ended } = await startBrowser(options);
  const targetId = await findPage(protocol);
  const bridgeKey = randomBytes(16).toString('hex');
  const origin = originOf(options.page);
  // Each `attach` replaces it, so it has to be read at the time of a call and not be copied.
  let session = '';
  let shown = '';
  // The slash matters: without it, an origin with port 80 would also match one with port 8080.
  const isOwnPage = () => shown.startsWith(`${origin}/`);
  const send = (method: string, parameters: Message = {}) => protocol.send(method, parameters, session);
  // The browser takes this for something the user did, which opening a window needs, for example.
  const run = (expression: string) => send('Runtime.evaluate', { expression, userGesture: true });

  // These functions travel as text and lose their module's scope, so all they need is passed
  // along, even `valueAt` and `withValueAt`. The bridge runs among the page's own scripts, the
  // frame and the menu bar in the separate world.
  const scripts = [
    { source: call(bridge, { origin, key: bridgeKey, levels: logLevels }, valueAt, withValueAt) },
    {
      worldName: ownWorld,
      source:
        call(frame, {
          origin,
          menus: options.menus,
          isMac: process.platform === 'darwin',
          isDevelopment: options.isDevelopment,
        }) + call(menuBar, options.menus),
    },
  ];

  // `watchPulse` gets this function too, so it must be able to run again. The session has to be
  // there first, because `send` addresses all the other calls to it. The binding exists only in
  // the shell's own world, so the page's scripts can't call it.
  async function attach() {
    ({ sessionId: session } = await protocol.send('Target.attachToTarget', { targetId, flatten: true }));
    const features = [{ name: 'prefers-color-scheme', value: options.theme === 'system' ? '' : options.theme }];
    await Promise.all([
      send('Page.enable'),
      send('Runtime.enable'),
      send('Emulation.setEmulatedMedia', { features }),
      send('Runtime.addBinding', { name: 'velmoraCommand', executionContextName: ownWorld }),
      ...scripts.map((script) => send('Page.addScriptToEvaluateOnNewDocument', script)),
      send('Network.enable', { maxTotalBufferSize: 0, maxResourceBufferSize: 0 }),
    ]);
  }

  const watchRequests = answerRequests({ protocol, window: options, bridgeKey, mainFrame: targetId, isOwnPage });
  protocol.on('Page.frameNavigated', ({ frame }) => {
    // Frames inside the page report here too, but only the main one, whose id is the target's,
    // tells where the window is.
    if (frame.id === targetId) shown = frame.url;
  });
  protocol.on('Runtime.bindingCalled', ({ name, payload }) => {
    if (name !== 'velmoraCommand') return;
    // A page that nobody has touched couldn't hold its window.
    if (payload === 'pageStarted') run('0').catch(() => {});
    else options.onCommand(payload);
  });
  protocol.on('Inspector.targetCrashed', (_, crashed) => {
    if (crashed !== session) return;
    options.log('The page has crashed and is loaded anew.');
    send('Page.reload').catch(() => {});
  });
  keepCookies(protocol, options.server);
  watchClosing({ protocol, mainFrame: targetId, mayClose: () => !isOwnPage() || options.mayClose() });
  const openHere = (path: string) => run(`location.hash = ${JSON.stringify(path)}`);
  const openBeside = (url: string) => run(`void open(${JSON.stringify(url)}, '_blank', 'popup, noopener')`);
  await Promise.all([
    attach(),
    watchRequests(),
    watchOtherWindows({ protocol, targetId, window: options, openHere, openBeside }),
  ]);
  // Asked for, they would hold up the first request to a server in the team's own network.
  for (const name of ['local-network', 'loopback-network', 'local-network-access'])
    protocol.send('Browser.setPermission', { permission: { name }, setting: 'granted', origin }).catch(() => {});

  /** What the window has shown before its first page is nothing to come back to. */
  async function forgetStart() {
    for (let attempt = 0; attempt < 100; attempt++) {
      // Refused while the page is still taking its place.
      await send('Page.resetNavigationHistory').catch(() => {});
      // If the question fails, the empty address stands in for the history; it doesn't match the
      // origin, so the loop goes on.
      const { entries } = await send('Page.getNavigationHistory').catch(() => ({ entries: [{ url: '' }] }));
      if (entries.every(({ url }: Message) => url.startsWith(`${origin}/`))) return;
      await setTimeout(50);
    }
  }
  const addressOf = (path: string) => `${origin}/#${path}`;
  // Set before the browser reports the navigation, so that `isOwnPage` already holds in the
  // meantime.
  shown = addressOf(options.path ?? '');
  await send('Page.navigate', { url: options.path ? shown : `${origin}/` });
  const setZoom = prepareZoom({ ...options, protocol, origin, folder: join(options.profile, 'Zoom of the window') });
  // Not waited for: with 100 attempts and 50 ms between them it can take over 5 s.
  void forgetStart();
  const stopPulse = watchPulse({ protocol, targetId, session: () => session, attach, log: options.log });
  const end = async () => {
    await protocol.send('Browser.close').catch(() => {});
  };
  const gone = ended.then((reason) => {
    stopPulse();
    if (reason !== '0') options.log(`The browser has ended by itself (${reason}).`);
  });

  let beforeFullScreen = 'normal';
  async function changeState(change: (state: string) => string) {
    const { windowId, bounds } = await protocol.send('Browser.getWindowForTarget', { targetId });
    const windowState = change(bounds.windowState);
    // Nothing to change, and going through the normal state would make the window flicker or lose
    // its size for nothing.
    if (windowState === bounds.windowState) return;
    // The browser takes no way from one state to another but through the normal one.
    for (const state of new Set(['normal', windowState]))
      await protocol.send('Browser.setWindowBounds', { windowId, bounds: { windowState: state } });
  }
  const tell = async (...message: unknown[]) => {
    if (!isOwnPage()) return;
    // The inner call makes the message JSON, the outer one turns that into a literal for the
    // script. So `tell('close')` arrives as the text `["close"]`, which the page has to parse.
    const detail = JSON.stringify(JSON.stringify(message));
    await run(`dispatchEvent(new CustomEvent('velmora-shell', { detail: ${detail} }))`);
  };

  const notify = async (text: string) => void (await run(call(notice, text)));
  await watchDownloads(protocol, (text) => notify(text).catch(() => {}));

  return {
    async open(path) {
      // Another site's page knows nothing of these links, so it is replaced without being asked.
      if (!isOwnPage()) return void (await send('Page.navigate', { url: addressOf(path) }));
      // A page with a half-typed form asks first, and then goes there by itself.
      const link = `new CustomEvent('velmora-link', { detail: ${JSON.stringify(path)}, cancelable: true })`;
      const { result } = await run(`dispatchEvent(${link})`);
      // `dispatchEvent` gives false when a listener has cancelled the event: the page then handles
      // the link itself.
      if (result?.value === false) return;
      // By itself, what stands after the "#" loads nothing.
      await run(`history.replaceState(null, '', ${JSON.stringify(`/#${path}`)})`);
      await send('Page.reload');
    },
    reload: async () => void (await send('Page.reload')),
    setZoom: (factor) => setZoom(factor, session),
    async bringToFront() {
      // Only a minimized window changes; a maximized or full-screen one keeps its state.
      await changeState((state) => (state === 'minimized' ? 'normal' : state));
      await protocol.send('Target.activateTarget', { targetId });
    },
    toggleFullScreen: () =>
      changeState((state) => {
        if (state === 'fullscreen') return beforeFullScreen;
        // Kept for the way back: a maximized window becomes maximized again, not normal.
        beforeFullScreen = state;
        return 'fullscreen';
      }),
    async toggleDeveloperTools() {
      // The empty filter entry lets targets of every type through. Looking for the tools each
      // time, instead of remembering them, also works after the user has closed them by hand.
      const { targetInfos } = await protocol.send('Target.getTargets', { filter: [{}] });
      const tools = targetInfos.find(({ url }: Message) => url.startsWith('devtools://'));
      if (tools) await protocol.send('Target.closeTarget', { targetId: tools.targetId });
      else await protocol.send('Target.openDevTools', { targetId });
    },
    changeServer: watchRequests,
    tellSetting: (key, value) => tell('setting', key, value),
    tellCloseRequest: () => tell('close'),
    notify,
    // Closes just the page, which may still object through its beforeunload handlers, whereas
    // `end` closes the whole browser.
    close: async () => void (await send('Page.close')),
    end,
    gone,
  };
}
