// Opens VELMORA in a window of its own.
//   node shell/main.js [--server <address>] [--folder <for settings and logs>] [velmora://#/path]
// With --page <address> it shows a page that is being worked on, and the browser's tools for that.
import { accessSync, chmodSync, constants, existsSync, mkdirSync, readFileSync } from 'node:fs';
import { dirname, join, resolve } from 'node:path';
import { setTimeout } from 'node:timers/promises';
import { fileURLToPath } from 'node:url';
import { parseArgs } from 'node:util';
import { createMainWindow } from './createMainWindow.ts';
import { addEnvironmentFile, findFolders, readShellEnvironment } from './environment.ts';
import { pathOfLink, registerLinks } from './links.ts';
import { openLog } from './log.ts';
import { type AppWindow, StartFault } from './platform.ts';
import { openSecrets } from './secrets.ts';
import { configuredServer } from './server.ts';
import { openSettings, type Settings } from './settings.ts';
import { isFirstInstance } from './singleInstance.ts';

const program = fileURLToPath(import.meta.url);
const builtPage = resolve(dirname(program), '../../page');

function readVersion(folder = dirname(program)): string {
  const file = join(folder, 'package.json');
  return existsSync(file) ? JSON.parse(readFileSync(file, 'utf8')).version : readVersion(dirname(folder));
}

function prepareFolders({ data, logs }: ReturnType<typeof findFolders>, isChosen: boolean) {
  try {
    for (const folder of [data, logs]) {
      mkdirSync(folder, { recursive: true, mode: 0o700 });
      // A chosen one may have been there for other things.
      if (!isChosen) chmodSync(folder, 0o700);
      accessSync(folder, constants.W_OK);
    }
  } catch (error) {
    throw new StartFault(
      `VELMORA keeps its settings in ${data}, which can't be written (${(error as Error).message}). Make it yours, or choose another with --folder.`,
    );
  }
}

/** What to say where the system refuses a file: it is another user's, or the disk is full. */
function fileFault({ errno, path = 'its folder', message }: NodeJS.ErrnoException) {
  if (!errno) return undefined;
  return `VELMORA can't use ${path} (${message}). Make it yours, or choose another folder with --folder.`;
}

/** A server that the start names is taken over once, so that the person can change to another. */
function offerServer(settings: Settings, address: string | undefined) {
  if (!address || settings.get('start.server') === address) return;
  // The sign-in belongs to the server before.
  if (configuredServer(address) !== configuredServer(settings.get('api.address'))) settings.set('security.jwt', '');
  settings.set('api.address', address);
  settings.set('start.server', address);
}

async function start() {
  addEnvironmentFile();
  const text = { type: 'string' } as const;
  const options = { server: text, folder: text, page: text };
  const { values, positionals } = parseArgs({ options, allowPositionals: true });
  const folders = findFolders(values.folder && resolve(values.folder));
  prepareFolders(folders, !!values.folder);
  const log = openLog(folders.logs, 'main');

  let tellOpened = (_: AppWindow) => {};
  const opened = new Promise<AppWindow>((resolve) => {
    tellOpened = resolve;
  });
  const isFirst = await isFirstInstance(folders.data, positionals, async (later) => {
    const mainWindow = await opened;
    await mainWindow.bringToFront();
    const path = pathOfLink(later.at(-1));
    if (path) await mainWindow.open(path);
  });
  if (!isFirst) return;

  const warn = async (text: string) => {
    log.warn(text);
    const mainWindow = await opened;
    await mainWindow.notify(text).catch(() => {});
  };
  const settings = openSettings(folders.data, await openSecrets(folders.data, log), log, warn);
  offerServer(settings, values.server);
  const mainWindow = await createMainWindow({
    environment: readShellEnvironment(),
    folders,
    page: values.page ?? builtPage,
    version: readVersion(),
    settings,
    log,
    path: pathOfLink(positionals.at(-1)),
  });
  tellOpened(mainWindow);
  // The window would go with this process, and with it what the person is typing.
  for (const failure of ['uncaughtException', 'unhandledRejection'])
    process.on(failure, (error) => log.error('Something has failed that nobody looked after:', error));
  if (values.page) await mainWindow.toggleDeveloperTools();
  for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP'])
    process.on(signal, async () => {
      mainWindow.close().catch(() => {});
      // The page may have no answer, or a question that nobody is there to answer.
      await setTimeout(3000);
      await mainWindow.end();
    });
  // A second program with a folder of its own leaves the links to the first.
  if (!values.folder && !values.page) {
    const icon = join(builtPage, 'assets/TARNHOLM_ICON_RGB.png');
    registerLinks([process.execPath, program], icon).catch((error) =>
      log.warn('Links that begin with "velmora:" could not be registered:', error.message),
    );
  }
  await mainWindow.gone;
}

try {
  await start();
  process.exit(0);
} catch (error) {
  // Whoever reads this can do something about it; where it comes from helps nobody then.
  console.error(error instanceof StartFault ? error.message : (fileFault(error as Error) ?? error));
  process.exit(1);
}
