/*
 * Runs tabs of the specification editor against a store that answers their requests, and checks
 * what is stored at once, what waits for Save and what is refused. Each test puts its records into
 * the store, opens a tab through `openTab`, acts as a person would and then looks into the store.
 * Changes by a colleague are made with `ask`, past the open screen. The store is shared by the
 * tests, so they find their records by id.
 */
import { cleanup, screen, waitFor, within } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import type { ComponentType } from 'react';
import { Route, Routes, useLocation } from 'react-router';
import { afterEach, expect, test, vi } from 'vitest';
import type { Fields } from '../../server/store.ts';
import { answersOf } from '../../server/testing/answers.ts';
import { openStore } from '../../server/testing/ask.ts';
import { openScreen } from '../records/openScreen.tsx';
import { ChassisSpecEditorPage } from './editor/ChassisSpecEditorPage.tsx';
import { BrakesPage } from './editor/form-tabs.tsx';
import { PowerUnits } from './elements/powertrain/PowerUnits.tsx';
import { ChassisMeasurementsPage } from './measurement-points/ChassisMeasurementsPage.tsx';
import { RegulationSetsPage } from './regulations/RegulationSetsPage.tsx';
import { CustomSimulationModelsPage } from './simulation-models/CustomSimulationModelsPage.tsx';
import { TrackingSourcesPage } from './tracking-sources/TrackingSourcesPage.tsx';

// Hoisted above the imports, so that a module which calls `matchMedia` while it loads finds this
// one.
vi.hoisted(() => {
  globalThis.matchMedia = () => ({ matches: false, addEventListener() {} }) as unknown as MediaQueryList;
});
// Without it the next test's queries would also find the elements of this one.
afterEach(cleanup);

const { ask, asker, get, add, store } = openStore();

/** The tab of a released version, of which these can still change. */
async function openTab(Tab: ComponentType, record: Fields = {}) {
  // `record` is spread over these fields, so a test gets a draft by passing `released: false`.
  const chassis = { type: 'CHASSIS', name: 'car', version: '1', released: true };
  const id = add('AnySpecification', { ...chassis, ...record });
  // The tab is a child route of the editor page, as it reads the version and the form from around
  // it.
  const Editor = () => (
    <Routes>
      <Route element={<ChassisSpecEditorPage />}>
        <Route path="*" element={<Tab />} />
      </Route>
    </Routes>
  );
  // The id and the word 'tab' fill the pattern: with the id 'x' the path is
  // '/specifications/chassis-specs/x/tab'.
  const path = '/specifications/chassis-specs/:id/*';
  return { id, ...openScreen(Editor, path, path.replace(':id', id).replace('*', 'tab'), answersOf(asker())) };
}

/**
 * Presses the last button of that name, which is the one in the newest row or in a dialog drawn
 * after the page. It waits for the button to appear.
 */
const press = async (name: string | RegExp, around: Pick<typeof screen, 'findAllByRole'> = screen) =>
  userEvent.click((await around.findAllByRole('button', { name })).at(-1) as HTMLElement);

test('a model joins those that a colleague has added meanwhile, and takes an unsaved copy along', async () => {
  const model = { name: 'A', version: '1', endPoint: 'run', serverPort: 80, dataMapping: 'Flat', data: { _id: 1 } };
  const { id } = await openTab(CustomSimulationModelsPage, { customSimulationModels: [model] });
  await press('copy item');
  await screen.findByText('A copy');
  // The last edit button belongs to the copy, which was put at the end of the list.
  await press('edit item');
  const dialog = within(await screen.findByRole('dialog'));
  const port = dialog.getByLabelText('Port');
  await userEvent.clear(port);
  await userEvent.type(port, '81');
  // The selection covers the three letters of 'run', so the typed text replaces them. The slash in
  // front must be gone again in the store.
  await userEvent.type(dialog.getByLabelText('Server Endpoint'), '/run', {
    initialSelectionStart: 0,
    initialSelectionEnd: 3,
  });

  // The colleague's list has B but knows nothing of the copy, which so far exists on this screen
  // alone.
  const theirs = { customSimulationModels: [model, { ...model, name: 'B' }] };
  await ask('updateSpecification', { _id: id, currentChassisSpecID: id, record: theirs }, '{ recordId }');
  await press('Save', dialog);
  const stored = () => get('AnySpecification', id).customSimulationModels;
  await waitFor(() => expect(stored()).toHaveLength(3));
  // Sorted, so that the order of the merged list doesn't matter. The original keeps port 80, and
  // the copy has the edited 81.
  expect(
    stored()
      .map(({ name, serverPort }: Fields) => `${name} ${serverPort}`)
      .sort(),
  ).toEqual(['A 80', 'A copy 81', 'B 80']);
  // An `_id` inside the settings is part of the person's data and has to survive the write.
  expect(stored()[0].data).toEqual({ _id: 1 });
  expect(stored().map(({ endPoint }: Fields) => endPoint)).toEqual(['run', 'run', 'run']);
  // The list on the screen has all of them, and nothing is left to save.
  await screen.findByText('B');
  // 'A' and 'A copy' both match.
  expect(screen.getAllByRole('gridcell', { name: /^A/ })).toHaveLength(2);
});

