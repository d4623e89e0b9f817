import { readFileSync } from 'node:fs';
import { homedir } from 'node:os';
import { join } from 'node:path';
import { parseEnv } from 'node:util';

export type ShellEnvironment = ReturnType<typeof readShellEnvironment>;

/** The variables of a file ".env" in the working directory count where the system has none of that name. */
export function readShellEnvironment(variables = process.env, file = '.env') {
  let all = variables;
  try {
    all = { ...parseEnv(readFileSync(file, 'utf8')), ...variables };
  } catch {
    // Hardly anybody has such a file.
  }
  const isDebug = ['true', 'yes', 'on', '1'].includes(all.DEBUG_PROD?.trim().toLowerCase() ?? '');
  return { hasDevelopmentMenus: all.NODE_ENV === 'development' || isDebug, browser: all.VELMORA_BROWSER };
}

/** Where this machine keeps the program's settings and logs; `logsText` is how a person writes the latter. */
export function findFolders(chosen?: string) {
  if (chosen) return { data: chosen, logs: join(chosen, 'logs'), logsText: join(chosen, 'logs') };
  const home = homedir();
  const library = join(home, 'Library');
  const roaming = join(process.env.APPDATA ?? join(home, 'AppData/Roaming'), 'Velmora');
  switch (process.platform) {
    case 'darwin':
      return {
        data: join(library, 'Application Support/Velmora'),
        logs: join(library, 'Logs/Velmora'),
        logsText: '~/Library/Logs/Velmora/',
      };
    case 'linux': {
      const data = join(home, '.config/Velmora');
      return { data, logs: join(data, 'logs'), logsText: '~/.config/Velmora/logs/' };
    }
    default:
      return { data: roaming, logs: join(roaming, 'logs'), logsText: '%appdata%\\Velmora\\logs\\' };
  }
}
