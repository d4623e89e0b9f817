// Reads ids of processes, one a line, and ends these with all that they started as soon as nobody can write another:
// whoever started them has ended, by a signal that leaves no time to clear up, too.
import { createInterface } from 'node:readline';
import { setTimeout as pass } from 'node:timers/promises';

/** Milliseconds. The window has its page save what is being typed, for which it needs its browser and the server. */
const PATIENCE = 5_000;

const ids = [];
for await (const line of createInterface({ input: process.stdin })) ids.push(Number(line));

const signal = (id) => {
  try {
    return process.kill(id);
  } catch {
    return false; // It has ended by itself.
  }
};
const isThere = (id) => {
  try {
    return process.kill(id, 0);
  } catch {
    return false;
  }
};

// The window was started last, and ends first.
for (const id of ids.reverse()) {
  signal(id);
  for (const end = Date.now() + PATIENCE; isThere(id) && Date.now() < end; ) await pass(20);
  if (process.platform !== 'win32') signal(-id);
}
