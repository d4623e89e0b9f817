/*
 * Adds what is planned around the demo's driving: named lap sequences, the run plans for a
 * practice and a qualifying, and drive files for simulations. Lap types are written as plain lists
 * of strings, and one helper numbers them both for the stored sequences and for the runs of a
 * plan. The run plans join fixed descriptions with the car's tyre sets, drivers and consumption.
 * Car, event and master data have to exist first, because the records take their ids from them.
 */
import { corners } from '../corners.ts';
import { type Demo, round } from './add.ts';
import { type Car, consumptionOf, type DemoEvent, lapTimesOf } from './championship.ts';
import type { MasterData } from './master-data.ts';

/**
 * A long run comes to 19 laps: out, prep, 16 push laps and in. The keys are also the values that
 * Planned.sequence accepts, and addRunPlans reads this table for electric cars too.
 */
const sequences = {
  'Long run': ['OUT', 'PREP', ...Array(16).fill('PUSH'), 'IN'],
  'Quali simulation': ['OUT', 'PREP', 'PUSH', 'COOL', 'PUSH', 'IN'],
  Installation: ['OUT', 'IN'],
};

/**
 * Lap numbers start at 1: ['OUT', 'IN'] becomes lap 1 OUT and lap 2 IN.
 */
const laps = (types: string[]) => types.map((lapType, index) => ({ NLap: index + 1, lapType }));

/** What the cars without a tank drive. */
const electricSequences = {
  'Duel lap': ['OUT', 'PREP', 'QUALI', 'IN'],
  'Race stint with attack': [
    'OUT',
    ...Array(8).fill('PUSH'),
    ...Array(4).fill('ATTACK'),
    ...Array(6).fill('PUSH'),
    'IN',
  ],
};

export function addLapSequences({ add }: Demo, raceSeriesID: string, isElectric: boolean) {
  for (const [name, types] of Object.entries(isElectric ? electricSequences : sequences))
    add('LapSequence', { name, raceSeriesID, laps: laps(types) });
}

/**
 * A run in short form. addRunPlans translates sequence, wait, set, refuel, before and after; the
 * other keys go into the stored run under their own names, so a new key ends up in the record
 * unless it is taken out there.
 */
interface Planned {
  description: string;
  sequence: keyof typeof sequences;
  /** Minutes in the garage before it */
  wait: number;
  /**
   * Index into the car's tyreSets, from 0. Runs with the same number share a set.
   */
  set: number;
  /** kg; the share of a charge for a car without a tank */
  refuel: number;
  priority?: string;
  setupChanges?: string;
  backgroundColor?: string;
  /**
   * Names of action items. Each must be a key of the master data's enum, or its item is left
   * without an id.
   */
  before?: string[];
  after?: string[];
}

const qualifying: Planned[] = [
  { description: 'First set', sequence: 'Quali simulation', wait: 4, set: 0, refuel: 18, priority: 'PRIO1_MAXIMUM' },
  { description: 'Second set, same fuel', sequence: 'Quali simulation', wait: 7, set: 1, refuel: 14 },
  { description: 'In case of a red flag', sequence: 'Installation', wait: 7, set: 0, refuel: 6, priority: 'PRIO4_LOW' },
];

/** Of the practice that is going on: three are driven, and the last one doesn't fit any more. */
const practice = (garage: number): Planned[] => [
  {
    description: 'Race fuel, medium tyres',
    sequence: 'Long run',
    wait: 3,
    set: 4,
    refuel: 62,
    priority: 'PRIO2_HIGH',
    before: ['Measure pressures', 'Check ride heights'],
    after: ['Download data'],
  },
  {
    description: 'Brake balance, half a percent every five laps',
    sequence: 'Long run',
    wait: garage,
    set: 4,
    refuel: 52,
  },
  {
    description: 'Two push laps at a time',
    sequence: 'Long run',
    wait: garage,
    set: 0,
    refuel: 52,
    priority: 'PRIO3_MEDIUM',
  },
  {
    description: 'Qualifying trim',
    sequence: 'Quali simulation',
    wait: 3 * garage,
    set: 1,
    refuel: 12,
    priority: 'PRIO1_MAXIMUM',
    backgroundColor: '#fde68a',
    setupChanges: 'Rear wing 6 to 5, front ride height 54 to 56 mm',
    before: ['Measure pressures'],
  },
  {
    description: 'Long run for the second driver, if there is time',
    sequence: 'Long run',
    wait: 4 * garage,
    set: 3,
    refuel: 60,
    priority: 'PRIO4_LOW',
    after: ['Measure pressures', 'Download data'],
  },
];

