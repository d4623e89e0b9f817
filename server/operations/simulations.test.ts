/*
 * Runs the simulation service against a store and checks what it writes into the results. Each
 * test calls open once, which starts the service and leaves its stop function in end for
 * afterEach. Requests are queued through the same operations that clients use, and the tests poll
 * the status, since the service works on its own time. The curves come from invented formulas, so
 * the tests compare tendencies and not measured values.
 */
import { afterEach, expect, test } from 'vitest';
import type { Fields } from '../store.ts';
import { openStore } from '../testing/ask.ts';
import { runSimulations } from './simulations.ts';

/**
 * Does nothing until open replaces it, so that afterEach can call it even if a test fails before
 * that.
 */
let end = () => {};
afterEach(() => end());

/** A car that the service knows, and one whose chassis has no model. */
function open() {
  const opened = openStore();
  const { add, asker } = opened;
  end = runSimulations(asker(), 5);
  const spring = (kSpring: number) => add('AnySpecification', { type: 'ELASTIC', kSpring });
  // An empty canopy object is enough to count as a model.
  const chassis = add('AnySpecification', { type: 'CHASSIS', simulationModels: { canopy: {} } });
  const unknown = add('AnySpecification', { type: 'CHASSIS' });
  const car = (kSpring: number, chassisSpecID = chassis) => {
    // Both front wheels share one spring. The rear isn't given, so the usual values of carOf apply
    // there.
    const corner = { hRide: 0.055, spring: { specificationID: spring(kSpring) } };
    return add('CarSetup', { chassisSpecID, frontLeft: corner, frontRight: corner });
  };
  const request = async (record: Fields) => {
    // The record is spread behind these defaults and can override them, as the test with CUSTOM
    // and COMPLETE does.
    const common = { simulationService: 'CANOPY', status: 'QUEUED' };
    return (await opened.ask('addSimResult', { record: { ...common, ...record } }, '{ recordId }')).recordId as string;
  };
  return { ...opened, chassis, unknown, car, request };
}

const valuesOf = (result: Fields | undefined, name: string): number[] =>
  result?.data.find(({ channelName }: Fields) => channelName === name).channelValue;

test('softer front springs lower the nose at speed, and each kind of simulation has its own curves', async () => {
  const { car, get, request } = open();
  const simulate = async (kSpring: number, simType: string) => {
    const id = await request({ carSetupID: car(kSpring), simType });
    await expect.poll(() => get('SimResult', id)?.status).toBe('COMPLETE');
    return get('SimResult', id);
  };
  const [soft, hard] = [
    await simulate(160_000, 'STEADY_STATE_STRAIGHT_LINE'),
    await simulate(240_000, 'STEADY_STATE_STRAIGHT_LINE'),
  ];
  const noses = [soft, hard].map((result) => valuesOf(result, 'hRideF'));
  // At 10 m/s the downforce takes about 0.2 mm from the nose with either spring, which is equal to
  // three decimals.
  expect(noses[0][0]).toBeCloseTo(noses[1][0], 3);
  // At 88 m/s, the last of the 40 speeds, the nose sinks by about 18 mm with 160,000 N/m and by 12
  // mm with 240,000, so 3 mm leaves room.
  expect(noses[0].at(-1)).toBeLessThan((noses[1].at(-1) ?? 0) - 0.003);
  const cornering = await simulate(160_000, 'STEADY_STATE_LATERAL');
  // gLat is a channel of the lateral simulation only, with one value for each speed.
  expect(valuesOf(cornering, 'gLat')).toHaveLength(40);
});

test('a setup without a model fails with the reason, and its specification may still ask for one', async () => {
  const { car, get, request, store, unknown } = open();
  const failed = await request({ carSetupID: car(200_000, unknown), simType: 'STEADY_STATE_LATERAL' });
  // Names the specification and no setup, so the missing model is no obstacle.
  const model = await request({ specificationID: unknown, simType: 'MODEL_REQUEST' });
  await expect.poll(() => [failed, model].map((id) => get('SimResult', id)?.status)).toEqual(['FAILED', 'COMPLETE']);
  expect(get('SimResult', failed)?.statusMessage).toMatch('no simulation model');
  // The request for a model must not add an error of its own.
  expect(store.where('Log', 'logLevel', 'ERROR')).toHaveLength(1);
});

