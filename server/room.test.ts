import Database from 'libsql';
import { expect, test, vi } from 'vitest';
import { runSimulations } from './operations/simulations.ts';
import { Store } from './store.ts';
import { openStore } from './testing/ask.ts';

vi.mock('node:v8', async (load) => ({
  ...(await load<typeof import('node:v8')>()),
  getHeapStatistics: () => ({ heap_size_limit: 250_000 }),
}));

test('nobody fills the memory, readers least of all, and what is full can be emptied', async () => {
  const { add, get, signIn, ask } = openStore();
  const reader = signIn('READ_ONLY');
  const mechanic = signIn('MECHANIC');
  const layout = (length: number) => ({ record: { name: 'x'.repeat(length), authorID: reader } });
  const as = async (role: string, person: string, operation: string, args: object) => {
    signIn(role, {}, person);
    return (await ask(operation, { ...args }, '{ recordId }')).recordId as string;
  };
  const asReader = (operation: string, args: object) => as('READ_ONLY', reader, operation, args);
  const asMechanic = (operation: string, args: object) => as('MECHANIC', mechanic, operation, args);

  // Three characters each, and twenty times as much memory.
  const lists = { record: { authorID: reader, model: Array(1500).fill([]) } };
  await expect(asReader('addFlexLayoutConfig', lists)).rejects.toThrow('memory is full');
  const own = await asReader('addFlexLayoutConfig', layout(60_000));
  await expect(asReader('addFlexLayoutConfig', layout(30_000))).rejects.toThrow('memory is full');
  const tag = await asMechanic('addTag', { record: { label: 'y'.repeat(30_000) } });
  await expect(asMechanic('addTag', { record: { label: 'y'.repeat(20_000) } })).rejects.toThrow('memory is full');
  // What the server writes by itself goes on.
  add('Log', { message: 'z'.repeat(20_000) });
  await expect(asReader('updateFlexLayoutConfig', { _id: own, ...layout(60_001) })).rejects.toThrow('memory is full');
  await asReader('updateFlexLayoutConfig', { _id: own, ...layout(10) });
  expect(get('FlexLayoutConfig', own).name).toBe('x'.repeat(10));
  await asReader('removeFlexLayoutConfig', { _id: own });
  expect(get('Tag', tag)).toBeTruthy();
  await asMechanic('addTag', { record: { label: 'small' } });
});

test('nobody adds so many records at once that all others wait', async () => {
  const { ask, store } = openStore();
  const records = [{ subTasks: Array(50_000).fill({}) }];
  await expect(ask('addJobsMany', { records }, '{ recordIds }')).rejects.toThrow('several steps');
  expect(store.all('Job')).toEqual([]);
});

test('a simulation whose result finds no room fails with the reason', async () => {
  const { add, ask, asker, get, signIn, store } = openStore();
  const end = runSimulations(asker(), 1);
  const chassisSpecID = add('AnySpecification', { type: 'CHASSIS', simulationModels: { canopy: {} } });
  const carSetupID = add('CarSetup', { title: 'x'.repeat(40_000), chassisSpecID });
  signIn('MECHANIC');
  const record = { carSetupID, simType: 'MODEL_REQUEST', status: 'QUEUED' };
  const [first, second] = [
    await ask('addSimResult', { record }, '{ _id: recordId }'),
    await ask('addSimResult', { record }, '{ _id: recordId }'),
  ];
  await expect
    .poll(() => [first, second].map(({ _id }) => get('SimResult', _id).status))
    .toEqual(['COMPLETE', 'FAILED']);
  expect(get('SimResult', second._id).statusMessage).toMatch('memory is full');
  expect(store.size).toBeLessThan(100_000);
  end();
});

test('on a full disk nothing is half written, and people read why', () => {
  const pragma = Database.prototype.pragma;
  const small = vi.spyOn(Database.prototype, 'pragma').mockImplementation(function (this: Database.Database, text) {
    pragma.call(this, 'max_page_count = 20');
    return pragma.call(this, text);
  });
  const store = new Store(':memory:');
  small.mockRestore();
  const write = (id: string, length: number) =>
    store.transaction(() => {
      store.put('Tag', { _id: `${id}1`, name: 'x' });
      store.put('Tag', { _id: `${id}2`, name: 'x'.repeat(length) });
    });
  expect(() => write('a', 1_000_000)).toThrow("The server's disk is full, so nothing was saved.");
  expect([store.all('Tag'), store.size]).toEqual([[], 0]);
  write('b', 10);
  expect(store.all('Tag')).toHaveLength(2);
});
