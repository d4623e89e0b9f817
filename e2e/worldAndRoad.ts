import { afterAll, beforeAll } from 'vitest';
import { openRoad } from './network-hole.ts';
import { openWorld, type World } from './world.ts';

/** One for all tests of the file that imports it, and the way to its server. */
export let world: World;
export let road: Awaited<ReturnType<typeof openRoad>>;

beforeAll(async () => {
  world = await openWorld();
  road = await openRoad(world.address);
});
afterAll(async () => {
  await world?.close();
  road?.close();
});
