/*
 * Seeds the configuration records of the timing and weather services for one event, then hands
 * over to the car data. Names and some station IDs are built from the short name of the race
 * series. The switch is called active in the timing records and in the last weather record, but
 * isActive in the other weather records. Of the records added here, two are switched on: the
 * station and the hill station.
 */
import type { Demo } from './add.ts';
import { addCarData } from './car-data.ts';
import type { DemoEvent } from './championship.ts';

/** How the agents that read timing, weather and car data are set up. Of them, only the weather station runs. */
export function addServices(demo: Demo, event: DemoEvent, raceSeries: { id: string; shortName: string }) {
  const { add } = demo;
  const { id: raceSeriesID, shortName } = raceSeries;
  add('TimingServiceConfig', {
    name: `${shortName} timing`,
    description: 'Timing stream of the track',
    active: false,
    eventID: event.id,
    timingRaceSeries: shortName,
    followedCarNumbers: ['ALL'],
    fallbackTimedSectorsCount: 3,
    timingURL: 'timing.example',
    timingPort: 50_000,
    logLevel: 'INFO',
    writeData: true,
  });
  // Nobody has told it yet where the times of the tests belong, so it fails when it is started.
  add('TimingServiceConfig', {
    name: `${shortName} test days`,
    active: false,
    timingRaceSeries: 'TEST',
    followedCarNumbers: ['ALL'],
    timingURL: 'tests.timing.example',
    timingPort: 50_000,
    logLevel: 'INFO',
    writeData: true,
  });
  // The station ID is lower-cased here, so a short name of GTX gives gtx-1.
  add('WeatherServiceConfig', {
    name: `${shortName} station`,
    isActive: true,
    eventIDs: [event.id],
    requestType: 'WEATHER_STATION',
    weatherStationID: `${shortName.toLowerCase()}-1`,
    source: 'WEATHER_LINK',
    type: 'MEASUREMENT',
    refreshInterval: 60,
  });
  // A forecast is asked for by place instead of by station ID, so it needs the coordinates of the
  // event.
  add('WeatherServiceConfig', {
    name: `${shortName} forecast`,
    isActive: false,
    eventIDs: [event.id],
    requestType: 'LOCATION',
    requestLocation: { type: 'Point', coordinates: event.coordinates },
    source: 'OPEN_WEATHER_MAP',
    type: 'PREDICTION',
    refreshInterval: 600,
  });
  // This ID keeps the case of the short name: GTX gives IGTXPADD4.
  add('WeatherServiceConfig', {
    name: `${shortName} paddock`,
    isActive: false,
    eventIDs: [event.id],
    requestType: 'WEATHER_STATION',
    weatherStationID: `I${shortName}PADD4`,
    source: 'WEATHER_UNDERGROUND',
    type: 'MEASUREMENT',
    refreshInterval: 300,
  });
  // The one that doesn't work
  add('WeatherServiceConfig', {
    name: `${shortName} hill station`,
    isActive: true,
    eventIDs: [event.id],
    requestType: 'WEATHER_STATION',
    weatherStationID: 'hill',
    source: 'METEOMATICS',
    type: 'MEASUREMENT',
    refreshInterval: 900,
  });
  // It has the host of the first timing record but the next port, 50001 instead of 50000.
  add('ChronalisWeatherServiceConfig', {
    name: `${shortName} timing weather`,
    active: false,
    eventIDs: [event.id],
    timingURL: 'timing.example',
    timingPort: 50_001,
  });
  // The series ID is needed only here; the records above use the short name.
  addCarData(demo, event, raceSeriesID, shortName);
}
