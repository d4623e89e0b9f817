import { afterAll, beforeAll } from 'vitest';
import type { Stored } from '../server/store.ts';
import { openWorld, type World } from './world.ts';

/** One for all tests of the file that imports it, and what they look up in it. */
export let world: World;

beforeAll(async () => {
  world = await openWorld();
});
afterAll(() => world?.close());

export const specOf = (id: string) => world.server.store.get('AnySpecification', id) as Stored;
export const setupNamed = (title: string) => world.server.store.where('CarSetup', 'title', title)[0];
