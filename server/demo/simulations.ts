import { steadyState } from '../operations/simulations.ts';
import type { Fields } from '../store.ts';
import { celsius, type Demo, noise, round } from './add.ts';
import type { DemoEvent } from './championship.ts';

interface Run {
  id: string;
  setupID: string;
}

const POINTS = 200;

interface Lap {
  event: DemoEvent;
  /** Seconds */
  tLap: number;
  seed: number;
}

/** A simulated lap: speed, engine speed and throttle over the distance. */
function lapChannels({ event, tLap, seed }: Lap): Fields[] {
  const time = Array.from({ length: POINTS }, (_, index) => round((tLap * index) / POINTS, 2));
  // Three fast parts of different length.
  const speed = time.map((_, index) =>
    round(47 + 19 * Math.sin(index / 11) + 6 * Math.sin(index / 4.3) + 0.4 * noise(seed) * Math.cos(index / 17), 2),
  );
  const channels = {
    vCar: ['m/s', speed],
    nEngine: ['rpm', speed.map((value) => Math.round(5200 + (value % 14) * 160))],
    rThrottle: ['%', speed.map((value, index) => (value > (speed[index - 1] ?? 0) ? 100 : 0))],
    sLap: ['m', time.map((_, index) => round((event.length * index) / POINTS, 1))],
  } as const;
  return Object.entries(channels).map(([channelName, [unit, channelValue]]) => ({
    ...{ channelName, unit, channelValue },
    channelTime: time,
    isTimeChannel: false,
  }));
}

/**
 * What was simulated for the newest runs of a car: laps on two drive files, a drive along a straight line, and one that
 * has failed. The older of them have fewer.
 */
export function addSimResults(
  { add, context }: Demo,
  event: DemoEvent,
  runs: readonly Run[],
  { driveFileIDs, requesterID }: { driveFileIDs: readonly string[]; requesterID: string },
) {
  runs.slice(-4).forEach(({ id: runSheetID, setupID: carSetupID }, place, { length }) => {
    const common = {
      ...{ runSheetID, carSetupID, requesterID },
      simulationService: 'CUSTOM',
      status: 'COMPLETE',
      trackLayoutID: event.trackLayoutID,
      TAmbient: celsius(21),
      pAmbient: 101_300,
      rHumidity: 0.55,
    };
    const addLap = (simType: string, name: string, slower: number, driveFile: number) => {
      const seed = event.length + place + slower;
      const tLap = round(event.tPush - 0.4 + slower - 0.05 * place + 0.1 * noise(seed), 3);
      const data = lapChannels({ event, tLap, seed });
      const refValues = { tLap, vCarMax: Math.max(...(data[0].channelValue as number[])) };
      const simulationDriveFileID = driveFileIDs[driveFile];
      add('SimResult', { ...common, name: `${name} ${tLap} s`, simType, simulationDriveFileID, refValues, data });
    };
    addLap('QUASI_STATIC_LAP', 'Quasi-static lap', 0, 0);
    const setup = context.store.get('CarSetup', carSetupID);
    add('SimResult', { ...common, simType: 'STEADY_STATE_STRAIGHT_LINE', data: steadyState(setup) });
    if (place < length - 2) return;
    addLap('QUASI_STATIC_LAP', 'Quasi-static lap, race fuel', 1.8, 1);
    addLap('DYNAMIC_LAP', 'Dynamic lap', 0.3, 0);
    if (place < length - 1)
      add('SimResult', { ...common, simType: 'KINEMATICS', status: 'FAILED', statusMessage: 'No convergence' });
  });
}
