/*
 * Checks what clients are told for each kind of timing configuration, and which default a new one
 * gets.
 */
import { expect, test } from 'vitest';
import { openStore } from '../testing/ask.ts';

test('the timing status tells the session of each active configuration, or why it has failed', async () => {
  const { add, ask } = openStore();
  // Times count from now, because the status looks for the session that is on when it is asked:
  // one from `hour(-1)` to `hour(1)` is, one that ended at `hour(-4)` is not.
  const hour = (hours: number) => new Date(Date.now() + hours * 3_600_000).toISOString();
  const eventID = add('Event', {});
  add('Session', { eventID, name: 'Practice', tSessionStart: hour(-5), tSessionEnd: hour(-4) });
  const sessionMatchID = add('Session', { eventID, name: 'Race', tSessionStart: hour(-1), tSessionEnd: hour(1) });
  const stream = { timingURL: 'timing.example', timingPort: 50_000 };
  const running = add('TimingServiceConfig', { eventID, active: true, ...stream });
  const deaf = add('TimingServiceConfig', { eventID, active: true });
  // This one lacks the address as well, but the event is checked first, so that is the reason it
  // gets.
  const lost = add('TimingServiceConfig', { eventID: 'deleted', active: true });
  // Inactive ones are filtered out before anything is checked, so this belongs in neither list.
  add('TimingServiceConfig', { eventID, active: false });
  const fields = 'timingServiceConfigID declaredSession sessionMatchID sessionMatchInfo lastMessage';
  const selection = `{ activeConfigs { ${fields} } failedConfigs { timingServiceConfigID message } }`;
  // `toEqual` minds the order of a list: the failures must come in the order in which their
  // configurations were added.
  expect(await ask('timingServiceStatus', {}, selection)).toEqual({
    activeConfigs: [
      {
        timingServiceConfigID: running,
        sessionMatchID,
        declaredSession: expect.stringMatching(/^SessionName=Race,/),
        sessionMatchInfo: 'Declared by the stream: Race/nPractice: No match/nRace: Match (100%)',
        lastMessage: expect.any(String),
      },
    ],
    failedConfigs: [
      { timingServiceConfigID: deaf, message: expect.stringContaining('address and port') },
      { timingServiceConfigID: lost, message: expect.stringContaining('No event is chosen') },
    ],
  });
});

test('a new timing configuration writes its data, unless it is told not to', async () => {
  const { ask } = openStore();
  const add = (record: object) => ask('addTimingServiceConfig', { record }, '{ recordId record { name writeData } }');
  expect(await add({ name: 'a' })).toEqual({ recordId: expect.any(String), record: { name: 'a', writeData: true } });
  expect(await add({ name: 'b', writeData: false })).toMatchObject({ record: { writeData: false } });
});
