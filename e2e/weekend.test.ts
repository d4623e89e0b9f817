/*
 * Plays a race weekend with a chosen number of runs against one world, then compares everything
 * that was entered with the store. The driver returns what it typed, and the last value typed into
 * each field is the one that must have been kept.
 */
import { expect, test, vi } from 'vitest';
import type { Fields } from '../server/store.ts';
import { driveWeekend } from './weekend.ts';
import { openWorld } from './world.ts';

/** "node tools/weekend.mjs" has 200. */
const RUNS = Number(process.env.WEEKEND_RUNS ?? 6);

/** As the field shows it: degrees Celsius and per cent. */
const shown = (run: Fields, field: string) =>
  ({
    'weather.TAir': (run.weather?.TAir - 273.15).toFixed(1),
    'weather.TTrack': (run.weather?.TTrack - 273.15).toFixed(1),
    'weather.rHumidity': (run.weather?.rHumidity * 100).toFixed(1),
  })[field] ?? run[field];

// The time allowed grows with the number of runs: 180 seconds for the usual six.
test('a race weekend loses nothing', { timeout: 60_000 + RUNS * 20_000 }, async () => {
  const world = await openWorld();
  // The spy still prints the messages, but also keeps them, so that any error logged in this
  // process fails the test.
  const serverErrors = vi.spyOn(console, 'error');
  try {
    const { store } = world.server;
    const { entries, added, errors, opened, growth } = await driveWeekend(world, RUNS);
    console.log(`${added.length} runs, ${entries.length} entries, ${opened} pages, memory x ${growth.toFixed(2)}`);
    expect([...errors, ...serverErrors.mock.calls]).toEqual([]);
    // A later entry for the same field replaces the earlier one, so the entries must be in the
    // order they were made.
    const newest = new Map(entries.map(({ runSheetID, field, value }) => [`${runSheetID} ${field}`, value]));
    const stored = () =>
      [...newest.keys()].map((key) => {
        const [id, field] = key.split(' ');
        return [key, shown(store.get('RunSheet', id) ?? {}, field)];
      });
    await expect.poll(stored).toEqual([...newest]);
    // Names each run that is missing or stored twice.
    expect(added.filter((info) => store.where('RunSheet', 'info', info).length !== 1)).toEqual([]);
    // What a page keeps for the next time weighs more in a short weekend.
    if (RUNS >= 100) expect(growth).toBeLessThan(1.2);
  } finally {
    await world.close();
  }
});
