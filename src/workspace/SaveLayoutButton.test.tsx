/*
 * Runs the save button through three saves against faked server operations, signed in as ann. The
 * array items plays the server's table: the add handler appends to it, the update handler changes
 * it, and the list handler answers from it. Each case starts from a layout that must not be
 * overwritten, so the first save adds a copy and the later ones update that copy.
 */
import { screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { expect, test } from 'vitest';
import { config_default } from '../frame/base/settings.ts';
import { openScreen } from '../records/openScreen.tsx';
import { FlexLayoutContextProvider } from './FlexLayoutContextProvider.tsx';
import { SaveLayoutButton } from './SaveLayoutButton.tsx';

const model = { global: {}, borders: [], layout: { type: 'row', id: 'row', children: [] } };

test.each([
  { from: 'somebody else has left on this machine', shown: { _id: 'ofBob', authorID: 'bob' }, version: '1' },
  { from: 'is an example', shown: { _id: '' }, version: '1' },
  { from: 'is published', shown: { _id: 'ofBob', authorID: 'bob', isPublic: true }, version: '2' },
])('a layout that $from is saved as one’s own once, and changed from then on', async ({ shown, version }) => {
  const layout = { name: 'Plots', version: '1', model, intendedFor: 'KPI', isPublic: false };
  const items = [{ ...layout, authorID: '', ...shown }];
  config_default.set('KPI-layoutConfig', items[0]);
  const { sent } = openScreen(
    () => (
      <FlexLayoutContextProvider intendedFor="KPI">
        <SaveLayoutButton />
      </FlexLayoutContextProvider>
    ),
    '/kpi',
    '/kpi',
    {
      // An entry with a falsy _id is left out of the list, so the button finds nothing known under
      // it and saves a copy.
      GetFlexLayoutConfigForIntention: () => ({ flexLayoutConfigs: { items: items.filter(({ _id }) => _id) } }),
      AddFlexLayoutConfig({ record }: { record: typeof layout }) {
        items.push({ ...record, _id: 'ofAnn', authorID: 'ann' });
        return { addFlexLayoutConfig: { recordId: 'ofAnn' } };
      },
      UpdateFlexLayoutConfig({ record }: { record: typeof layout }) {
        // The copy is the second entry, after the one that items starts with, so this handler
        // works only once AddFlexLayoutConfig has run.
        items[1].model = record.model;
        return { updateFlexLayoutConfig: { recordId: 'ofAnn' } };
      },
    },
  );
  // An administrator sees the layouts of all.
  config_default.set('security.jwt', `a.${btoa(JSON.stringify({ sub: 'ann', role: 'MECHANIC' }))}.c`);

  const save = await screen.findByRole('button', { name: 'Save config' });
  await userEvent.click(save);
  // Only the published case expects another version than '1', and only there does a dialog ask for
  // it. Backspace removes the last character in the field before the 2 is typed.
  if (version !== layout.version) {
    await userEvent.type(await screen.findByLabelText('Version:'), `{Backspace}${version}`);
    await userEvent.click(screen.getByRole('button', { name: /Save|Submit/ }));
  }
  await waitFor(() =>
    expect(sent.AddFlexLayoutConfig).toMatchObject([{ record: { name: 'Plots', version, isPublic: false } }]),
  );
  // The next click has to wait until the copy is remembered under its new id, or it could start
  // from the old layout and add a second copy.
  await waitFor(() => expect(config_default.get('KPI-layoutConfig')).toMatchObject({ _id: 'ofAnn', version }));
  await userEvent.click(save);
  await waitFor(() => expect(sent.UpdateFlexLayoutConfig).toMatchObject([{ id: 'ofAnn' }]));
  // Checked after the update has arrived, so a second copy made by that save would be counted
  // here.
  expect(sent.AddFlexLayoutConfig).toHaveLength(1);

  // On another machine, a panel more.
  items[1].model = { ...model, borders: [{}] as never };
  // The refetch now brings a model that differs from the remembered one, so the button asks first.
  // Agreeing skips that check and sends the second update.
  await userEvent.click(save);
  await userEvent.click(await screen.findByRole('button', { name: 'Save mine' }));
  await waitFor(() => expect(sent.UpdateFlexLayoutConfig).toHaveLength(2));
});
