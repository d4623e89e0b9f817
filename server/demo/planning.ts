import { celsius, type Demo, noise, round } from './add.ts';
import { type Car, consumptionOf, type DemoEvent } from './championship.ts';
import type { MasterData } from './master-data.ts';

const sequences = {
  'Long run': ['OUT', 'PREP', ...Array(16).fill('PUSH'), 'IN'],
  'Quali simulation': ['OUT', 'PREP', 'PUSH', 'COOL', 'PUSH', 'IN'],
  Installation: ['OUT', 'IN'],
};

const laps = (types: string[]) => types.map((lapType, index) => ({ NLap: index + 1, lapType }));

export function addLapSequences({ add }: Demo, raceSeriesID: string) {
  for (const [name, types] of Object.entries(sequences)) add('LapSequence', { name, raceSeriesID, laps: laps(types) });
}

/** What the car should do in a session that is still to come. */
export function addRunPlan({ add }: Demo, car: Car, event: DemoEvent, sessionID: string) {
  const types = [sequences['Quali simulation'], sequences['Quali simulation'], sequences.Installation];
  add('RunPlan', {
    title: 'Plan A',
    sessionID,
    contestantID: car.contestantID,
    trackLayoutID: event.trackLayoutID,
    mFuelFullTank: 96,
    fuelRequired: consumptionOf(car.isElectric),
    tLapExpected: { PUSH: event.tPush, OUT: event.tPush + 14, IN: event.tPush + 8, COOL: event.tPush + 22 },
    runs: types.map((sequence, index) => ({
      NRun: index + 1,
      description: index ? 'Second set, same fuel' : 'First set',
      lapSequence: laps(sequence),
      mFuelRefuel: 18,
      tGarageTurnaround: 420,
      tyreSetID: car.tyreSets[index % 2].id,
      selectedDriverID: car.driverIDs[0],
    })),
  });
}

const driveFiles = [
  { type: 'Qualifying lap', status: 'RELEASED', data: { laps: 1, mFuelStart: 22, rGrip: 1 } },
  { type: 'Race stint', status: 'RELEASED', data: { laps: 30, mFuelStart: 96, rGrip: 0.97 } },
  { type: 'Wet lap', status: 'DRAFT', data: { laps: 1, mFuelStart: 40, rGrip: 0.74 } },
];

/** What a simulation of a user's own is told to drive. */
export function addDriveFiles({ add }: Demo, event: DemoEvent, { userEnums }: MasterData) {
  for (const { type, ...file } of driveFiles) {
    const userEnumTypeID = userEnums.USER_ENUM_SIMULATION_DRIVE_FILE_TYPE[type];
    add('SimulationDriveFile', { ...file, name: `${type}, ${event.name}`, eventID: event.id, userEnumTypeID });
  }
}

/** A simulated lap: speed, engine speed and throttle over the distance. */
export function addSimResult(
  { add }: Demo,
  event: DemoEvent,
  run: { id: string; setupID: string },
  requesterID: string,
) {
  const count = 200;
  const time = Array.from({ length: count }, (_, index) => round((event.tPush * index) / count, 2));
  // Three fast parts of different length.
  const speed = time.map((_, index) => round(47 + 19 * Math.sin(index / 11) + 6 * Math.sin(index / 4.3), 2));
  const channels = {
    vCar: ['m/s', speed],
    nEngine: ['rpm', speed.map((value) => Math.round(5200 + (value % 14) * 160))],
    rThrottle: ['%', speed.map((value, index) => (value > (speed[index - 1] ?? 0) ? 100 : 0))],
    sLap: ['m', time.map((_, index) => round((event.length * index) / count, 1))],
  } as const;
  add('SimResult', {
    name: `Quasi-static lap ${round(event.tPush - 0.4 + 0.1 * noise(event.length), 3)} s`,
    simType: 'QUASI_STATIC_LAP',
    simulationService: 'CUSTOM',
    status: 'COMPLETE',
    runSheetID: run.id,
    carSetupID: run.setupID,
    requesterID,
    trackLayoutID: event.trackLayoutID,
    TAmbient: celsius(21),
    pAmbient: 101_300,
    rHumidity: 0.55,
    data: Object.entries(channels).map(([channelName, [unit, channelValue]]) => ({
      channelName,
      unit,
      channelValue,
      channelTime: time,
      isTimeChannel: false,
    })),
  });
}
