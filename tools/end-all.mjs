// Reads ids of processes, one a line, and ends these with all that they started as soon as nobody can write another:
// whoever started them has ended, by a signal that leaves no time to clear up, too.
import { createInterface } from 'node:readline';

const ids = [];
for await (const line of createInterface({ input: process.stdin })) ids.push(Number(line));
for (const id of ids) {
  try {
    process.kill(process.platform === 'win32' ? id : -id);
  } catch {} // It has ended by itself.
}
