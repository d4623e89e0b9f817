/*
 * Builds the calendar of a demo race series from fixed tables and the current time. Session times
 * are hours relative to `now`, so the middle event is under way whenever the data is made.
 * `addSeries` runs first, because `addEvents` needs its season id, and the cars passed in must
 * already have contestants, drivers and tyres. `addEvents` pairs the events with the tracks of the
 * series by index and scales the push lap to each track. What it returns holds the ids, lap times
 * and session starts that runs can be built on.
 */
import { perCorner } from '../corners.ts';
import { bar, chain, type Demo, hoursFrom, round } from './add.ts';
import type { TrackKey, Tracks } from './tracks.ts';

/** `tLap` is a push lap (s) at the track of today's event, the middle one. */
export const seriesTable = {
  gt: {
    name: 'Continental GT Challenge',
    shortName: 'CGT',
    groupName: 'GT',
    isElectric: false,
    tLap: 103.2,
    tracks: ['sereno', 'karlsholm', 'adler'] as TrackKey[],
    cars: [
      { startNumber: '7', color: '#0ea5e9', class: 'PRO', chassisNumber: 'H24-003' },
      { startNumber: '8', color: '#f97316', class: 'PRO-AM', chassisNumber: 'H24-005' },
    ],
  },
  formula: {
    name: 'Electra Formula Series',
    shortName: 'EFS',
    groupName: 'Formula',
    isElectric: true,
    tLap: 74.6,
    tracks: ['docks', 'adler', 'karlsholm'] as TrackKey[],
    cars: [
      { startNumber: '21', color: '#22c55e', class: 'A', chassisNumber: 'HE3-01' },
      { startNumber: '22', color: '#eab308', class: 'A', chassisNumber: 'HE3-02' },
    ],
  },
};

/**
 * Short label and colour of each lap type. The order of the keys is stored as the display order,
 * and the same keys stand in the consumption factors and in `slower`. A type added here needs an
 * entry in both, or it has neither a consumption nor a lap time.
 */
const lapTypes = {
  OUT: ['O', '#a3e635'],
  PREP: ['PR', '#fbbf24'],
  PUSH: ['P', '#ef4444'],
  QUALI: ['Q', '#60a5fa'],
  ATTACK: ['A', '#f472b6'],
  COOL: ['C', '#22d3ee'],
  FCY: ['F', '#fde047'],
  SAFETYCAR: ['SC', '#fde047'],
  IN: ['I', '#a3e635'],
};

/** One event behind us, one going on, one to come. Start and length in hours; `runs` is what each car has done. */
const events = [
  [
    { name: 'Free Practice', shortName: 'FP', sessionType: 'FreePractice', start: -506, hours: 1.5, runs: 0 },
    { name: 'Qualifying', shortName: 'Q', sessionType: 'Qualifying', start: -483, hours: 0.75, runs: 0 },
    { name: 'Race', shortName: 'R', sessionType: 'Race', start: -458, hours: 3, runs: 3 },
  ],
  [
    { name: 'Free Practice 1', shortName: 'FP1', sessionType: 'FreePractice', start: -26, hours: 3.25, runs: 4 },
    { name: 'Free Practice 2', shortName: 'FP2', sessionType: 'FreePractice', start: -2.25, hours: 3.25, runs: 3 },
    { name: 'Qualifying', shortName: 'Q', sessionType: 'Qualifying', start: 20, hours: 0.75, runs: 0 },
    { name: 'Race', shortName: 'R', sessionType: 'Race', start: 45, hours: 3, runs: 0 },
  ],
  [
    { name: 'Free Practice', shortName: 'FP', sessionType: 'FreePractice', start: 478, hours: 1.5, runs: 0 },
    { name: 'Qualifying', shortName: 'Q', sessionType: 'Qualifying', start: 501, hours: 0.75, runs: 0 },
    { name: 'Race', shortName: 'R', sessionType: 'Race', start: 526, hours: 3, runs: 0 },
  ],
];

/** What a lap takes out of the tank (kg) or the battery (a fraction), by lap type. */
export function consumptionOf(isElectric: boolean): Record<string, number> {
  // The two units share one table of factors, so only the push lap differs: 4.1 % of the battery
  // or 2.74 kg of fuel.
  const push = isElectric ? 0.041 : 2.74;
  const factors = {
    ATTACK: 1.15,
    COOL: 0.66,
    FCY: 0.5,
    IN: 0.86,
    OUT: 0.82,
    PREP: 0.92,
    PUSH: 1,
    QUALI: 1.05,
    SAFETYCAR: 0.45,
  };
  // Four decimals keep the small battery fractions apart: a COOL lap takes 0.041 × 0.66 = 0.02706,
  // stored as 0.0271. With one decimal it would be 0.
  return Object.fromEntries(Object.entries(factors).map(([type, factor]) => [type, round(push * factor, 4)]));
}

/** Seconds on top of a push lap. */
const slower = { ATTACK: -0.9, COOL: 22, FCY: 48, IN: 8, OUT: 14, PREP: 3.5, PUSH: 0, QUALI: -0.6, SAFETYCAR: 62 };

/** What a lap of each type takes, s. */
export const lapTimesOf = (tPush: number): Record<string, number> =>
  Object.fromEntries(Object.entries(slower).map(([type, more]) => [type, round(tPush + more, 1)]));

