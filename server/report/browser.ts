import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { mkdtempSync, readdirSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { Readable, Writable } from 'node:stream';
import { findBrowser } from '../../shell/browser/findBrowser.js';
import { type Protocol, speakProtocol } from '../../shell/browser/protocol.ts';

/** Milliseconds for which it waits for the next report. */
const IDLE = 60_000;
/** Milliseconds after which a page counts as stuck. */
const STUCK = 60_000;

export interface Page {
  send: (method: string, parameters?: object) => ReturnType<Protocol['send']>;
  close: () => void;
}

interface Browser {
  protocol: Protocol;
  /** A page that stays open for the next work of its kind, and what has been loaded into it. */
  kept: Map<(page: Page) => Promise<unknown>, Promise<Page>>;
  end: () => void;
  /** It has ended, and left nothing behind. */
  ended: Promise<void>;
}

let running: Promise<Browser> | undefined;
let users = 0;
let idle: NodeJS.Timeout | undefined;

const PROFILE = 'velmora-report-';

function isRunning(pid: number) {
  try {
    return process.kill(pid, 0);
  } catch (error) {
    // Somebody else's is running.
    return (error as NodeJS.ErrnoException).code === 'EPERM';
  }
}

/** Those of servers that were ended while theirs was running. */
function removeOldProfiles() {
  for (const name of readdirSync(tmpdir()))
    if (name.startsWith(PROFILE) && !isRunning(Number.parseInt(name.slice(PROFILE.length), 10)))
      rmSync(join(tmpdir(), name), { recursive: true, force: true });
}

async function start(path: string): Promise<Browser> {
  removeOldProfiles();
  const profile = mkdtempSync(join(tmpdir(), `${PROFILE}${process.pid}-`));
  const child = spawn(
    path,
    [
      '--headless',
      `--user-data-dir=${profile}`,
      '--remote-debugging-pipe',
      '--no-first-run',
      '--disable-gpu',
      '--disable-extensions',
      '--disable-background-networking',
      '--disable-component-update',
      '--disable-sync',
      '--mute-audio',
      // Nothing that is drawn here comes from elsewhere.
      '--host-resolver-rules=MAP * ~NOTFOUND',
      '--proxy-server=127.0.0.1:9',
      ...(process.getuid?.() === 0 ? ['--no-sandbox'] : []),
      'about:blank',
    ],
    { stdio: ['ignore', 'ignore', 'ignore', 'pipe', 'pipe'] },
  );
  const [, , , input, output] = child.stdio;
  const protocol = speakProtocol(input as Writable, output as Readable);
  const ended = once(child, 'exit')
    .catch(() => {})
    .then(() => rmSync(profile, { recursive: true, force: true, maxRetries: 5 }));
  await protocol.send('Browser.getVersion');
  return { protocol, kept: new Map(), ended, end: () => void protocol.send('Browser.close').catch(() => {}) };
}

/** The browser for all reports, started by the first. */
function open(path: string): Promise<Browser> {
  if (running) return running;
  const opened = start(path);
  const forget = () => {
    if (running === opened) running = undefined;
  };
  opened.then(({ ended }) => ended.then(forget), forget);
  running = opened;
  return opened;
}

/** For when the server ends. */
export async function endReportBrowser() {
  clearTimeout(idle);
  const ending = running;
  // Whoever needs one from now on gets another.
  running = undefined;
  const browser = await ending?.catch(() => undefined);
  browser?.end();
  await browser?.ended;
}

export const hasBrowser = () => !!findBrowser();

async function openPage({ protocol }: Browser): Promise<Page> {
  const { browserContextId } = await protocol.send('Target.createBrowserContext');
  const { targetId } = await protocol.send('Target.createTarget', { url: 'about:blank', browserContextId });
  const { sessionId } = await protocol.send('Target.attachToTarget', { targetId, flatten: true });
  return {
    send: (method, parameters) => protocol.send(method, parameters, sessionId),
    close: () => void protocol.send('Target.disposeBrowserContext', { browserContextId }).catch(() => {}),
  };
}

/** Does some work in the browser, which stays for the next report. */
async function withBrowser<Result>(work: (browser: Browser) => Promise<Result>): Promise<Result> {
  const path = findBrowser();
  if (!path) throw new Error('This server has no browser');
  clearTimeout(idle);
  users++;
  try {
    return await work(await open(path));
  } finally {
    users--;
    if (!users) idle = setTimeout(() => void endReportBrowser(), IDLE).unref();
  }
}

/** Whoever waits for a page that is stuck hears of it when the page is closed. */
async function withinTime<Result>(page: Page, work: (page: Page) => Promise<Result>): Promise<Result> {
  const stuck = setTimeout(page.close, STUCK);
  try {
    return await work(page);
  } finally {
    clearTimeout(stuck);
  }
}

/** Opens an empty page for some work. */
export const withPage = <Result>(work: (page: Page) => Promise<Result>): Promise<Result> =>
  withBrowser(async (browser) => {
    const page = await openPage(browser);
    return withinTime(page, work).finally(page.close);
  });

/** The same with a page that `prepare` has loaded something into. It is prepared once and stays open. */
export const withPreparedPage = <Result>(
  prepare: (page: Page) => Promise<unknown>,
  work: (page: Page) => Promise<Result>,
): Promise<Result> =>
  withBrowser(async ({ kept, ...browser }) => {
    const known =
      kept.get(prepare) ??
      openPage({ kept, ...browser }).then(async (page) => {
        await prepare(page);
        return page;
      });
    kept.set(prepare, known);
    try {
      return await withinTime(await known, work);
    } catch (error) {
      // It may be the page's fault.
      kept.delete(prepare);
      known.then((page) => page.close()).catch(() => {});
      throw error;
    }
  });
