import { expect, test } from 'vitest';
import { driveWeekend } from './weekend.ts';
import { openWorld } from './world.ts';

/** "node tools/weekend.mjs" sets more. */
const RUNS = Number(process.env.WEEKEND_RUNS ?? 10);

test('a race weekend loses nothing', { timeout: 60_000 + RUNS * 20_000 }, async () => {
  const world = await openWorld();
  try {
    const { store } = world.server;
    const { entries, added, errors, opened, memory } = await driveWeekend(world, RUNS);
    console.log(opened, memory, entries.length);
    expect(errors).toEqual([]);
    const wanted = entries.map(({ field, value }) => [field, value]);
    const stored = () =>
      entries.map(({ runSheetID, field }) => {
        const run = store.get('RunSheet', runSheetID);
        return [field, field === 'weather.rHumidity' ? `${100 * run?.weather.rHumidity}` : run?.[field]];
      });
    await expect.poll(stored).toEqual(wanted);
    expect(added.filter((info) => store.where('RunSheet', 'info', info).length !== 1)).toEqual([]);
  } finally {
    await world.close();
  }
});
