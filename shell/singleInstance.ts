import { createHash } from 'node:crypto';
import { once } from 'node:events';
import { rmSync } from 'node:fs';
import { connect, createServer } from 'node:net';
import { join } from 'node:path';
import { setTimeout } from 'node:timers/promises';
import { StartFault } from './platform.ts';

function socketOf(folder: string) {
  if (process.platform !== 'win32') return join(folder, 'shell.sock');
  return `\\\\.\\pipe\\velmora-${createHash('sha256').update(folder).digest('hex').slice(0, 16)}`;
}

const silence = 'VELMORA is running already, but does not answer. End it, then start it again.';
/** In milliseconds. The first may be starting itself. */
const longestWait = 15_000;

/** Tells the first instance how this one was started. */
async function tellFirst(path: string, values: string[]) {
  const socket = connect(path);
  try {
    await once(socket, 'connect');
  } catch {
    return 'gone';
  }
  socket.write(`${JSON.stringify(values)}\n`);
  const heard = once(socket, 'data').then(() => 'heard');
  const closed = once(socket, 'close').then(() => 'closing');
  // One that is killed meanwhile resets the connection.
  const answer = Promise.race([heard, closed]).catch(() => 'closing');
  const first = await Promise.race([answer, setTimeout(longestWait, 'silent', { ref: false })]);
  socket.destroy();
  return first;
}

/** Brings forward the window that was opened with the folder. False where none answers. */
export const bringFirstForward = async (folder: string) => (await tellFirst(socketOf(folder), [])) === 'heard';

/** Whether this is the first instance of the folder. From then on `onLaterStart` hears of every later one. */
export async function isFirstInstance(
  folder: string,
  values: string[],
  onLaterStart: (values: string[]) => Promise<void>,
) {
  const path = socketOf(folder);
  for (let attempt = 1; ; attempt++) {
    const server = createServer((socket) => {
      socket.on('error', () => {});
      let text = '';
      socket.on('data', async (data) => {
        text += data;
        if (!text.endsWith('\n')) return;
        await onLaterStart(JSON.parse(text)).then(
          () => socket.end('heard'),
          () => socket.destroy(),
        );
      });
    });
    try {
      await once(server.listen(path), 'listening');
      server.unref();
      process.on('exit', () => server.close());
      return true;
    } catch (error) {
      const answer = await tellFirst(path, values);
      if (answer === 'heard') return false;
      if (answer === 'silent' || (answer === 'closing' && attempt === 50)) throw new StartFault(silence);
      if (attempt === 50) throw error;
      if (answer === 'closing') await setTimeout(100);
      // Left behind by one that was killed.
      else if (process.platform !== 'win32') rmSync(path, { force: true });
    }
  }
}
