/*
 * Mounts three fields of one record inside a live view, types into them and reads what reaches the
 * edit queue. The queue is shared and keeps growing through the test, so the later check skips the
 * edit made earlier.
 */
import { render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { beforeEach, expect, test, vi } from 'vitest';
import { editQueue } from '../api/edits/edits.ts';
import { nameOf } from '../api/edits/record-path.ts';
import { createLive } from '../frame/base/createLive.tsx';
import { config_default } from '../frame/base/settings.ts';
import { createRecordField } from './createRecordField.tsx';

const setup = { _id: 's1', frontLeft: { suspension: { aCamber: -3 } }, mBallasts: { 'front.left': 5 } };
const { LiveProvider, useLive } = createLive<{ setup?: typeof setup }>({});
const SetupField = createRecordField({
  kind: 'UpdateCarSetupMutation',
  testid: 'setupfield',
  useView: useLive,
  recordOf: (view) => view.setup,
  isEditable: () => true,
});

beforeEach(() => {
  // A request that never settles keeps the edits in the queue, where the test can read them.
  vi.stubGlobal('fetch', () => new Promise(() => {}));
  config_default.set('security.jwt', `a.${btoa(JSON.stringify({ sub: 'ann', role: 'ADMIN' }))}.c`);
});

test('a value is stored in its own form, together with what it makes meaningless, and what gives nothing is refused', async () => {
  // Flips the sign both ways, so the stored -3 shows as 3 and a typed 4 is stored as -4. Anything
  // above 9 gives undefined.
  const converter = {
    fromServer: (value: unknown) => -Number(value),
    toServer: (value: unknown) => (Number(value) > 9 ? undefined : -Number(value)),
  };
  render(
    <LiveProvider view={{ setup }}>
      <SetupField name="frontLeft.suspension.aCamber" type="number" converter={converter} isForwarded />
      <SetupField name="mBallasts.front.left" groupPath="mBallasts" type="number" />
      <SetupField
        name="frontLeft.damper.manufacturer"
        type="text"
        below={(maker) => ({ 'frontLeft.damper.spec': null, 'frontLeft.damper.adjusters[1].value': `of ${maker}` })}
      />
    </LiveProvider>,
  );
  const camber = screen.getByTestId<HTMLInputElement>('setupfield-frontLeft.suspension.aCamber');
  expect(camber.value).toBe('3');
  // The key in the record is itself 'front.left': with the group path, what follows "mBallasts."
  // is one key and not two steps.
  expect(screen.getByTestId<HTMLInputElement>('setupfield-mBallasts.front.left').value).toBe('5');
  const type = async (text: string) => {
    await userEvent.clear(camber);
    await userEvent.type(camber, text);
    await userEvent.tab();
  };
  // For 10 the converter gives undefined, so the save ends in `onError` before anything is queued.
  await type('10');
  expect(editQueue.edits).toEqual([]);
  await type('4');
  expect(editQueue.edits).toMatchObject([{ id: 's1', value: -4, isForwarded: true, text: '4' }]);

  await userEvent.type(screen.getByTestId('setupfield-frontLeft.damper.manufacturer'), 'KW');
  await userEvent.tab();
  // The field's own value comes first, then the entries of `below` in their order. They are built
  // from the value to store, hence 'of KW'.
  expect(editQueue.edits.slice(1).map(({ path, value }) => [nameOf(path), value])).toEqual([
    ['frontLeft.damper.manufacturer', 'KW'],
    ['frontLeft.damper.spec', null],
    ['frontLeft.damper.adjusters[1].value', 'of KW'],
  ]);
});