test('an alias joins those that a colleague has added, and the save of its source leaves them alone', async () => {
  const aliases = ['odometer', 'mileage'].map((aliasString) => add('TrackingSourceAlias', { aliasString }));
  // The source starts with the first alias. The second is stored already, but not linked yet.
  const source = add('TrackingSource', { name: 'RunDistance', sourceIDs: aliases.slice(0, 1) });
  const { sent } = await openTab(TrackingSourcesPage, { trackingSourceIDs: [source] });
  await press('edit item');
  // Its cells are closed on a released version.
  await screen.findByText('odometer');
  // The dialog is open by now and still shows one alias, so its own list is out of date from here
  // on.
  await ask('updateTrackingSource', { _id: source, record: { sourceIDs: aliases } }, '{ recordId }');
  await press('Add tracking source alias');
  await waitFor(() => expect(get('TrackingSource', source).sourceIDs).toHaveLength(3));
  // The two known aliases keep their places, and the new one comes third.
  expect(get('TrackingSource', source).sourceIDs.slice(0, 2)).toEqual(aliases);
  await press('Save');
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());
  // Adding the alias and pressing Save come to one update of the source between them. A second
  // would mean that Save had written the list again.
  expect(sent.UpdateTrackingSource).toHaveLength(1);
});

test('a measurement point is stored when its cell was changed, and not when it was left', async () => {
  const point = add('ChassisMeasurement', { name: 'splitter', displayName: 'Splitter' });
  const { sent } = await openTab(ChassisMeasurementsPage, { chassisMeasurementIDs: [point] });
  const name = await within(await screen.findByRole('grid')).findByRole('textbox', { name: 'Name' });
  // Focus and leave without typing: this must send nothing.
  await userEvent.click(name);
  await userEvent.tab();
  await userEvent.type(name, '2');
  await userEvent.tab();
  await waitFor(() => expect(get('ChassisMeasurement', point).name).toBe('splitter2'));
  // The whole list of requests is compared: there is one, from the real change, and it holds the
  // changed field without the display name.
  expect(sent.UpdateChassisMeasurement).toEqual([{ id: point, record: { name: 'splitter2' } }]);
});

test('a new measurement point is described without the mouse', async () => {
  const { id } = await openTab(ChassisMeasurementsPage);
  // Focused and pressed by key, so that the test never depends on a click.
  (await screen.findByRole('button', { name: 'Add' })).focus();
  await userEvent.keyboard('{Enter}');
  // The focus has to move into the new row by itself. Its text must be selected as well, or typing
  // would add to 'new' instead of replacing it.
  await waitFor(() => expect(document.activeElement).toHaveProperty('value', 'new'));
  await userEvent.keyboard('splitter{Tab}Splitter{Tab}');
  // Looked up through the chassis, which also proves that the new point was linked to it.
  const stored = () => get('ChassisMeasurement', get('AnySpecification', id).chassisMeasurementIDs[0]);
  await waitFor(() => expect(stored()).toMatchObject({ name: 'splitter', displayName: 'Splitter' }));

  // From the end of a row Tab leads into the next one, past the bin.
  await press('Add');
  await waitFor(() => expect(document.activeElement).toHaveProperty('value', 'new'));
  // Back to the name in the first row, with the second row waiting below.
  screen.getByDisplayValue('splitter').focus();
  // Four Tabs have to reach a field of the second row. Another stop on the way would put the text
  // elsewhere.
  await userEvent.keyboard('{Tab}{Tab}{Tab}{Tab}diffuser{Tab}');
  await screen.findByDisplayValue('diffuser');
});