/** What the car should do in the practice that is on, and in the qualifying that follows. */
export function addRunPlans(demo: Demo, car: Car, event: DemoEvent, { userEnums }: MasterData) {
  // Sessions are taken by position: the second is the practice, the third the qualifying. An event
  // needs at least three.
  const [, running, next] = event.sessions;
  const named = userEnums.USER_ENUM_RUN_PLANNER_ACTION_ITEM;
  const items = (names: string[] = []) => names.map((name) => ({ _id: named[name], name }));
  // A battery is charged in percent.
  const amount = car.isElectric ? 100 : 1;
  // A value of 0.025 becomes 2.5 for a battery and stays 0.025 for a tank.
  const perLap = Object.entries(consumptionOf(car.isElectric));
  const fuelRequired = Object.fromEntries(perLap.map(([type, value]) => [type, round(value * amount, 3)]));
  // Waits turn from minutes into seconds, 4 into 240. An electric car is refilled to 98 whatever
  // refuel says. Tyre ids are matched to corners by position, so both lists must keep the same
  // order. Keys in more are spread last and win.
  const addPlan = (title: string, sessionID: string, runs: Planned[], more?: object) =>
    demo.add('RunPlan', {
      title,
      sessionID,
      contestantID: car.contestantID,
      trackLayoutID: event.trackLayoutID,
      mFuelFullTank: 96,
      runs: runs.map(({ sequence, wait, set, refuel, before, after, ...run }, index) => ({
        ...run,
        NRun: index + 1,
        lapSequence: laps(sequences[sequence]),
        tWaitBeforeRun: 60 * wait,
        fuelDrainedBeforeRun: car.isElectric || index === 0,
        mFuelRefuel: car.isElectric ? 98 : refuel,
        tyreSetID: car.tyreSets[set].id,
        ...Object.fromEntries(corners.map((corner, place) => [`tyre${corner}ID`, car.tyreSets[set].tyreIDs[place]])),
        // The practice goes on where the one before has ended.
        selectedDriverID: car.driverIDs[(index + 1) % car.driverIDs.length],
        actionItemsPreRun: items(before),
        actionItemsPostRun: items(after),
      })),
      ...more,
    });
  // The garage time, 17 or 6 minutes, equals the pause that addRunSheets leaves between driven
  // runs; change both together.
  addPlan('Plan A', running.id, practice(car.isElectric ? 17 : 6), car.isElectric ? { fuelRequired } : {});
  addPlan('Plan A', next.id, qualifying, { fuelRequired, tLapExpected: lapTimesOf(event.tPush - 0.4) });
}

const driveFiles = [
  { type: 'Qualifying lap', status: 'RELEASED', data: { laps: 1, mFuelStart: 22, rGrip: 1 } },
  { type: 'Race stint', status: 'RELEASED', data: { laps: 30, mFuelStart: 96, rGrip: 0.97 } },
  { type: 'Wet lap', status: 'DRAFT', data: { laps: 1, mFuelStart: 40, rGrip: 0.74 } },
];

/** What a simulation of a user's own is told to drive. Answers the ids. */
export const addDriveFiles = ({ add }: Demo, event: DemoEvent, { userEnums }: MasterData) =>
  driveFiles.map(({ type, ...file }) => {
    // The type serves as key into the enum and as the start of the file's name, so it is split off
    // from the rest of the record.
    const userEnumTypeID = userEnums.USER_ENUM_SIMULATION_DRIVE_FILE_TYPE[type];
    return add('SimulationDriveFile', { ...file, name: `${type}, ${event.name}`, eventID: event.id, userEnumTypeID });
  });
