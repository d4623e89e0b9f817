/*
 * Makes the driven runs of a demo car, each with its run sheet, laps, tyre wear and setup. A loop
 * over events and sessions carries the state from one run to the next: the fuel left, the distance
 * on each tyre set and the clock. For each run, makeRun combines that state with the next entry of
 * a fixed story and answers a finished record without storing it; the loop then stores everything
 * and moves the state on. Events must come oldest first, because story, wear and ids follow their
 * order.
 */
import { perCorner } from '../corners.ts';
import { readingAt } from '../operations/weather-reading.ts';
import { update } from '../write.ts';
import { bar, celsius, chain, type Demo, mm, noise, round } from './add.ts';
import { type Car, consumptionOf, type DemoEvent } from './championship.ts';
import { lapsOf } from './laps.ts';
import { treadAfter, wearMarkersAfter } from './tyres.ts';

/**
 * In milliseconds, the unit in which Date counts.
 */
const MINUTE = 60_000;

/** The story of a car's ten runs: a race, the practice after it, and the practice that is going on. */
const runs = [
  { info: 'Start stint', runDescription: 'Race start, save tyres for the first five laps', set: 2 },
  { info: 'Middle stint', runDescription: 'Double stint on the left tyres', set: 3 },
  { info: 'Final stint', runDescription: 'Push to the flag', set: 4 },
  {
    info: 'Installation, baseline',
    runDescription: 'Systems check, then a long run on the baseline setup',
    driverComments: 'Stable, but lazy in the slow corners.',
    engineerComments: 'Understeer builds up from lap 8.',
    set: 2,
  },
  {
    info: 'Front bar softer',
    runDescription: 'Front anti-roll bar P3 to P2',
    driverComments: 'Better turn-in. A touch nervous in sector 2.',
    engineerComments: 'Keep it. Two tenths in sector 3.',
    set: 2,
  },
  {
    info: 'Ride height -2 mm front',
    runDescription: 'Front ride height 56 to 54 mm',
    driverComments: 'Touches the ground over the crest.',
    problemComments: 'Front splitter worn at the left edge.',
    set: 3,
  },
  {
    info: 'Wing +1',
    runDescription: 'Rear wing position 5 to 6, driver change',
    driverComments: 'More confidence in fast corners.',
    set: 3,
  },
  { info: 'Race fuel', runDescription: 'Full tank, medium tyres', driverComments: 'Heavy, but balanced.', set: 4 },
  {
    info: 'Brake balance test',
    runDescription: 'Balance to the rear by half a percent every five laps',
    problemComments: 'Pedal a little long on the last laps.',
    set: 4,
  },
  { info: 'Quali preparation', runDescription: 'Soft tyres, two push laps at a time', set: 0 },
];

/** What the station beside the track showed when the car left. */
function weather(start: Date, run: number) {
  const { TAir, TTrack, rHumidity, pAmbient, vWind } = readingAt(start);
  // Of the ten runs, numbers 3 and 7 are cloudy.
  const conditions = { ambientCondition: run % 4 === 3 ? 'Cloudy' : 'Sunny', trackCondition: 'Dry' };
  return { TAir, TTrack, rHumidity, pAmbient, vWind, ...conditions };
}

/** Cold when it leaves the garage, hot and worn when it comes back. */
function tyre(tyreID: string, distance: number, length: number, seed: number) {
  // Rounded in bar before it is converted: a noise of 1 gives 1.56 bar. The seeds used here are
  // seed, seed + 1 and seed + 2.
  const pTyreStartRun = bar(round(1.55 + 0.01 * noise(seed), 2));
  const hot = celsius(round(86 + 4 * noise(seed + 1), 0));
  // The three surface values lie 5 above, at and 6 below the hot temperature. Mileage is that
  // before the run, but the tread already includes the run's own distance.
  return {
    tyreID,
    mileagePreRun: distance,
    pTyre: pTyreStartRun,
    pTyreStartRun,
    pTyreTarget: bar(1.9),
    pTyreMinStartRun: bar(1.5),
    pTyrePostRun: bar(round(1.88 + 0.03 * noise(seed + 2), 2)),
    TTyre: celsius(62),
    TTyrePostRun: hot,
    TTyreSurface: [hot + 5, hot, hot - 6].map((value) => round(value, 2)),
    hTyreTread: treadAfter(distance + length),
  };
}

