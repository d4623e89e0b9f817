import { expect, vi } from 'vitest';
import { Machine, modelServer, type TestedQuery, World } from './test-harness.ts';
import { GIVEN_UP, REPLACED } from './waiting-times.ts';

/** By then nothing is under way any more, and nobody looks for what was given up. */
export const REST = GIVEN_UP + REPLACED;

export const settled = () => new Promise((resolve) => setImmediate(resolve));

/** Lets this much time pass, and checks after each thing that happens in it. */
export async function pass(milliseconds: number, check = () => {}) {
  const end = Date.now() + milliseconds;
  let isOver = false;
  setTimeout(() => {
    isOver = true;
  }, milliseconds);
  while (!isOver) {
    vi.advanceTimersToNextTimer();
    await settled();
    check();
  }
  expect(Date.now()).toBe(end);
}

/** Lets time pass until all windows show the record. */
export async function untilRead({ windows }: World) {
  while (!windows.every((window) => window.record())) await pass(1000);
}

/** One person's windows on a machine with a record, where nothing goes wrong by chance. */
export async function openCalm(query: TestedQuery, windows = 1) {
  const server = modelServer();
  const world = new World(Number(process.env.SEED ?? 1), [server], query);
  world.calm();
  const machine = new Machine(world, { server: 'server0', person: 'ann' });
  for (let count = 0; count < windows; count++) machine.open();
  await untilRead(world);
  return { server, world, machine };
}

/** Nothing of it goes on. */
export function close(world: World) {
  for (const window of world.windows) {
    window.crash();
    window.client.clear();
  }
  vi.clearAllTimers();
}

/** The test library takes longer to agree than a whole history takes to run. */
export function demand(isRight: boolean, message: () => string) {
  if (!isRight) throw new Error(message());
}
