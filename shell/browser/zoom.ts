import { mkdirSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { setTimeout } from 'node:timers/promises';
import type { Protocol } from './protocol.ts';

const manifest = {
  manifest_version: 3,
  name: 'Zoom of the VELMORA window',
  version: '1',
  permissions: ['tabs'],
  background: { service_worker: 'zoom.js' },
};
const script = `
let timer;
chrome.tabs.onZoomChange.addListener(({ tabId }) => {
  clearTimeout(timer);
  timer = setTimeout(async () => self.zoomChanged?.(String(await chrome.tabs.getZoom(tabId))), 500);
});
self.setZoom = async (factor) => {
  for (const { id } of await chrome.tabs.query({})) await chrome.tabs.setZoom(id, factor);
};
console.log('ready');`;

/** Only an extension can set the browser's own zoom, and only that leaves mouse, menus and dragging right. */
async function loadExtension(protocol: Protocol, folder: string) {
  mkdirSync(folder, { recursive: true });
  writeFileSync(join(folder, 'manifest.json'), JSON.stringify(manifest));
  writeFileSync(join(folder, 'zoom.js'), script);
  const { id } = await protocol.send('Extensions.loadUnpacked', { path: folder });
  for (let attempt = 0; attempt < 200; attempt++) {
    const { targetInfos } = await protocol.send('Target.getTargets', { filter: [{ type: 'service_worker' }] });
    const worker = targetInfos.find(({ url }: { url: string }) => url.startsWith(`chrome-extension://${id}/`));
    if (worker) return attachTo(protocol, worker.targetId);
    await setTimeout(20);
  }
  throw new Error('The extension that zooms has not started.');
}

async function attachTo(protocol: Protocol, targetId: string): Promise<string> {
  const { sessionId } = await protocol.send('Target.attachToTarget', { targetId, flatten: true });
  // A worker that is asked for anything before its script has run may crash.
  const isReady = new Promise<boolean>((resolve) => {
    const stop = protocol.on('Runtime.consoleAPICalled', (_, session) => {
      if (session !== sessionId) return;
      stop();
      resolve(true);
    });
  });
  await protocol.send('Runtime.enable', {}, sessionId);
  if (!(await Promise.race([isReady, setTimeout(5000, false, { ref: false })]))) throw new Error('It is silent.');
  await protocol.send('Runtime.addBinding', { name: 'zoomChanged' }, sessionId);
  return sessionId;
}

/** The smallest that the browser's own zoom can do. */
const smallest = 0.25;

interface Options {
  protocol: Protocol;
  /** Of the program's own page. */
  origin: string;
  /** For the extension's files. */
  folder: string;
  /** The person has used the small box that the browser shows after a change. */
  onZoom(factor: number): void;
  log(text: string, error: unknown): void;
}

export function prepareZoom({ protocol, origin, folder, onZoom, log }: Options) {
  let worker: string | undefined;
  let current = 1;
  protocol.on('Inspector.targetCrashed', (_, session) => {
    if (session === worker) worker = undefined;
  });
  /** A file of the server in a window beside has a zoom of its own, which the extension tells of as well. */
  const ownZoom = `chrome.tabs.query({}).then((tabs) => {
    const own = tabs.find(({ url }) => url?.startsWith(${JSON.stringify(`${origin}/`)}));
    return own && chrome.tabs.getZoom(own.id);
  })`;
  async function followPerson() {
    const question = { expression: ownZoom, awaitPromise: true, returnByValue: true };
    const { result } = await protocol.send('Runtime.evaluate', question, worker);
    const factor = result.value;
    // The browser keeps it as a logarithm, so its own answer is off by a hair.
    if (typeof factor !== 'number' || Math.abs(factor - current) < 0.001) return;
    current = factor;
    onZoom(factor);
  }
  protocol.on('Runtime.bindingCalled', ({ name }) => {
    if (name === 'zoomChanged') inTurn(followPerson).catch(() => {});
  });

  /** Whether the browser could do it. It may stop the extension at any time, and then needs it anew. */
  async function layOut(factor: number) {
    for (let attempt = 1; attempt <= 3; attempt++) {
      try {
        worker ??= await loadExtension(protocol, folder);
        const expression = `setZoom(${factor})`;
        await protocol.send('Runtime.evaluate', { expression, awaitPromise: true }, worker);
        return true;
      } catch (error) {
        log('The extension that zooms has failed:', error);
        worker = undefined;
      }
    }
    return false;
  }

  async function apply(factor: number, page: string) {
    const isTooSmall = factor < smallest;
    current = isTooSmall ? 1 : factor;
    const isDrawn = !(await layOut(current)) || isTooSmall;
    const metrics = { width: 0, height: 0, deviceScaleFactor: factor, scale: factor, mobile: false };
    if (isDrawn) await protocol.send('Emulation.setDeviceMetricsOverride', metrics, page);
    else await protocol.send('Emulation.clearDeviceMetricsOverride', {}, page);
  }

  let last: Promise<unknown> = Promise.resolve();
  /** One after the other, since a person presses faster than the browser zooms. */
  function inTurn(work: () => Promise<void>) {
    const next = last.then(work);
    last = next.catch(() => {});
    return next;
  }
  return (factor: number, page: string): Promise<void> => inTurn(() => apply(factor, page));
}
