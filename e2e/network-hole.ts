import type { AddressInfo } from 'node:net';
import { connect, createServer, type Socket } from 'node:net';

/**
 * The way to a server, on which packets can vanish: nothing closes, nothing fails, nothing arrives. What was under way
 * in the hole stays lost, as behind a router that has forgotten its connections.
 */
export async function openRoad(server: string) {
  const { port, hostname } = new URL(server);
  const sockets = new Set<Socket>();
  const lost: string[] = [];
  let late: (() => void)[] | undefined;
  let isOpen = true;
  let isCut = false;
  let broken: string | undefined;
  const road = createServer((near) => {
    if (isCut) return near.destroy();
    const far = connect(Number(port), hostname);
    let breaks = false;
    for (const [from, to] of [
      [near, far],
      [far, near],
    ]) {
      sockets.add(from);
      let isLost = !isOpen;
      from.on('data', (data) => {
        if (from === far && breaks) return near.resetAndDestroy();
        if (broken && data.includes(broken)) {
          broken = undefined;
          breaks = true;
        }
        isLost ||= !isOpen;
        if (isLost) lost.push(String(data));
        else if (late) late.push(() => to.write(data));
        else to.write(data);
      });
      from.on('error', () => {});
      from.on('close', () => {
        if (isLost) return;
        if (late) late.push(() => to.end());
        else to.destroy();
      });
    }
  });
  await new Promise<void>((resolve) => road.listen(0, '127.0.0.1', resolve));
  return {
    address: `http://127.0.0.1:${(road.address() as AddressInfo).port}`,
    /** What has vanished. */
    lost,
    lose() {
      isOpen = false;
    },
    /** The connection breaks when the next request with this text has been done, and before it is answered. */
    breakAfter(text: string) {
      broken = text;
    },
    /** In a dead spot everything waits, also what was given up meanwhile, and arrives when `carry` is called. */
    hold() {
      late = [];
    },
    /** Without a network nobody has to wait for an answer: every request fails at once. */
    cut() {
      isCut = true;
      for (const socket of sockets) socket.destroy();
    },
    carry() {
      isOpen = true;
      isCut = false;
      const waiting = late ?? [];
      late = undefined;
      for (const arrive of waiting) arrive();
    },
    close() {
      for (const socket of sockets) socket.destroy();
      road.close();
    },
  };
}
