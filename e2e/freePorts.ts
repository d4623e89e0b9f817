import { once } from 'node:events';
import { createServer } from 'node:net';

/**
 * The first of some free ports side by side. They are none of those that the system gives away by itself, or somebody
 * could get them while their server is being built or started anew.
 */
export async function freePorts(count = 1): Promise<number> {
  for (;;) {
    const first = 12_000 + Math.floor(20_000 * Math.random());
    const servers = Array.from({ length: count }, () => createServer());
    const listening = servers.map((server, place) => once(server.listen(first + place, '127.0.0.1'), 'listening'));
    const results = await Promise.allSettled(listening);
    for (const server of servers) server.close();
    if (results.every(({ status }) => status === 'fulfilled')) return first;
  }
}
