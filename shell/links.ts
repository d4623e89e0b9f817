import { execFile } from 'node:child_process';
import { mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { homedir } from 'node:os';
import { join } from 'node:path';
import { promisify } from 'node:util';
import { deployment } from './deployment.ts';

const run = promisify(execFile);

/** The page's path of a link ("velmora://#/home"), where the last argument of a start is one. */
export function pathOfLink(argument = ''): string | undefined {
  if (!argument.startsWith('velmora://')) return undefined;
  return argument.replace(/^velmora:\/+#?/, '') || '/';
}

/** Gives an address to the program that the system has for it. */
export async function openOutside(address: string) {
  if (!/^(https?|mailto):/i.test(address)) throw new Error(`Only pages and mails are opened outside, not ${address}.`);
  if (process.platform === 'darwin') await run('open', [address]);
  // Unlike "start" it reads nothing into the address.
  else if (process.platform === 'win32') await run('rundll32', ['url.dll,FileProtocolHandler', address]);
  else await run('xdg-open', [address]);
}

function desktopEntry(command: string[], icon: string) {
  const quoted = command.map((part) => `"${part.replace(/(["`$\\])/g, '\\$1').replaceAll('%', '%%')}"`);
  return `[Desktop Entry]
Type=Application
Name=${deployment.linkHandlerName}
Exec=${quoted.join(' ')} %u
Icon=${icon}
MimeType=x-scheme-handler/velmora;
StartupWMClass=Velmora
`;
}

async function registerOnLinux(command: string[], icon: string) {
  const folder = join(process.env.XDG_DATA_HOME ?? join(homedir(), '.local/share'), 'applications');
  const file = join(folder, 'velmora.desktop');
  const entry = desktopEntry(command, icon);
  mkdirSync(folder, { recursive: true });
  try {
    if (readFileSync(file, 'utf8') === entry) return;
  } catch {
    // The first start.
  }
  writeFileSync(file, entry);
  await run('xdg-mime', ['default', 'velmora.desktop', 'x-scheme-handler/velmora']);
  // Some desktops look into this list only.
  await run('update-desktop-database', [folder]).catch(() => {});
}

async function registerOnWindows(command: string[], icon: string) {
  const key = 'HKCU\\Software\\Classes\\velmora';
  const quoted = command.map((part) => `"${part}"`).join(' ');
  const values = [
    [key, '/ve', deployment.linkKind],
    [key, '/v', 'URL Protocol', ''],
    [`${key}\\DefaultIcon`, '/ve', icon],
    [`${key}\\shell\\open`, '/v', 'FriendlyAppName', deployment.linkHandlerName],
    // A link may hold quotation marks: without the "--" what follows one could be options of this program.
    [`${key}\\shell\\open\\command`, '/ve', `${quoted} -- "%1"`],
  ];
  for (const value of values) await run('reg', ['add', ...value.slice(0, -1), '/d', value.at(-1) ?? '', '/f']);
}

/** Makes this program the one that opens `velmora://` links. macOS takes that from an installed application only. */
export async function registerLinks(command: string[], icon: string) {
  if (process.platform === 'linux') await registerOnLinux(command, icon);
  if (process.platform === 'win32') await registerOnWindows(command, icon);
}