function brakes(run: number, corner: number, isAfter: boolean) {
  // Wear grows by a quarter with each run, so the reading after run 3 (0.75 + 0.25) equals the one
  // before run 4 (1). The brakes thus carry on without a jump from sheet to sheet.
  const worn = run * 0.25 + (isAfter ? 0.25 : 0);
  // At a wear of 1 this is 19.5 - 0.8 = 18.7 mm, used for all four places on the pads.
  const pad = mm(round(19.5 - worn * 0.8, 2));
  // After a run the discs fall from 410 degrees at corner 0 to 320 at corner 3, and the callipers
  // from 128 to 101.
  return {
    hDisc: mm(round(26 - worn * 0.3, 2)),
    hWall: mm(5),
    ...Object.fromEntries(['hPadLTop', 'hPadLBottom', 'hPadRTop', 'hPadRBottom'].map((name) => [name, pad])),
    TDisk: celsius(isAfter ? 410 - 30 * corner : 24),
    TCalliper: celsius(isAfter ? 128 - 9 * corner : 23),
  };
}

interface Run {
  event: DemoEvent;
  sessionID: string;
  /** In its session. */
  NRun: number;
  /** Among all runs of the car, from 0. */
  number: number;
  car: Car;
  start: Date;
  /** Fuel that the last run left in the tank, kg. */
  left: number;
  /** What the tyres have done before, m. */
  distance: number;
}

/** A run sheet as it is stored, and its laps. */
function makeRun({ event, sessionID, NRun, number, car, start, left, distance }: Run) {
  const { isElectric, place } = car;
  const { trackLayoutID } = event;
  // With ten runs to a car, place 0 uses seeds 0 to 9 and place 1 uses 10 to 19, so no two runs
  // share one.
  const seed = number + 10 * place;
  // The number must stay below ten, the length of the story. set is split off because it is only
  // an index; the sheet stores the id of the tyre set instead.
  const { set, ...texts } = runs[number];
  const tyreSet = car.tyreSets[set];
  const energy = isElectric ? 0.98 : round(62 + 1.5 * noise(seed), 1);
  // A car is 0.35 slower for each place and gains 0.06 with each run of the session: place 1 in
  // its second run gets tPush + 0.23. Tyre age is given in laps of this track, and the laps before
  // are reckoned at twenty for each earlier run.
  const laps = lapsOf({
    seed,
    start,
    isElectric,
    energy,
    trackLayoutID,
    tPush: event.tPush + 0.35 * place - 0.06 * NRun,
    tyreAge: distance / event.length,
    lapsBefore: 20 * (NRun - 1),
  });
  // Needs at least one lap, as the end of the run is read from it.
  const last = laps[laps.length - 1];
  const end = new Date(last.tDay);
  const mileage = laps.length * event.length;
  // Laps of an electric car have no mFuelLapEnd, so nothing is left over for its next run.
  const leftAfter = 'mFuelLapEnd' in last ? last.mFuelLapEnd : 0;
  const required = { [isElectric ? 'SoCRequired' : 'fuelRequired']: consumptionOf(isElectric) };
  // Fuel added is the difference to what was left: 62 kg with 4.5 in the tank means 57.5. The tyre
  // seeds are eight apart from run to run; four corners with three seeds each reach only up to 5,
  // so runs don't overlap.
  const record = {
    ...texts,
    sessionID,
    contestantID: car.contestantID,
    teamID: car.runTeamID,
    driverID: car.driverIDs[number % car.driverIDs.length],
    engineerID: car.engineerID,
    tyreSetID: tyreSet.id,
    tyreCompoundTiming: tyreSet.compound,
    NRun,
    NRunTiming: NRun,
    startTimeLTS: start.toISOString(),
    endTimeLTS: end.toISOString(),
    mileage,
    ...(isElectric
      ? { rSOCAdded: energy, TCellMinRunStart: celsius(29), TCellMaxRunStart: celsius(32) }
      : {
          DFuel: 0.75,
          mFuelAdded: round(energy - left, 3),
          dashboard: { mFuelRunStart: energy, mFuelRunEnd: leftAfter },
        }),
    consumptions: [{ trackLayoutID, ...required }],
    weather: weather(start, number),
    laptimeThresholds: {
      bands: [
        { lapType: 'PUSH', upperBound: round(event.tPush + 6, 1) },
        { lapType: 'COOL', upperBound: round(event.tPush + 30, 1) },
      ],
    },
    ...perCorner('tyre', (_, index) => tyre(tyreSet.tyreIDs[index], distance, mileage, seed * 8 + index)),
    ...perCorner('brakePreRunMeasurements', (_, index) => brakes(number, index, false)),
    ...perCorner('brakePostRunMeasurements', (_, index) => brakes(number, index, true)),
    runKPI: {
      TMotorOilLastFlyingLapAverage: celsius(round(104 + 3 * noise(seed), 1)),
      TMotorCoolantLastFlyingLapAverage: celsius(round(88 + 2 * noise(seed + 3), 1)),
      vCarMax: Math.max(...laps.map((lap) => lap.vCarLapMax)),
    },
  };
  // Besides the record, this hands back what the loop needs for the next run.
  return { record, laps, end, mileage, tyreSetID: tyreSet.id, tyreIDs: tyreSet.tyreIDs, left: leftAfter };
}

