import { expect, test } from 'vitest';
import type { Fields } from './store.ts';
import { openStore } from './testing/ask.ts';
import { setPassword } from './token.ts';

test('who may change what', async () => {
  const { add, signIn, ask } = openStore();
  const [own, other] = ['Own', 'Other'].map((name) => add('Team', { name }));
  const runSheets: Fields = {
    free: add('RunSheet', { contestantID: 'c1' }),
    own: add('RunSheet', { teamID: own }),
    other: add('RunSheet', { teamID: other }),
    locked: add('RunSheet', { isLocked: true }),
  };
  const assemblyID = add('AnyAssembly', { type: 'CHASSIS' });
  const setupID = add('CarSetup', { teamID: other, chassisAssemblyID: assemblyID });
  const personID = add('Person', { name: 'x', role: 'DRIVER', teamID: own });
  const edit = (runSheet: string, record: Fields = { runDescription: 'x' }) =>
    ['updateRunSheet', { _id: runSheets[runSheet], record }] as const;
  const person = (record: Fields) => ['updatePerson', { _id: personID, record }] as const;
  const cases: [role: string, call: readonly [string, Fields], refused?: string, more?: Fields][] = [
    ['MECHANIC', edit('free')],
    ['MECHANIC', edit('own')],
    ['MECHANIC', edit('other'), 'may not edit this run sheet'],
    ['MECHANIC', edit('free'), 'may not edit', { editableContestantIDs: ['c2'] }],
    ['SETUP_REVIEWER', edit('free'), 'may not edit'],
    ['SETUP_REVIEWER', edit('own')],
    ['DRIVER', edit('free'), 'may not edit'],
    ['DRIVER', edit('free', { info: 'x' })],
    ['READ_ONLY', edit('free', { info: 'x' }), 'role does not allow'],
    ['READ_ONLY', ['updateMe', { record: { acronym: 'x' } }]],
    ['READ_ONLY', ['addFlexLayoutConfig', { record: { name: 'x' } }]],
    ['READ_ONLY', ['removeFlexLayoutConfig', { _id: add('FlexLayoutConfig', {}) }], 'role does not allow'],
    ['READ_ONLY', ['incrementRunSheet', { prevRunSheetID: runSheets.free }], 'role does not allow'],
    ['MANAGEMENT', ['addRunSheet', { record: { contestantID: 'c1' } }], 'may not start a run'],
    ['SETUP_REVIEWER', ['addRunSheet', { record: { contestantID: 'c1' } }]],
    ['MECHANIC', ['incrementRunSheet', { prevRunSheetID: runSheets.other }], 'may not start a run'],
    ['MECHANIC', ['incrementRunSheet', { prevRunSheetID: runSheets.own }]],
    ['MECHANIC', ['addJob', { record: { runSheetID: runSheets.other } }], 'another team'],
    ['MECHANIC', ['addJob', { record: { runSheetID: runSheets.own } }]],
    ['DRIVER', ['scrapManyTyres', { tyreIDs: [] }], 'role does not allow'],
    ['ADMIN', edit('other')],
    ['ADMIN', edit('locked'), 'is locked'],
    ['MECHANIC', edit('locked', { isLocked: false })],
    ['DRIVER', edit('locked', { isLocked: false }), 'may not edit this run sheet'],
    ['MECHANIC', ['removeRunSheet', { _id: runSheets.free }], 'role does not allow'],
    ['CAR_ENGINEER', ['updateCarSetup', { _id: setupID, record: { title: 'x' } }], 'may not edit this setup'],
    ['CAR_ENGINEER', ['addPartInstance', { record: { parentID: assemblyID } }], 'may not edit this setup'],
    ['CAR_ENGINEER', ['addCarSetup', { record: { runSheetID: runSheets.other } }], 'may not edit this run sheet'],
    ['CAR_ENGINEER', ['unclaimCarSetup', { carSetupID: setupID }], 'may not edit this setup'],
    ['MANAGEMENT', person({ name: 'y', role: 'DRIVER', teamID: own })],
    ['MANAGEMENT', person({ role: 'ADMIN' }), 'Only an administrator'],
    ['MANAGEMENT', ['addPerson', { record: { name: 'z', role: 'ADMIN' } }], 'Only an administrator'],
    ['CHIEF_ENGINEER', person({ name: 'y' }), 'role does not allow'],
    ['MANAGEMENT', ['resetPassword', { username: 'x' }], 'role does not allow'],
    ['DRIVER', ['addTeam', { record: { name: 'x' } }], 'role does not allow'],
  ];
  for (const [role, [operation, args], refused, more] of cases) {
    signIn(role, { teamID: own, ...more });
    const answer = ask(operation, args, '{ __typename }');
    const title = `${role} ${operation} ${JSON.stringify(args)}`;
    if (refused) await expect(answer, title).rejects.toThrow(refused);
    else await expect(answer, title).resolves.toBeTruthy();
  }
});

test("a person's own update leaves the rights that it sends back, and passwords need the old one", async () => {
  const { store, get, signIn, ask } = openStore();
  const me = signIn('MECHANIC', { username: 'me' });
  store.transaction(() => setPassword(store, me, 'old'));
  await ask(
    'updateMe',
    { record: { name: 'New', isTimeTrackerAdmin: true, editableContestantIDs: ['c'] } },
    '{ recordId }',
  );
  expect(get('Person', me)).toMatchObject({ name: 'New', role: 'MECHANIC' });
  expect(get('Person', me).isTimeTrackerAdmin).toBeUndefined();
  const change = (oldPassword: string) =>
    ask('setPassword', { username: 'me', oldPassword, newPassword: 'new' }, '{ success }');
  await expect(change('wrong')).rejects.toThrow('old password is wrong');
  await change('old');
  expect((await ask('login', { username: 'me', password: 'new' }, '{ token }')).token).toBeTruthy();
});