test('a model is asked for a power unit that is stored: only then is there a place for it', async () => {
  // A draft, with one unit that is stored already.
  await openTab(PowerUnits, { released: false, powerUnits: [{ name: 'V8' }] });
  await press('Add Power Unit');
  await userEvent.type(screen.getAllByLabelText(/^Name/).at(-1) as HTMLElement, 'V6');
  // The last import button is that of the new unit, which isn't stored yet: a message has to come
  // in place of the dialog.
  await press(/Import Canopy Model$/);
  await screen.findByText(/save the power unit/);
  expect(screen.queryByRole('dialog')).toBeNull();
  await press('Save');
  await screen.findByText('Saved');
  // The form takes over what was stored a moment after that is told.
  await waitFor(async () => {
    // Each retry presses again, since a press that comes too early opens no dialog.
    await press(/Import Canopy Model$/);
    expect(screen.getByRole('dialog')).toBeTruthy();
  });
});

test('a model that the search has put out of sight is not imported', async () => {
  await openTab(PowerUnits, { released: false, powerUnits: [{ name: 'V8' }] });
  await press(/Import Canopy Model$/);
  await userEvent.click(await screen.findByRole('checkbox', { name: 'Select Baseline car' }));
  const search = within(screen.getByRole('dialog')).getByRole('textbox', { name: 'Search' });
  // The search hides the row that was just ticked.
  await userEvent.type(search, 'low');
  await waitFor(() => expect(screen.queryByRole('checkbox', { name: 'Select Baseline car' })).toBeNull());
  expect(screen.getByRole('button', { name: 'Import' })).toHaveProperty('disabled', true);
  // The tick outlives the search: once the row is back, Import works without another click on it.
  await userEvent.clear(search);
  await waitFor(() => expect(screen.getByRole('button', { name: 'Import' })).toHaveProperty('disabled', false));
});

test('a new row without a name is not stored from another tab, either', async () => {
  // Chooses the tab by the address, so that a click on the editor's tabs swaps the page while the
  // form around it stays. The path from `openTab` ends in 'tab', so the regulation sets come
  // first.
  const Tabs = () => (useLocation().pathname.endsWith('brakes') ? <BrakesPage /> : <RegulationSetsPage />);
  const { id } = await openTab(Tabs, { released: false, regulationSets: [{ name: 'Sprint' }] });
  await press('Add Regulation Set');
  await userEvent.click(screen.getByRole('tab', { name: 'Brakes' }));
  // A valid change on another tab, so that Save has something to store while the page with the
  // nameless row is out of sight.
  await userEvent.type(await screen.findByLabelText('Min %'), '46');
  await press('Save');
  await screen.findByText('A regulation set needs a name');
  // The refusal holds for the whole save: the new row hasn't reached the store.
  expect(get('AnySpecification', id).regulationSets).toHaveLength(1);

  await userEvent.click(screen.getByRole('tab', { name: 'Regulation Sets' }));
  // The last name field is that of the added row, which is still there after the change of tabs.
  await userEvent.type((await screen.findAllByLabelText('Name')).at(-1) as HTMLElement, 'GT3');
  await press('Save');
  await waitFor(() =>
    expect(get('AnySpecification', id).regulationSets).toMatchObject([{ name: 'Sprint' }, { name: 'GT3' }]),
  );
});

test('a row that was stored without a name keeps nobody from saving', async () => {
  // The nameless row comes from the store and not from this person, so unlike the one in the test
  // before it must not block the save.
  const { id } = await openTab(BrakesPage, { released: false, regulationSets: [{ name: '' }] });
  await userEvent.type(await screen.findByLabelText('Min %'), '46');
  await press('Save');
  await waitFor(() => expect(get('AnySpecification', id).rBrakeBias).toEqual({ minValue: 46 }));
});

test('a released version gets another tracking source, which needs a name', async () => {
  // Released, as `openTab` makes it by default.
  const { id } = await openTab(TrackingSourcesPage);
  await press('Add tracking source');
  const dialog = within(await screen.findByRole('dialog'));
  // Nothing happens as long as it has none.
  await press('Save', dialog);
  // The dialog is still the same one, so the Save without a name has not closed it.
  await userEvent.type(dialog.getByLabelText('Name'), 'Engine hours');
  await userEvent.type(dialog.getByLabelText('Display Decimals'), '1');
  await userEvent.type(dialog.getByLabelText('Description'), 'By the ECU');
  await press('Save', dialog);
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());
  // Found by the id of the chassis, which shows that the source belongs to it. The decimals were
  // typed as text and have to arrive as a number.
  const stored = store.where('TrackingSource', 'chassisSpecID', id);
  expect(stored).toMatchObject([{ name: 'Engine hours', NDecimals: 1, description: 'By the ECU' }]);
});
