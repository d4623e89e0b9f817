import { homedir } from 'node:os';
import { join } from 'node:path';

export type ShellEnvironment = ReturnType<typeof readShellEnvironment>;

/** A file ".env" in the working directory adds the variables that the system doesn't have. */
export function addEnvironmentFile() {
  try {
    process.loadEnvFile();
  } catch {
    // Hardly anybody has one.
  }
}

export function readShellEnvironment({ NODE_ENV, DEBUG_PROD = '' } = process.env) {
  const isDebug = ['true', 'yes', 'on', '1'].includes(DEBUG_PROD.trim().toLowerCase());
  return { hasDevelopmentMenus: NODE_ENV === 'development' || isDebug };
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
