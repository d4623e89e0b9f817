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
  expect([readings('MEASUREMENT'), readings('PREDICTION')]).toEqual([[3], [49]]);
  turn(station._id, false);
  vi.advanceTimersByTime(120_000);
  expect(readings('MEASUREMENT')).toEqual([3]);

  // A server that starts anew goes on where the last one ended.
  end();
  turn(station._id, true);
  const endAgain = runWeatherServices(context);
  vi.advanceTimersByTime(60_000);
  endAgain();
  vi.advanceTimersByTime(120_000);
  expect(readings('MEASUREMENT')).toEqual([4]);
});