/** A race series with its seasons; answers the id of this year's. */
export function addSeries(
  { add, now }: Demo,
  { name, shortName, groupName }: (typeof seriesTable)['gt'],
  points: object,
) {
  // Turns each pair into a record under its own key: PUSH becomes name 'PUSH', label 'P' and its
  // colour.
  const lapTypeConfig = Object.fromEntries(
    Object.entries(lapTypes).map(([type, [displayString, lapTypeColor]]) => [
      type,
      { name: type, displayString, lapTypeColor },
    ]),
  );
  // String keys such as these keep the order in which they were written, so the list runs from OUT
  // to IN.
  const record = { name, shortName, groupName, lapTypeConfig, lapTypeOrder: Object.keys(lapTypes) };
  const raceSeriesID = add('RaceSeries', record);
  // Last year's season gets no points and its id is dropped; it is there only as history. Both
  // years are taken in UTC, so they don't depend on the server's time zone.
  add('Season', { name: `${now.getUTCFullYear() - 1}`, raceSeriesID });
  // `points` is spread last, so a field in it called `name` or `raceSeriesID` would replace the
  // one set here.
  const season = { name: `${now.getUTCFullYear()}`, raceSeriesID, ...points };
  return { raceSeriesID, seasonID: add('Season', season) };
}

export interface Car {
  /** Among the cars of its series, from 0. */
  place: number;
  isElectric: boolean;
  /**
   * Becomes the `_id` of the car's entry in each event, so the same id stands for the car all
   * season.
   */
  contestantID: string;
  /** Whose runs these are. Without one they wait for a team to claim them. */
  runTeamID?: string;
  driverIDs: string[];
  engineerID: string;
  /**
   * An event lists the set ids and, separately, the tyres of all sets in one flat list followed by
   * the spares.
   */
  tyreSets: { id: string; tyreIDs: string[]; compound: string }[];
  /** Tyres without a set. */
  spares: string[];
}

/** The season's events with their sessions. */
export function addEvents(
  demo: Demo,
  places: Tracks,
  series: (typeof seriesTable)['gt'],
  seasonID: string,
  cars: Car[],
) {
  const { add, now } = demo;
  // The index picks the track too, so a series needs as many tracks as there are events. With one
  // too few, `track` is undefined and reading its length throws.
  return events.map((sessions, index) => {
    const track = places[series.tracks[index]];
    // Lap time grows in proportion to track length, measured against the middle track, where the
    // ratio is 1 and `tLap` stays as it is. A track 10 % longer turns 103.2 s into 113.5 s.
    const tPush = round((series.tLap * track.length) / places[series.tracks[1]].length, 1);
    // The event opens 3 h before its first session and closes 5 h after the start of its last, so
    // sessions must stand in time order. The middle one runs from -29 h to +50 h.
    const eventID = add('Event', {
      name: track.name,
      seasonID,
      trackID: track.id,
      trackLayoutIDs: track.layoutIDs,
      NEventSeason: index + 1,
      eventType: 'Race',
      tEventStart: hoursFrom(now, sessions[0].start - 3).toISOString(),
      tEventEnd: hoursFrom(now, sessions[sessions.length - 1].start + 5).toISOString(),
      tLapAverage: tPush,
      DFuel: series.isElectric ? undefined : 0.75,
      contestants: cars.map(({ contestantID, driverIDs, tyreSets, spares }) => ({
        _id: contestantID,
        driverIDs,
        tyreSetIDs: tyreSets.map(({ id }) => id),
        tyreIDs: [...tyreSets.flatMap(({ tyreIDs }) => tyreIDs), ...spares],
      })),
      consumptions: track.layoutIDs.map((trackLayoutID) => ({
        trackLayoutID,
        [series.isElectric ? 'SoCRequired' : 'fuelRequired']: consumptionOf(series.isElectric),
      })),
      referenceLaptimes: [
        {
          trackLayoutID: track.layoutIDs[0],
          calculationMethod: 'TIME',
          referenceLaptime: tPush,
          ...lapTimesOf(tPush),
        },
      ],
      ...perCorner('tyreDefaults', () => ({ pTyreMin: bar(1.5), pTyreStartRun: bar(1.55), pTyreTarget: bar(1.9) })),
      ...perCorner('tyreDefaultsWet', () => ({ pTyreMin: bar(1.6), pTyreStartRun: bar(1.7), pTyreTarget: bar(2) })),
    });
    // `start`, `hours` and `runs` are taken out here so that they are not stored with the session;
    // `runs` is only handed on to the caller.
    const added = sessions.map(({ start, hours, runs, ...session }) => {
      const tSessionStart = hoursFrom(now, start);
      // FP2 starts at -2.25 h and lasts 3.25 h, so it ends one hour from now and is the session in
      // progress.
      const tSessionEnd = hoursFrom(now, start + hours).toISOString();
      const id = add('Session', { ...session, eventID, tSessionStart: tSessionStart.toISOString(), tSessionEnd });
      // The start is handed on as a Date, while the record holds it as ISO text.
      return { id, start: tSessionStart, runs };
    });
    // Needs the ids of all sessions of the event, so it can only follow the loop; they are passed
    // in time order.
    chain(
      demo,
      'Session',
      added.map(({ id }) => id),
    );
    // The first layout is also the one that the reference lap time was stored for, so `tPush` and
    // `trackLayoutID` belong together.
    const { layoutIDs, length, coordinates } = track;
    return { id: eventID, name: track.name, trackLayoutID: layoutIDs[0], length, coordinates, tPush, sessions: added };
  });
}

/**
 * Derived from the return value, so a field added there reaches the callers without a second
 * declaration.
 */
export type DemoEvent = ReturnType<typeof addEvents>[number];
