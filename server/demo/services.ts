import type { Demo } from './add.ts';
import type { DemoEvent } from './championship.ts';

/** How the agents that read timing, weather and car data are set up. None of them runs here. */
export function addServices({ add }: Demo, event: DemoEvent, raceSeries: { id: string; shortName: string }) {
  const { id: raceSeriesID, shortName } = raceSeries;
  add('TimingServiceConfig', {
    name: `${shortName} timing`,
    description: 'Timing stream of the track',
    active: false,
    eventID: event.id,
    timingRaceSeries: shortName,
    timingURL: 'timing.example',
    timingPort: 50_000,
    logLevel: 'INFO',
    writeData: true,
  });
  add('WeatherServiceConfig', {
    name: `${shortName} weather`,
    isActive: false,
    eventIDs: [event.id],
    requestType: 'LOCATION',
    requestLocation: { type: 'Point', coordinates: event.coordinates },
    source: 'OPEN_WEATHER_MAP',
    type: 'PREDICTION',
    refreshInterval: 600,
  });
  add('ChronalisWeatherServiceConfig', {
    name: `${shortName} timing weather`,
    active: false,
    eventIDs: [event.id],
    timingURL: 'timing.example',
    timingPort: 50_001,
  });
  add('CarDataServiceConfig', {
    name: `${shortName} car data`,
    version: '1',
    active: false,
    raceSeriesID,
    Kpi: { KpiParameters: ['TBrakeDiscFMax', 'rThrottleFull', 'aUndersteer', 'pTyreFLAvg'], Preconditions: [] },
    ParameterMap: { vCar: 'Speed', nEngine: 'RPM' },
  });
}
