import { forecastFrom, readingAt } from '../operations/weather-reading.ts';
import type { Fields } from '../store.ts';
import { type Demo, hoursFrom } from './add.ts';
import type { DemoEvent } from './championship.ts';

/** What was measured some hours from now, usually every five minutes. */
const measured = (now: Date, from: number, to: number, perHour = 12): Fields[] =>
  Array.from({ length: Math.round((to - from) * perHour) }, (_, index) =>
    readingAt(hoursFrom(now, from + index / perHour)),
  );

/** The station beside the track, which a running service reads, the forecast, and what people and others have added */
export function addWeather({ add, now }: Demo, [past, event]: DemoEvent[], station: string) {
  const time = now.toISOString();
  const addDocument = ({ coordinates, id }: DemoEvent, record: Fields) =>
    add('Weather', { eventIDs: [id], geoLocation: { type: 'Point', coordinates }, time, ...record });
  const ofStation = { type: 'MEASUREMENT', source: 'WEATHER_LINK', weatherStationID: station };

  const hours = (from: number, to: number) => measured(now, from, to);
  // Somebody pulled the plug for a while.
  addDocument(event, { ...ofStation, data: [...hours(-27, -7), ...hours(-5.5, 0)] });
  addDocument(event, { type: 'PREDICTION', source: 'OPEN_WEATHER_MAP', data: forecastFrom(now) });
  addDocument(event, {
    type: 'HISTORICAL',
    source: 'METEOMATICS',
    notes: 'The days before the event',
    data: measured(now, -99, -27, 4),
  });
  const byHand = [-25.5, -25, -24.2, -1.9, -1.4, -1.2].map((hour) => {
    const { TAir, TTrack, time } = readingAt(hoursFrom(now, hour));
    return { TAir, TTrack, time };
  });
  addDocument(event, { type: 'MEASUREMENT', source: 'MANUAL', data: byHand });

  const last = past.sessions[past.sessions.length - 1].start;
  const data = measured(last, -2, 4);
  addDocument(past, { ...ofStation, time: data[data.length - 1].time, data });
}
