import { mkdirSync, writeFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import type { Stored } from '../store.ts';
import type { Demo } from './add.ts';

const HEADER = 'tDay,messageType,startNumber,driver,NLapSession,tLapMax,lapType,tSectorsTiming,vCarSectors';

const pitMark = ({ BPitOut, BPitIn }: Stored) => (BPitOut ? '1' : BPitIn ? '2' : '0');

/** The laps of a session as the timing software writes them, to try the import with. It lies beside the records. */
export function writeTimingFile({ context: { store } }: Demo, sessionID: string, files: string | undefined) {
  // A server that keeps its records nowhere has no folder either.
  if (!files || files.startsWith(':')) return;
  const lines = store.where('RunSheet', 'sessionID', sessionID).flatMap((run) => {
    const startNumber = store.get('Contestant', run.contestantID)?.startNumber;
    const driver = store.get('Person', run.driverID)?.acronym ?? '';
    return store
      .where('Lap', 'runSheetID', run._id)
      .map((lap) =>
        [
          ...[lap.tDay, 'carLap', startNumber, driver, lap.NLapSession, lap.tLapMax, pitMark(lap)],
          ...[lap.tSectorsTiming.join('|'), lap.vCarSectors.join('|')],
        ].join(),
      );
  });
  const folder = dirname(files);
  mkdirSync(folder, { recursive: true });
  // Every line begins with its time.
  writeFileSync(join(folder, 'timing.csv'), `${[HEADER, ...lines.sort()].join('\n')}\n`);
}
