import { join } from 'node:path';
import log from 'electron-log/node';

export const logLevels = ['debug', 'error', 'info', 'log', 'silly', 'verbose', 'warn'] as const;

export type Log = ReturnType<typeof openLog>;

/** A file of the log folder: "renderer" has what the page writes, "main" what the window does. */
export function openLog(folder: string, name: 'main' | 'renderer') {
  const logger = log.create({ logId: name });
  logger.transports.console.level = false;
  // Else it would look for one in the folder that the program happens to be started in.
  logger.transports.file.setAppName('Velmora');
  logger.transports.file.resolvePathFn = () => join(folder, `${name}.log`);
  logger.transports.file.writeOptions = { flag: 'a', mode: 0o600, encoding: 'utf8' };
  return logger;
}
