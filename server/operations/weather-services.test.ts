/*
 * Runs the weather services on fake time against a store in memory and counts the readings they
 * leave. Moving the fake clock fires the timers and also dates the readings, so two minutes pass
 * at once. Both tests use the same store, so the second starts with the configurations and
 * readings of the first.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { openServer } from '../server.ts';
import { create, update } from '../write.ts';
import { runWeatherServices } from './weather-services.ts';

const context = { ...openServer('src/api', ':memory:'), claims: null, address: '' };
const { store } = context;
const write = <Answer>(work: () => Answer) => store.transaction(work);

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

test('a started service adds to the series of its event until it is stopped', () => {
  const config = (name: string, type: string) =>
    write(() =>
      create(context, 'WeatherServiceConfig', {
        name,
        type,
        source: 'WEATHER_LINK',
        eventIDs: ['event'],
        isActive: false,
        refreshInterval: 60,
      }),
    );
  const [station, forecast] = [config('station', 'MEASUREMENT'), config('forecast', 'PREDICTION')];
  const readings = (type: string) => store.where('Weather', 'type', type).map(({ data }) => data.length);
  const turn = (id: string, isActive: boolean) =>
    write(() => update(context, 'WeatherServiceConfig', id, { isActive }));

  const end = runWeatherServices(context);
  vi.advanceTimersByTime(120_000);
  expect(readings('MEASUREMENT')).toEqual([]);
  turn(station._id, true);
  turn(forecast._id, true);
  vi.advanceTimersByTime(120_000);
  // Starting gives one reading at once and the 60-second timer two more, hence 3. The forecast is
  // replaced each time and stays at 49 entries: now and the 48 hours after.
  expect([readings('MEASUREMENT'), readings('PREDICTION')]).toEqual([[3], [49]]);
  turn(station._id, false);
  vi.advanceTimersByTime(120_000);
  expect(readings('MEASUREMENT')).toEqual([3]);

  // A server that starts anew goes on where the last one ended.
  end();
  // Nobody listens at this moment, so no reading is made at once. The next run finds the
  // configuration active and only sets its timer, which adds the fourth after a minute.
  turn(station._id, true);
  const endAgain = runWeatherServices(context);
  vi.advanceTimersByTime(60_000);
  endAgain();
  vi.advanceTimersByTime(120_000);
  expect(readings('MEASUREMENT')).toEqual([4]);
});

test('an event that is long over gets a reading by hand only', () => {
  const add = (type: string, fields: object) => write(() => create(context, type, fields))._id;
  const hours = (count: number) => new Date(Date.now() + count * 3_600_000).toISOString();
  // "Add Event" fills in the present minute, and races are postponed.
  const [over, postponed, undated] = [{ tEventEnd: hours(-30) }, { tEventEnd: hours(-30) }, {}].map((event) =>
    add('Event', event),
  );
  add('Session', { eventID: postponed, tSessionStart: hours(-10) });
  const config = { name: 'station', type: 'MEASUREMENT', source: 'WEATHER_LINK', refreshInterval: 60 };
  const id = add('WeatherServiceConfig', { ...config, eventIDs: [over, postponed, undated], isActive: false });
  const end = runWeatherServices(context);
  write(() => update(context, 'WeatherServiceConfig', id, { isActive: true }));
  vi.advanceTimersByTime(120_000);
  const readings = (eventID: string) =>
    store.all('Weather').find(({ eventIDs }) => eventIDs[0] === eventID)?.data.length;
  // All three get the reading made on starting. The timer then skips the first event, over for
  // more than a day, but not the second, whose session began ten hours ago, nor the one without
  // any times.
  expect([over, postponed, undated].map(readings)).toEqual([1, 3, 3]);

  // A pause that no timer can wait for isn't none.
  write(() => update(context, 'WeatherServiceConfig', id, { refreshInterval: 9_999_999 }));
  vi.advanceTimersByTime(120_000);
  expect(readings(undated)).toBe(3);

  // Each second brings a newer reading, and the series stays short.
  write(() => update(context, 'WeatherServiceConfig', id, { refreshInterval: 1 }));
  vi.advanceTimersByTime(120_000);
  // Readings less than 30 seconds apart replace each other: the three old ones, four kept about 30
  // seconds apart and the newest make 8.
  expect(readings(undated)).toBeLessThan(9);
  expect(store.all('Weather').at(-1)?.time).toBe(new Date().toISOString());
  end();
});
