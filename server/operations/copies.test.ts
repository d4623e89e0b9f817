/*
 * Checks what a copy of a run or setup takes along and what it leaves behind. The first test holds
 * the table in FIELDS against the input types of the schema; the others split runs, send them to
 * another car and copy setups, then read the new records from the store. Copies are stored like
 * any other record, so later calls in a test can build on the results of earlier ones.
 */
import { isInputObjectType } from 'graphql';
import { expect, test } from 'vitest';
import type { Fields } from '../store.ts';
import { openStore } from '../testing/ask.ts';
import { FIELDS } from './copies.ts';

test('each field of what is copied belongs to the car, the run or the moment', () => {
  const { schema } = openStore();
  // An empty text splits into one empty string, which the filter drops.
  const names = (type: string) => Object.values(FIELDS[type]).flatMap((text) => text.split(/\s+/).filter(Boolean));
  // Types whose input isn't named CreateOne and the type: AnyAssembly is looked up as
  // CreateOneAssemblyInput, whereas CarSetup needs no entry for CreateOneCarSetupInput.
  const inputs: Record<string, string> = {
    AnyAssembly: 'CreateOneAssembly',
    CarInfo: 'CarInfo',
    RunPlanRun: 'RunPlanRun',
  };
  // A star covers every name that isn't listed, so nothing could be missing from such a type.
  for (const type of Object.keys(FIELDS).filter((type) => !names(type).includes('*'))) {
    const input = schema.getType(`${inputs[type] ?? `CreateOne${type}`}Input`) ?? schema.getType(`${type}Input`);
    const written = isInputObjectType(input) ? Object.keys(input.getFields()) : [];
    // Names that may be missing from FIELDS without failing the test.
    const derived = ['_id', 'nestedPartInstanceIDs', 'partInstanceIDs', 'subAssemblyIDs'];
    // If no input type were found, the list would be empty and the next check would pass without
    // having compared anything.
    expect(written.length, type).toBeGreaterThan(0);
    expect(
      written.filter((name) => !names(type).includes(name) && !derived.includes(name)),
      type,
    ).toEqual([]);
    // A name listed under two kinds would count twice here. In the lookup built from FIELDS the
    // later kind would silently replace the earlier one.
    expect(names(type).length, type).toBe(new Set(names(type)).size);
  }
});

test('a split run fills its tank once, and a run for another car leaves driver and tyres behind', async () => {
  const { add, get, ask } = openStore();
  const sessionID = add('Session', {});
  const [own, other] = ['own', 'other'].map((name) => add('Contestant', { name, teamID: `team ${name}` }));
  const run = {
    sessionID,
    contestantID: own,
    NRun: 1,
    NRunTiming: 1,
    runDescription: 'Long run',
    weather: { TAir: 295 },
    driverID: 'driver',
    tyreSetID: 'set',
    tyreFL: { tyreID: 'tyre', pTyreTarget: 190_000, pTyrePostRun: 188_000 },
    mFuelAdded: 61,
    driverComments: 'Fine',
    dashboard: { mFuelRunStart: 61, mFuelRunEnd: 55 },
  };
  const first = add('RunSheet', run);
  const laps = [1, 2].map((NLapRun) =>
    add('Lap', { runSheetID: first, NLapRun, tLapMax: 90, fuelConsumptionThisLap: 3 }),
  );
  // The second lap begins the new run. The first lap used 3 of the 61 at the start, so the new run
  // starts with 58 and still ends with 55.
  const second = (await ask('splitRunSheet', { runSheetID: first, lapID: laps[1] }, '{ _id }'))._id;
  expect(get('RunSheet', second)).toMatchObject({
    mFuelRunStart: 58,
    mFuelRunEnd: 55,
    driverID: 'driver',
    tyreSetID: 'set',
    weather: { TAir: 295 },
    runDescription: 'Long run',
    tyreFL: { tyreID: 'tyre', pTyreTarget: 190_000 },
  });
  // toMatchObject ignores additional fields, so what must be left behind needs a check of its own.
  expect(get('RunSheet', second).tyreFL).not.toHaveProperty('pTyrePostRun');

  const send = async (contestantID: string): Promise<Fields> => {
    const to = { contestantID, sessionID, sourceRunSheetID: first };
    return get('RunSheet', (await ask('insertRunIntoSession', to, '{ newRunSheetID }')).newRunSheetID);
  };
  const sent = await send(other);
  expect(sent).toMatchObject({ runDescription: 'Long run', teamID: 'team other', tyreFL: { pTyreTarget: 190_000 } });
  // The driver and the tyre set belong to the car that the run came from, the fuel added and the
  // comments to the moment.
  for (const name of ['driverID', 'tyreSetID', 'mFuelAdded', 'driverComments']) expect(sent).not.toHaveProperty(name);
  // Now the other car has a driver and a tyre of its own. The next run sent to it must take these
  // up and join them with the sent target pressure inside the same tyreFL.
  await ask(
    'updateRunSheet',
    { _id: sent._id, record: { driverID: 'second', tyreFL: { tyreID: 'b' } } },
    '{ recordId }',
  );
  const next = { driverID: 'second', tyreFL: { tyreID: 'b', pTyreTarget: 190_000 } };
  expect(await send(other)).toMatchObject(next);
});

