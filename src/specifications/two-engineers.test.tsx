/*
 * Tests that the editor merges its own changes with those stored meanwhile by someone else. The
 * screen and the direct `ask` calls work on one store: the screen plays the first engineer, `ask`
 * the second. Each test opens a tab, changes the store behind it, saves on the screen and then
 * checks the stored records. The store is shared by both tests, so each works on the ids of
 * records that it added itself.
 */
import { act, cleanup, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { Route, Routes } from 'react-router';
import { afterEach, expect, test, vi } from 'vitest';
import type { Fields } from '../../server/store.ts';
import { answersOf } from '../../server/testing/answers.ts';
import { openStore } from '../../server/testing/ask.ts';
import { openScreen } from '../records/openScreen.tsx';
import { ChassisSpecEditorPage } from './editor/ChassisSpecEditorPage.tsx';
import { MassPage } from './editor/form-tabs.tsx';
import { DampersPage } from './elements/dampers/DampersPage.ts';

// `vi.hoisted` runs before the imports are evaluated, so modules that call `matchMedia` while
// loading already find this stub.
vi.hoisted(() => {
  globalThis.matchMedia = () => ({ matches: false, addEventListener() {} }) as unknown as MediaQueryList;
});
vi.mock('../ui/domain/LazyTracePlot.tsx', () => ({ LazyTracePlot: () => null }));

const { ask, asker, get } = openStore();
const answers = answersOf(asker());
const addSpec = async (record: Fields): Promise<string> =>
  (await ask('addSpecification', { record }, '{ recordId }')).recordId;
/**
 * Returns the id of the record that holds the change. It can differ from `_id`: a damper shared
 * with a released version is stored as a new record for the draft.
 */
const change = async (_id: string, currentChassisSpecID: string, record: Fields) =>
  (await ask('updateSpecification', { _id, currentChassisSpecID, record }, '{ recordId }')).recordId;

const Editor = () => (
  <Routes>
    <Route element={<ChassisSpecEditorPage />}>
      <Route path="mass" element={<MassPage />} />
      <Route path="dampers" element={<DampersPage />} />
    </Route>
  </Routes>
);
const openTab = (id: string, tab: string) =>
  openScreen(Editor, '/specifications/chassis-specs/:id/*', `/specifications/chassis-specs/${id}/${tab}`, answers);

afterEach(cleanup);

test('two people change one damper that a released version has, too: the draft has both changes', async () => {
  const released = await addSpec({ type: 'CHASSIS', name: 'car' });
  const damperAdjusters = ['bump', 'rebound'].map((name) => ({ name, step: 1 }));
  const damper = await addSpec({ type: 'DAMPER', chassisSpecID: released, name: 'N4', damperAdjusters });
  const release = { chassisSpecID: released, version: '1' };
  const draft = (await ask('releaseChassisSpec', release, '{ iteratedChassisSpec { _id } }')).iteratedChassisSpec._id;
  // Kept from before both edits, to compare with the released version's damper at the end.
  const before = get('AnySpecification', damper).damperAdjusters;

  openTab(draft, 'dampers');
  await userEvent.click(await screen.findByRole('button', { name: 'edit item' }));
  // Each adjuster has its own "Max setting" field, in the order of `damperAdjusters`, so the
  // second one belongs to "rebound".
  const [, rebound] = await screen.findAllByLabelText('Max setting');
  const theirs = [
    { name: 'bump', step: 2 },
    { name: 'rebound', step: 1 },
  ];
  // The dialog is already open and still shows a step of 1 for "bump" when the other engineer
  // stores 2 and a new name.
  const next = await change(damper, draft, { name: 'N4 long', damperAdjusters: theirs });
  await userEvent.type(rebound, '24');
  // More than one "Save" button may be on the screen; the last in document order is clicked.
  await userEvent.click(screen.getAllByRole('button', { name: 'Save' }).at(-1) as HTMLElement);

  const both = [
    { name: 'bump', step: 2 },
    { name: 'rebound', step: 1, maxSetting: 24 },
  ];
  // The merge works within the list: "bump" keeps the other's step of 2, while "rebound" gains the
  // typed 24.
  await waitFor(() => expect(get('AnySpecification', next)).toMatchObject({ name: 'N4 long', damperAdjusters: both }));
  // The draft must name only the other engineer's new record, so saving made no further copy.
  expect(get('AnySpecification', draft).damperSpecIDs).toEqual([next]);
  expect(get('AnySpecification', damper)).toMatchObject({ name: 'N4', damperAdjusters: before });
});

test('what is typed on one tab stays when something is stored on another, and is saved beside it', async () => {
  const car = { name: 'car', version: '1', mass: { base: { mass: 900 } }, measurements: { masses: 'KILOGRAMS' } };
  const id = await addSpec({ type: 'CHASSIS', ...car });
  const { client, sent } = openTab(id, 'mass');
  const field = await screen.findByLabelText<HTMLInputElement>('Driver Mass');
  await userEvent.type(field, '80');
  await ask('addChassisMeasurement', { record: { name: 'splitter', chassisSpecID: id } }, '{ recordId }');
  await change(id, id, { version: '2', mass: { base: { mass: 950 } } });
  // Makes the open screen read the store again while "80" is still unsaved.
  await act(() => client.invalidateQueries());
  // Waiting for 950 proves that the new data has reached the form. Only then does the check that
  // the typed 80 survived mean anything.
  await waitFor(() => expect(screen.getByLabelText<HTMLInputElement>('Base Mass').value).toBe('950'));
  expect(field.value).toBe('80');

  await userEvent.click(screen.getByRole('button', { name: 'Save' }));
  await waitFor(() => expect(get('AnySpecification', id).mass.driver).toEqual({ mass: 80 }));
  expect(get('AnySpecification', id)).toMatchObject({ version: '2', mass: { base: { mass: 950 } } });
  // `toMatchObject` compares the length of arrays, so exactly one update was sent. The stored 950
  // above shows that the save did not write the old 900 back.
  expect(sent.UpdateSpecification).toMatchObject([{ record: { mass: { driver: { mass: 80 } } } }]);
});
