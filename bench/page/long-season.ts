/*
 * Fills the stores with one car and a row of past runs, as a bench needs them. Records that are
 * already there serve as templates: their `_id` is taken off and the rest is spread into what
 * `create` writes. The car is built once, and then each run gets a setup, a copy of the car and a
 * run sheet that refer to one another. All writes share one transaction, and the ids of the last
 * run are returned for the caller to work on.
 */
import { copyAssembly } from '../../server/operations/assemblies.ts';
import type { openServer } from '../../server/server.ts';
import type { Stored } from '../../server/store.ts';
import { create, update } from '../../server/write.ts';

/**
 * Only the first 300 of these, 20 times 15, go into the car; the others just fill the store.
 */
const PARTS = 5000;
const ASSEMBLIES = 20;
const PARTS_EACH = 15;
const RUNS_OF_SESSION = 10;

/** A car of 300 parts, beside thousands in the stores, after so many runs. Each run has a copy of it. */
export function addLongSeason(server: ReturnType<typeof openServer>, runs: number) {
  const { store } = server;
  const [admin] = store.where('Person', 'username', 'admin');
  const context = { ...server, claims: { sub: admin._id, role: 'ADMIN' }, address: '' };
  // `setupID` is taken out here so that no new run sheet inherits the setup of the template.
  const [{ _id: _, setupID, ...run }] = store.where('RunSheet', 'info', 'Quali preparation');
  const { _id: __, ...setup } = store.get('CarSetup', setupID) as Stored;
  const { _id: ___, ...session } = store.get('Session', run.sessionID) as Stored;
  const { _id: chassisID, ...chassis } = store.get('AnyAssembly', setup.chassisAssemblyID) as Stored;
  const [{ _id: ____, ...instance }] = store.where('PartInstance', 'parentID', chassisID);
  const { _id: _____, ...part } = store.get('Part', instance.partID) as Stored;
  return store.transaction(() => {
    const partIDs = Array.from({ length: PARTS }, (_, index) => {
      const reference = `Part ${`${index}`.padStart(4, '0')}`;
      return create(context, 'Part', { ...part, reference, displayName: reference })._id;
    });
    const car = create(context, 'AnyAssembly', { ...chassis, name: 'Long season', carSetupID: undefined });
    for (let place = 0; place < ASSEMBLIES; place++) {
      const assembly = create(context, 'AnyAssembly', {
        type: 'SUB_ASSEMBLY',
        name: `Assembly ${place + 1}`,
        parentID: car._id,
        chassisSpecID: chassis.chassisSpecID,
      });
      // Place 1 takes the parts 15 to 29, so no part is in two assemblies.
      for (const partID of partIDs.slice(place * PARTS_EACH, (place + 1) * PARTS_EACH))
        create(context, 'PartInstance', { ...instance, partID, parentID: assembly._id });
    }
    let latest = car;
    let sessionID = '';
    let runSheet = run as Stored;
    const start = Date.now() - runs * 3_600_000;
    for (let place = 0; place < runs; place++) {
      // Places 0, 10 and 20 open a new session; place 13 is run 4 of the second one.
      if (place % RUNS_OF_SESSION === 0) sessionID = create(context, 'Session', session)._id;
      const numbers = { NRun: (place % RUNS_OF_SESSION) + 1, NRunTiming: (place % RUNS_OF_SESSION) + 1 };
      // Runs begin an hour apart and last half an hour, so the last one began an hour ago.
      const times = [0, 1_800_000].map((after) => new Date(start + place * 3_600_000 + after).toISOString());
      runSheet = create(context, 'RunSheet', {
        ...run,
        ...numbers,
        sessionID,
        mileage: 80_000,
        startTime: times[0],
        endTime: times[1],
        // Its laps stay behind, and nobody has deleted them.
        prevRunSheetID: undefined,
        nextRunSheetID: undefined,
        drivenLapCount: 0,
      });
      const own = { title: `Run ${place + 1}`, runSheetID: runSheet._id, chassisAssemblyID: undefined };
      const copy = create(context, 'CarSetup', { ...setup, ...own });
      // The setup has to exist first, because the copy carries its id. The setup gets the id of
      // its car afterwards, and the run sheet that of its setup.
      latest = copyAssembly(context, car._id, { carSetupID: copy._id });
      update(context, 'CarSetup', copy._id, { chassisAssemblyID: latest._id });
      runSheet = update(context, 'RunSheet', runSheet._id, { setupID: copy._id });
    }
    return { context, assemblyID: latest._id, runSheetID: runSheet._id, setupID: runSheet.setupID as string };
  });
}
