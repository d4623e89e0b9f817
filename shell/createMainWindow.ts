import { join } from 'node:path';
import { openWindow } from './browser/openWindow.ts';
import { deployment } from './deployment.ts';
import type { ShellEnvironment } from './environment.ts';
import { openOutside } from './links.ts';
import { type Log, openLog } from './log.ts';
import { buildMenu, issueMail } from './menu.ts';
import type { AppWindow, Service } from './platform.ts';
import { configuredServer, downloadHeaders } from './server.ts';
import type { Settings } from './settings.ts';
import { zoomCommands } from './zoom.ts';

interface Options {
  environment: ShellEnvironment;
  folders: { data: string; logs: string; logsText: string };
  /** The folder with the built page, or the address of one that is being worked on. */
  page: string;
  version: string;
  settings: Settings;
  log: Log;
  /** A path of the page to begin with. */
  path?: string;
}

/** The one window, with its menu, its zoom, its way to the server and its question before it closes. */
export async function createMainWindow({ environment, folders, page, version, settings, log, path }: Options) {
  const pageLog = openLog(folders.logs, 'renderer');
  const server = () => configuredServer(settings.get('api.address'));
  const readSignIn = () => ({ server: server(), token: settings.get('security.jwt') });
  /** A token belongs to the server that gave it: after a change of server the old one stays until there is a new one. */
  let signIn = readSignIn();
  /** The page saves what it has before the window closes. Who closes it once more doesn't want to wait for that. */
  let closeRequested = false;
  let mainWindow: AppWindow | undefined;

  function mayClose() {
    if (closeRequested) return true;
    closeRequested = true;
    mainWindow?.tellCloseRequest().catch((error) => log.error('The page was not told that it closes:', error));
    return false;
  }

  const services: Record<Service, (...values: never[]) => unknown> = {
    // The first thing that a new page asks for. It has something of its own to save.
    snapshot() {
      closeRequested = false;
      return settings.all();
    },
    set(key: string, value: unknown) {
      settings.set(key, value);
      if (key === 'security.jwt') signIn = readSignIn();
    },
    log: (level: 'info', ...texts: string[]) => pageLog[level](...texts),
    approveClose() {
      closeRequested = true;
      mainWindow?.end();
    },
    cancelClose() {
      closeRequested = false;
    },
  };

  const open = (address: string) =>
    openOutside(address).catch(({ message }) => log.error(`The system can't open ${address}:`, message));
  const { zoomIn, zoomOut, resetZoom, applyStoredZoom, keepZoom } = zoomCommands(settings);
  const commands: Record<string, (mainWindow: AppWindow) => unknown> = {
    close: ({ close }) => close(),
    reload: ({ reload }) => reload(),
    toggleFullScreen: ({ toggleFullScreen }) => toggleFullScreen(),
    toggleDeveloperTools: ({ toggleDeveloperTools }) => toggleDeveloperTools(),
    zoomIn,
    zoomOut,
    resetZoom,
    openWebsite: () => open(deployment.website),
    reportByMail: () => open(issueMail(folders.logsText)),
    reportOnWeb: () => open(deployment.issueForm),
  };
  /** What the person asks of a window that is just opening or closing comes to nothing. */
  async function run(what: string, act: (mainWindow: AppWindow) => unknown) {
    try {
      if (mainWindow) await act(mainWindow);
    } catch (error) {
      log.error(`${what} has failed:`, error);
    }
  }

  mainWindow = await openWindow({
    title: 'Velmora',
    width: 800,
    height: 600,
    page,
    profile: join(folders.data, 'browser'),
    theme: settings.get('interface.theme') as 'system',
    path,
    menus: buildMenu(environment, version),
    isDevelopment: environment.hasDevelopmentMenus,
    onCommand: (name) => run(name, commands[name]),
    onZoom: (factor) => run('Keeping the zoom', (window) => keepZoom(window, factor)),
    mayClose,
    serve: (service, values) => services[service](...(values as never[])),
    server,
    headersFor: (address, headers) => downloadHeaders(address, headers, signIn),
    openOutside: open,
    log: (text, ...details) => log.warn(text, ...details),
  });
  settings.onDidChange('api.address', () => run('Following another server', ({ changeServer }) => changeServer()));
  run('The stored zoom', applyStoredZoom);
  return mainWindow;
}