test("a setup that is sent to another car is built of that car's parts, which nobody has weighed yet", async () => {
  const { store, add, get, ask } = openStore();
  const specificationID = add('AnySpecification', { type: 'CUSTOM', name: 'upright' });
  const place = { specificationID, readingLocation: 'FRONT_LEFT' };
  const weighed = { mCarFL: 320, mCarTotal: 1300, rWeightF: 0.49 };
  const [own, other, bare] = ['own', 'other', 'bare'].map((name) => {
    const contestantID = add('Contestant', { name, chassisIDs: [add('Chassis', { reference: `Car ${name}` })] });
    const parentID = add('AnyAssembly', { type: 'CHASSIS', name, reference: name });
    if (name === 'own') add('AnyAssembly', { type: 'SUB_ASSEMBLY', name: 'Nose', reference: name, parentID });
    const partID = add('Part', { reference: name, specificationID });
    // The bare car gets undefined, and with it neither a built-in part nor a setup. Only its
    // chassis record, its run sheet and a spare part exist.
    const value = { own: 5, other: 1 }[name];
    if (value) add('PartInstance', { ...place, parentID, partID, measurements: [{ idx: 0, value }] });
    const massSetup = { ...weighed, rWeightFTarget: 0.48 };
    const setupID = value && add('CarSetup', { contestantID, chassisAssemblyID: parentID, massSetup });
    return { partID, setupID, runSheetID: add('RunSheet', { contestantID }) };
  });
  const partsAfter = async (targetRunSheetID: string) => {
    const to = { sourceSetupID: own.setupID, newTitle: 'copy', targetRunSheetID };
    const { newSetupID } = await ask('copyCarSetup', to, '{ newSetupID }');
    const { chassisAssemblyID, massSetup } = get('CarSetup', newSetupID);
    // Measured weights stay only if the copy is for the same car, as spreading false adds nothing.
    // The target is part of the setup and comes along to each car.
    expect(massSetup).toEqual({ ...(targetRunSheetID === own.runSheetID && weighed), rWeightFTarget: 0.48 });
    return store.where('PartInstance', 'parentID', chassisAssemblyID);
  };
  // The 5 is the value set on the source car. The other car has 1 in the same place, yet its copy
  // must show 5 on its own part.
  const adjusted = { ...place, measurements: [{ value: 5 }] };
  expect(await partsAfter(own.runSheetID)).toMatchObject([{ ...adjusted, partID: own.partID }]);
  expect(await partsAfter(other.runSheetID)).toMatchObject([{ ...adjusted, partID: other.partID }]);
  const [unknown] = await partsAfter(bare.runSheetID);
  expect(unknown).toMatchObject(adjusted);
  expect(unknown).not.toHaveProperty('partID');
  // It has no build yet that it could be named after.
  expect(get('AnyAssembly', unknown.parentID)).toMatchObject({ name: 'Car bare', reference: 'Car bare' });
  // The sub-assembly comes along from the source car, but its reference changes from 'own' to that
  // of the new car.
  expect(store.where('AnyAssembly', 'parentID', unknown.parentID)).toMatchObject([
    { name: 'Nose', reference: 'Car bare' },
  ]);
});

test('a car that gets the setup of another one has the parts of that run, or of the one before', async () => {
  const { store, add, get, ask } = openStore();
  const specificationID = add('AnySpecification', { type: 'CUSTOM', name: 'gearbox' });
  const [own, other] = ['8', '7'].map((startNumber) => add('Contestant', { startNumber }));
  // Gives each setup a build with a single part, whose reference tells later which setup a gearbox
  // came from.
  const setup = (contestantID: string, reference: string) => {
    const chassisAssemblyID = add('AnyAssembly', { type: 'CHASSIS' });
    const partID = add('Part', { reference, specificationID });
    add('PartInstance', { parentID: chassisAssemblyID, partID, specificationID, readingLocation: 'SINGLE' });
    return add('CarSetup', { contestantID, chassisAssemblyID });
  };
  const [sessionID, nextEvent] = ['2026-05-02', '2026-06-06'].map((tSessionStart) => add('Session', { tSessionStart }));
  // Runs are chained through prevRunSheetID. Left without a setupID, a run such as the third has
  // no setup to take parts from.
  const run = (prevRunSheetID?: string, setupID?: string) =>
    add('RunSheet', { contestantID: own, sessionID, prevRunSheetID, setupID });
  const foreign = setup(other, "7's");
  const unlinked = add('RunSheet', { contestantID: own, sessionID: nextEvent });
  const first = run(undefined, setup(own, 'old'));
  const second = run(first, setup(own, 'exchanged'));
  const third = run(second);
  const fourth = run(third, foreign);
  // Made last, for no run or none that is left.
  setup(own, 'of a profile');

  // Copies the other car's setup for a run and tells which gearbox ended up in it. Each call adds
  // a setup to the store, so the order of the checks below matters.
  const gearboxAfter = async (targetRunSheetID: string) => {
    const to = { sourceSetupID: foreign, newTitle: 'copy', targetRunSheetID };
    const { newSetupID } = await ask('copyCarSetup', to, '{ newSetupID }');
    const [{ partID }] = store.where('PartInstance', 'parentID', get('CarSetup', newSetupID).chassisAssemblyID);
    return get('Part', partID).reference;
  };
  // The fourth run has the other car's setup and the third has none, so the parts come from the
  // second.
  expect(await gearboxAfter(fourth)).toBe('exchanged');
  // The run's own setup counts, even though a later run has a newer gearbox.
  expect(await gearboxAfter(first)).toBe('old');
  // No link leads from this run to an earlier one. It still gets the gearbox from the car's runs
  // in the session before, not that of the setup made last.
  expect(await gearboxAfter(unlinked)).toBe('exchanged');
  // The setup that was made last is now that of the first run.
  expect(await gearboxAfter(third)).toBe('exchanged');
  expect(await gearboxAfter(second)).toBe('exchanged');
});
