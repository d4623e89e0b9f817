import type { Demo } from './add.ts';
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

/** What a simulation of a user's own is told to drive. Answers the ids. */
export const addDriveFiles = ({ add }: Demo, event: DemoEvent, { userEnums }: MasterData) =>
  driveFiles.map(({ type, ...file }) => {
    const userEnumTypeID = userEnums.USER_ENUM_SIMULATION_DRIVE_FILE_TYPE[type];
    return add('SimulationDriveFile', { ...file, name: `${type}, ${event.name}`, eventID: event.id, userEnumTypeID });
  });
