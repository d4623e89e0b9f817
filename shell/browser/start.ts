import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { existsSync, mkdirSync, readlinkSync, writeFileSync } from 'node:fs';
import { connect } from 'node:net';
import { hostname } from 'node:os';
import { dirname, join } from 'node:path';
import type { Readable, Writable } from 'node:stream';
import { setTimeout } from 'node:timers/promises';
import { StartFault, type WindowOptions } from '../platform.ts';
import { browserPlaces, findBrowser } from './findBrowser.js';
import { type Protocol, speakProtocol } from './protocol.ts';

/** What the page is built for, see vite.config.ts. */
const oldestVersion = 120;

/** The person has other places for passwords, and the server's cookies come from another site than the page. */
const preferences = {
  credentials_enable_service: false,
  translate: { enabled: false },
  // The window itself says where a file went. The browser's own pop-up would take the keyboard along.
  download_bubble: { partial_view_enabled: false },
  profile: { password_manager_enabled: false, cookie_controls_mode: 0, block_third_party_cookies: false },
};

function prepareProfile(profile: string) {
  const file = join(profile, 'Default/Preferences');
  if (existsSync(file)) return;
  mkdirSync(dirname(file), { recursive: true });
  writeFileSync(file, JSON.stringify(preferences));
}

function startProcess(path: string, { title, width, height, profile, theme }: WindowOptions) {
  const scheme = theme === 'system' ? 'light dark' : theme;
  const waiting = `<title>${title}</title><meta name="color-scheme" content="${scheme}">`;
  const asRoot = process.getuid?.() === 0 ? ['--no-sandbox', '--test-type'] : [];
  const child = spawn(
    path,
    [
      `--user-data-dir=${profile}`,
      '--remote-debugging-pipe',
      // The address of the page itself would be asked for before anybody answers.
      `--app=data:text/html,${encodeURIComponent(waiting)}`,
      `--window-size=${width},${height}`,
      `--class=${title}`,
      // For the small extension that zooms.
      '--enable-unsafe-extension-debugging',
      // What is typed without a connection lies in the page's storage. Else it would be on the disk some seconds later.
      '--enable-aggressive-domstorage-flushing',
      '--no-first-run',
      '--no-default-browser-check',
      '--hide-crash-restore-bubble',
      '--disable-background-networking',
      '--disable-component-update',
      '--disable-sync',
      ...asRoot,
    ],
    { stdio: ['ignore', 'ignore', 'pipe', 'pipe', 'pipe'] },
  );
  let complaints = '';
  child.stderr?.on('data', (data) => (complaints = (complaints + data).slice(-10_000)));
  const ended = once(child, 'exit').then(
    ([code, signal]) => `${code ?? signal}`,
    (error: Error) => error.message,
  );
  return { child, ended, complaints: () => complaints };
}

/** The browser removes a lock that a crash has left, unless this computer had another name then. */
function refuseForeignLock(profile: string) {
  const lock = join(profile, 'SingletonLock');
  let owner: string;
  try {
    owner = readlinkSync(lock).replace(/-\d+$/, '');
  } catch {
    // There is none, or the system has other means.
    return;
  }
  if (owner === hostname()) return;
  throw new StartFault(
    `VELMORA seems to be running on the computer "${owner}" with the same folder. If it isn't, or if that is this computer's old name, delete ${lock}, then start it again.`,
  );
}

/** The browser of a shell that was killed needs a moment to end; asked meanwhile, it would open a window of its own. */
async function waitForProfile(profile: string) {
  for (let attempt = 0; attempt < 50; attempt++) {
    const socket = connect(join(profile, 'SingletonSocket'));
    const isInUse = await once(socket, 'connect').then(
      () => true,
      // One that is too busy to take another caller is there, too.
      ({ code }) => code === 'EAGAIN',
    );
    socket.destroy();
    if (!isInUse) return refuseForeignLock(profile);
    await setTimeout(100);
  }
  throw new StartFault(`Another browser is using ${profile}. End it, then start VELMORA again.`);
}

export interface Browser {
  protocol: Protocol;
  /** Fulfilled with the reason once the browser has ended. */
  ended: Promise<string>;
}

/** Starts the installed browser with its window, which shows nothing yet. */
export async function startBrowser(options: WindowOptions): Promise<Browser> {
  const path = findBrowser();
  if (!path) {
    throw new StartFault(
      `VELMORA needs Chromium, Chrome or Edge, and found none. Install one of them, or set VELMORA_BROWSER to the path of yours.\nLooked for:\n  ${browserPlaces().join('\n  ')}`,
    );
  }
  prepareProfile(options.profile);

  await waitForProfile(options.profile);
  const { child, ended, complaints } = startProcess(path, options);
  const [, , , input, output] = child.stdio;
  const protocol = speakProtocol(input as Writable, output as Readable);
  const version = await protocol.send('Browser.getVersion').catch(() => undefined);
  if (!version) {
    const reason = await ended;
    throw new StartFault(
      `${path} has ended at once (${reason}). If it may not write to ${options.profile}, choose another place with --folder; VELMORA_BROWSER is the path of another browser. Its last words:\n${complaints().trim()}`,
    );
  }
  const major = Number(/\/(\d+)/.exec(version.product)?.[1]);
  if (major >= oldestVersion) return { protocol, ended };
  protocol.send('Browser.close').catch(() => {});
  throw new StartFault(
    `VELMORA needs version ${oldestVersion} or newer of the browser; ${path} is ${version.product}. Update it, or set VELMORA_BROWSER to the path of another.`,
  );
}
