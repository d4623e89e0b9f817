/*
 * Follows the BoP of one session through a refused second one, an overwrite and the removal of the
 * session. The steps build on each other in one store.
 */
import { expect, test } from 'vitest';
import { openStore } from '../testing/ask.ts';

test('a session has one BoP, and none outlives it', async () => {
  const { add, ask, store } = openStore();
  const sessionID = add('Session', { name: 'FP1' });
  const create = (name: string) => ask('addBop', { record: { sessionID, name } }, '{ recordId record { name } }');
  const { recordId } = await create('Bulletin 1');
  await expect(create('Bulletin 2')).rejects.toThrow('has a BoP already');
  const record = { sessionID, name: 'Bulletin 3' };
  // No `bopID` is sent, so the record is found by its session: the id stays and the name is
  // replaced.
  expect(await ask('upsertBop', { sessionID, record }, '{ _id name }')).toEqual({ _id: recordId, name: 'Bulletin 3' });
  await ask('removeSession', { _id: sessionID }, '{ recordId }');
  await expect(create('Bulletin 4')).rejects.toThrow('This session does not exist any more');
  await expect(ask('upsertBop', { sessionID, record }, '{ _id }')).rejects.toThrow('does not exist any more');
  expect(store.all('Bop')).toEqual([]);
});
