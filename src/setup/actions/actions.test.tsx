/*
 * Two tests of what a person can do with a finished setup. The first renders the copy button
 * against canned answers and checks the requests it sends, once with the profile update accepted
 * and once with it refused. The second calls setupJson directly, without rendering, and compares
 * the parsed text with the expected object.
 */
import { screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { expect, test } from 'vitest';
import { openScreen } from '../../records/openScreen.tsx';
import type { FlexSetup } from '../runtime/SetupContext.tsx';
import { CopySetupToProfileButton } from './CopySetupToProfileButton.tsx';
import { setupJson } from './SetupJsonExportButton.tsx';

test('a copy joins the setups that the person has now, or goes again', async () => {
  let isRefused = false;
  const { sent } = openScreen(() => <CopySetupToProfileButton carSetupID="a" carSetupTitle="Quali" />, '/x', '/x', {
    CopyCarSetup: { copyCarSetup: { newSetupID: 'copy' } },
    GetPersonInfo: { person: { _id: 'ann', userSetups: [{ _id: 'older' }, { _id: 'newer' }] } },
    // Being a function, this answer is worked out per request, so flipping isRefused changes the
    // outcome for the button that is already on screen.
    UpdateMe: () => (isRefused ? new Error('Not now') : { updateMe: { recordId: 'ann' } }),
  });
  const button = await screen.findByRole('button', { name: 'Copy To Profile' });
  await userEvent.click(button);
  await screen.findByText('Setup copied to profile');
  expect(sent.CopyCarSetup).toEqual([{ srcID: 'a', newTitle: 'Quali', newAuthorID: 'ann' }]);
  // The update carries the whole list, so the setups that were there before must come along or
  // they would be lost.
  expect(sent.UpdateMe).toEqual([{ record: { userSetupIDs: ['older', 'newer', 'copy'] } }]);
  expect(sent.RemoveCarSetup).toBeUndefined();

  isRefused = true;
  await userEvent.click(button);
  await screen.findByText('Unable to copy to profile');
  // The copy was made before the profile was refused, so it has to be removed again.
  expect(sent.RemoveCarSetup).toEqual([{ id: 'copy' }]);
});

test('the file of a setup has its weights summed up and its weather as people read it', () => {
  // massSetup sums to 1260 with 610 in front, which is 48.41 per cent. The zero wheel in massTeam
  // counts as not weighed, so that block stays without totals. TTrack isn't converted.
  const setup = {
    _id: 'a',
    massSetup: { mCarFL: 300, mCarFR: 310, mCarRL: 320, mCarRR: 330 },
    massTeam: { mCarFL: 0, mCarFR: 310, mCarRL: 320, mCarRR: 330 },
    runSheet: { NRun: 3, weather: { TAir: 298.15, TTrack: 300, rHumidity: 0.57, pAmbient: 100_000 } },
  } as unknown as FlexSetup;
  const { name, text } = setupJson(setup);
  expect(name).toMatch(/Run 3 ?\.json$/);
  expect(JSON.parse(text)).toEqual({
    setup: {
      _id: 'a',
      massSetup: { ...setup.massSetup, total: 1260, rWeightF: 48.41269841269841 },
      massTeam: setup.massTeam,
    },
    runsheet: { NRun: 3, weather: { TAir: 25, TTrack: 300, rHumidity: 57, pAmbient: 1000 } },
  });
});