/** The runs of one car at its events, with laps and setups; answers both ids of each, oldest first. */
export function addRunSheets(demo: Demo, car: Car, events: DemoEvent[], addSetup: (number: number) => string) {
  // Metres by tyre set id. It lives across all sessions and events, so a set that is used again
  // starts with its old mileage.
  const distances: Record<string, number> = {};
  // Its length is also the number of the next run, which picks the entry of the story.
  const added: { id: string; setupID: string }[] = [];
  for (const event of events) {
    for (const session of event.sessions) {
      // The tank is emptied after every session.
      let left = 0;
      const before = added.length;
      // Cars leave four minutes apart: place 0 three minutes into the session, place 1 after
      // seven.
      let start = new Date(session.start.getTime() + (3 + 4 * car.place) * MINUTE);
      for (let NRun = 1; NRun <= session.runs; NRun++) {
        const number = added.length;
        // A set that hasn't run yet starts at 0.
        const distance = distances[car.tyreSets[runs[number].set].id] ?? 0;
        const run = makeRun({ event, sessionID: session.id, NRun, number, car, start, left, distance });
        // Setup and run sheet point at each other. The setup comes first, so that the sheet can be
        // stored with its id, and the update below adds the way back.
        const setupID = addSetup(number);
        const id = demo.add('RunSheet', { ...run.record, setupID });
        for (const lap of run.laps) demo.add('Lap', { ...lap, runSheetID: id });
        update(demo.context, 'CarSetup', setupID, { runSheetID: id });
        distances[run.tyreSetID] = distance + run.mileage;
        // The wear is that after this run, recorded for each tyre of the set at the time the run
        // ended.
        for (const tyreID of run.tyreIDs) {
          const wearMarkers = wearMarkersAfter(distance + run.mileage);
          demo.add('TyreWear', { tyreID, runSheetID: id, date: run.end.toISOString(), wearMarkers });
        }
        left = run.left;
        // The next run starts after the garage time, counted from the end of the last lap: 17
        // minutes for charging, 6 otherwise.
        start = new Date(run.end.getTime() + (car.isElectric ? 17 : 6) * MINUTE);
        added.push({ id, setupID });
      }
      // Only the runs of this session are chained, so no link leads from one session into the
      // next.
      const inSession = added.slice(before).map(({ id }) => id);
      chain(demo, 'RunSheet', inSession);
    }
  }
  return added;
}