test('what a program of the team has simulated leaves a line in its log, and the setup as it was', async () => {
  const { ask, car, get, request, store } = open();
  const carSetupID = car(200_000);
  // Kept for the comparison at the end: neither the payload nor the result may count as a change
  // of the setup.
  const { updatedAt } = get('CarSetup', carSetupID) as Fields;
  await ask('addFlattenedSimulationPayload', { carSetupID, record: { a: 1 } }, '{ success }');
  // Arrives complete, so there is nothing to wait for.
  await request({ carSetupID, simulationService: 'CUSTOM', status: 'COMPLETE', name: 'Lap time' });
  expect(store.where('Log', 'serviceSource', 'CUSTOM_SIMULATION')).toMatchObject([{ message: 'Lap time stored' }]);
  expect(get('CarSetup', carSetupID)).toMatchObject({ updatedAt, flattened: { a: 1 } });
});

test('a copied setup is simulated in the air of its run, unless the person has entered another one', async () => {
  const { add, ask, car, get, request, store } = open();
  const sheet = { TAmbient: 301, pAmbient: 98_000, rHumidity: 0.4 };
  // The run sheet calls the temperature TAir, the result calls it TAmbient.
  const runSheetID = add('RunSheet', { weather: { TAir: 301, pAmbient: 98_000, rHumidity: 0.4 } });
  const source = car(200_000);
  await ask('updateCarSetup', { _id: source, record: { runSheetID } }, '{ recordId }');
  const copy = async (sourceSetupID: string): Promise<string> =>
    (await ask('copyCarSetup', { sourceSetupID, newTitle: 'Trial' }, '{ newSetupID }')).newSetupID;
  // A copy of a copy, so the air has to be found across two steps.
  const carSetupID = await copy(await copy(source));
  const simulate = async (air: Fields) => {
    const id = await request({ carSetupID, simType: 'STEADY_STATE_LATERAL', ...air });
    await expect.poll(() => get('SimResult', id).status).toBe('COMPLETE');
    return get('SimResult', id);
  };
  const nothing = { TAmbient: null, pAmbient: null, rHumidity: null };
  expect(await simulate({})).toMatchObject(sheet);
  // Null stands for not entered. Only the temperature is replaced, pressure and humidity still
  // come from the run sheet.
  const warm = await simulate({ ...nothing, TAmbient: 310 });
  expect(warm).toMatchObject({ ...sheet, TAmbient: 310 });
  // The result now holds the values of its last run. Setting them to null while queueing it again
  // has to bring back those of the run sheet, 301 and not 310.
  await ask('updateSimResult', { _id: warm._id, record: { status: 'QUEUED', ...nothing } }, '{ recordId }');
  await expect.poll(() => get('SimResult', warm._id).status).toBe('COMPLETE');
  expect(get('SimResult', warm._id)).toMatchObject(sheet);
  // Nobody has measured any: what was simulated says so all the same.
  store.transaction(() => store.put('RunSheet', { _id: runSheetID }));
  // Without weather the values of MILD_DAY are used and written into the result.
  expect(await simulate({})).toMatchObject({ TAmbient: 293.15, pAmbient: 101_300 });
});

test('only another car makes a result old, and the same car again makes it new', async () => {
  const { add, ask, car, get, request } = open();
  const carSetupID = car(200_000);
  const chassisAssemblyID = add('AnyAssembly', { type: 'CHASSIS' });
  const partInstance = { parentID: chassisAssemblyID, specificationID: add('AnySpecification', { type: 'CUSTOM' }) };
  await ask('updateCarSetup', { _id: carSetupID, record: { chassisAssemblyID } }, '{ recordId }');
  const id = await request({ carSetupID, simType: 'STEADY_STATE_LATERAL' });
  await expect.poll(() => get('SimResult', id).status).toBe('COMPLETE');
  const isOld = async () => (await ask('simResult', { _id: id }, '{ isCarSetupChanged }')).isCarSetupChanged;
  const setup = (record: Fields) => ask('updateCarSetup', { _id: carSetupID, record }, '{ recordId }');
  // The rows build on each other and are compared with the setup as it was simulated. 0.055 is the
  // ride height from then, so the third row is the same car again. The part with a measurement
  // from the fourth row is still there in the last one, whose true therefore doesn't say that
  // locking alone makes a result old.
  for (const [change, isChanged] of [
    [() => setup({ title: 'Wet', setupInfo: 'For rain', info: { setupComments: 'Good' } }), false],
    [() => setup({ frontLeft: { hRide: 0.05 } }), true],
    [() => setup({ frontLeft: { hRide: 0.055 } }), false],
    [() => ask('addPartInstance', { record: { ...partInstance, measurements: [{ value: 3 }] } }, '{ recordId }'), true],
    [() => setup({ isLocked: true }), true],
  ] as const) {
    // The changes are functions so that each starts only when its row is reached.
    await change();
    expect(await isOld()).toBe(isChanged);
  }
});
