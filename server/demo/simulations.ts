/*
 * Creates simulation results for the last runs of a car, and log lines of the services around
 * them. The results share a common part made from the setup of the run, to which lap channels, a
 * computed outcome or a failure is added. Log lines are dated back from the current time of the
 * demo.
 */
import { lapChannels } from '../operations/simulated-car.ts';
import { outcomeOf, simulatedCar } from '../operations/simulations.ts';
import { celsius, type Demo, noise, round } from './add.ts';
import type { DemoEvent } from './championship.ts';

interface Run {
  id: string;
  setupID: string;
}

/**
 * What was simulated for the newest runs of a car: straight on, in corners, laps on two drive files, and one that has
 * failed. The older of them have fewer.
 */
export function addSimResults(
  { add, context }: Demo,
  event: DemoEvent,
  runs: readonly Run[],
  { driveFileIDs, requesterID }: { driveFileIDs: readonly string[]; requesterID: string },
) {
  // The runs must come oldest first. Place counts within the slice, and length is that of the
  // slice, so the conditions below also hold for a car with fewer than four runs.
  runs.slice(-4).forEach(({ id: runSheetID, setupID: carSetupID }, place, { length }) => {
    const common = {
      runSheetID,
      carSetupID,
      requesterID,
      ...simulatedCar(context, carSetupID),
      simulationService: 'CUSTOM',
      status: 'COMPLETE',
      trackLayoutID: event.trackLayoutID,
      TAmbient: celsius(21),
      pAmbient: 101_300,
      rHumidity: 0.55,
    };
    // Apart from the noise, a push lap of 100 s at place 2 with 1.8 s for race fuel gives 100 -
    // 0.4 + 1.8 - 0.1 = 101.3 s. Later runs gain 0.05 s per place. The top speed is read from the
    // first channel, so lapChannels has to return the speed there.
    const addLap = (simType: string, name: string, slower: number, driveFile: number) => {
      const seed = event.length + place + slower;
      const tLap = round(event.tPush - 0.4 + slower - 0.05 * place + 0.1 * noise(seed), 3);
      const data = lapChannels({ length: event.length, tLap, wave: noise(seed) });
      const refValues = { tLap, vCarMax: Math.max(...(data[0].channelValue as number[])) };
      const simulationDriveFileID = driveFileIDs[driveFile];
      add('SimResult', { ...common, name: `${name} ${tLap} s`, simType, simulationDriveFileID, refValues, data });
    };
    addLap('QUASI_STATIC_LAP', 'Quasi-static lap', 0, 0);
    for (const simType of ['STEADY_STATE_STRAIGHT_LINE', 'STEADY_STATE_LATERAL']) {
      const result = { ...common, simType, simulationService: 'CANOPY' };
      // The outcome is spread last, so its fields win over the common ones.
      add('SimResult', { ...result, ...outcomeOf(context, result) });
    }
    // With four runs, places 0 and 1 stop here with three results. Place 2 gets two more laps and
    // the failure, place 3 only the laps.
    if (place < length - 2) return;
    addLap('QUASI_STATIC_LAP', 'Quasi-static lap, race fuel', 1.8, 1);
    addLap('DYNAMIC_LAP', 'Dynamic lap', 0.3, 0);
    if (place < length - 1)
      add('SimResult', { ...common, simType: 'KINEMATICS', status: 'FAILED', statusMessage: 'No convergence' });
  });
}

/** Minutes ago, and what the services wrote into their logs then */
const lines = [
  [190, 'WEATHER_STATION', 'INFO', 'Station at the pit wall connected'],
  [188, 'CANOPY', 'INFO', 'Simulation STEADY_STATE_STRAIGHT_LINE finished'],
  [171, 'WEATHER_STATION', 'WARNING', 'No wind speed for 30 s'],
  [140, 'CANOPY', 'WARNING', 'Queue longer than 5 simulations'],
  [96, 'CUSTOM_SIMULATION', 'INFO', 'Quasi-static lap stored'],
  [95, 'CUSTOM_SIMULATION', 'ERROR', 'Simulation KINEMATICS: No convergence'],
  [61, 'CANOPY', 'INFO', 'Simulation STEADY_STATE_LATERAL finished'],
  [12, 'WEATHER_STATION', 'CRITICAL', 'Rain sensor has no power'],
] as const;

/**
 * A line of 190 minutes ago gets 08:50 when it is noon. The record is put into the store once more
 * after add, so that updatedAt equals createdAt.
 */
export function addLogLines({ add, context, now }: Demo, userID: string) {
  for (const [minutes, serviceSource, logLevel, message] of lines) {
    const createdAt = new Date(now.getTime() - minutes * 60_000).toISOString();
    const id = add('Log', { serviceSource, logLevel, message, createdAt, userID });
    const line = context.store.get('Log', id);
    if (line) context.store.put('Log', { ...line, updatedAt: createdAt });
  }
}
