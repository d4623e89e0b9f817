/*
 * Checks the head of the sheet from several sides: the notices for each role, the behaviour when
 * reading fails, the rights of readers, the order of versions, the title made from a run and the
 * results of formulas. The notice is rendered alone with a fixed runtime. The tests of the whole
 * sheet go through openScreen, with answers listed by the name of the operation.
 */
import { QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { render, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import type { CalculationVars } from '../../../api/generated/types.ts';
import { config_default } from '../../../frame/base/settings.ts';
import { openScreen } from '../../../records/openScreen.tsx';
import { CarModelSheet } from '../../pages/CarModelSheet.tsx';
import { defaultSetupRuntime, type FlexSetup, SetupRuntimeStaticProvider } from '../../runtime/SetupContext.tsx';
import { isSetupSheetEditable } from '../../runtime/setup-rights.ts';
import { carSheetCalculations } from './carSheetCalculations.ts';
import { type ChassisVersion, isReleased, versionsOf } from './chassis-versions.ts';
import { runTitle } from './run-title.ts';
import { SetupClaimNotice } from './SetupClaimNotice.tsx';

/**
 * The label of the button follows the sentence without a space, because textContent joins the
 * texts of neighbouring elements as they are.
 */
const claim = 'This setupSheet has no team assigned. If this belongs to your team, you can claim it.Claim SetupSheet';
const role = 'Your account role needs to be car engineer, chief engineer or admin to be able to edit setupSheets.';
const own = 'You can only edit the setupSheets you created.';
const team = 'This setup sheet belong to an other team.';

// Each row has the role and team of the user, the fields that say whose setup it is, and the whole
// expected text. The first two rows differ only in the user's team: without one there is no offer
// to claim.
test.each([
  ['ADMIN', undefined, {}, ''],
  ['ADMIN', 'red', {}, claim],
  ['ADMIN', 'red', { teamID: 'red', isLocked: true }, 'Not editable'],
  ['CHIEF_ENGINEER', 'red', { teamID: 'blue' }, `Not editable${team}`],
  ['CAR_ENGINEER', 'red', { teamID: 'red', engineerID: 'ben' }, ''],
  ['CAR_ENGINEER', 'red', { teamID: 'blue', engineerID: 'ben' }, `Not editable${own}${team}`],
  ['DRIVER', 'red', { teamID: 'blue' }, `Not editable${role}${team}`],
])('%s of team %s is told about the setup %o', (role, team, owner, told) => {
  // The login is read from this token, whose middle part holds the user, role and team. It has to
  // be set before the next lines, since isSetupSheetEditable gets only the setup and not the user.
  config_default.set('security.jwt', `a.${btoa(JSON.stringify({ sub: 'ann', role, team }))}.c`);
  const carSetup = { _id: 's1', ...owner } as unknown as FlexSetup;
  const runtime = { ...defaultSetupRuntime, carSetup, userCanEdit: isSetupSheetEditable(carSetup) };
  const { container } = render(
    <QueryClientProvider client={new QueryClient()}>
      <SetupRuntimeStaticProvider value={runtime}>
        <SetupClaimNotice />
      </SetupRuntimeStaticProvider>
    </QueryClientProvider>,
  );
  // Compares the whole text, so a reason too many fails the test just like a missing one.
  expect(container.textContent).toBe(told);
});

test('a setup that cannot be read is not called missing, and its sheet stays when reading it again fails', async () => {
  let isOut = true;
  const setup = { _id: 's1', title: 'Quali', setupSheetStyle: 'TATUUS_T421' };
  const { client } = openScreen(() => <CarModelSheet setupID="s1" />, '/x', '/x', {
    GetSetupSheetStyleForSetupSheetPage: { carSetup: setup },
    // A function, so that isOut is looked at on each request and the connection can fail and
    // return within one test. The query for the sheet's style succeeds throughout.
    GetCarSetup: () => (isOut ? new Error('No connection') : { carSetup: setup }),
  });
  await screen.findByText('Unable to connect to the database.');
  // A failed reading must not look like a setup that doesn't exist.
  expect(screen.queryByText('Setup not found.')).toBeNull();

  isOut = false;
  await client.invalidateQueries({ queryKey: ['GetCarSetup'] });
  const title = await screen.findByDisplayValue('Quali');
  expect(screen.queryByText('Unable to connect to the database.')).toBeNull();

  isOut = true;
  await client.invalidateQueries({ queryKey: ['GetCarSetup'] });
  await screen.findByText('Unable to connect to the database.');
  // The element found before the second failure must still be in the document. Searching for the
  // title again would also succeed if the sheet had been torn down and rebuilt.
  expect(title.isConnected).toBe(true);
});

test('who may only read a setup chooses no other specification for it', async () => {
  // The setup isn't locked, so what disables the select is the missing right of the role.
  const setup = { _id: 's1', title: 'Quali', setupSheetStyle: 'TATUUS_T421' };
  const answers = { GetSetupSheetStyleForSetupSheetPage: { carSetup: setup }, GetCarSetup: { carSetup: setup } };
  openScreen(() => <CarModelSheet setupID="s1" />, '/x', '/x', answers, 'ann', 'MECHANIC');
  await screen.findByText('Quali');
  // If the select were missing, this would be undefined and the test would fail too.
  expect(document.querySelector<HTMLSelectElement>('select[name=chassisSpec]')?.disabled).toBe(true);
});

test('the latest release comes first, and an empty date is none anywhere in the world', () => {
  const version = (name: string, releaseDate: string | null, released = false) =>
    ({ _id: name, version: name, releaseDate, released }) as ChassisVersion;
  // Deliberately unsorted. 'draft' and 'empty' both sort as 0, and since sorting is stable they
  // keep the order they have here.
  const iterations = [
    version('draft', null),
    version('old', '2024-02-01T00:00:00.000Z'),
    version('empty', '1970-01-01T00:00:00.000Z'),
    version('new', '2026-02-01T00:00:00.000Z'),
  ];
  const sorted = versionsOf({ name: 'car', iterationIDs: [], rootSpecificationID: null, iterations });
  expect(sorted.map(({ _id }) => _id)).toEqual(['new', 'old', 'draft', 'empty']);
  expect(sorted.map(isReleased)).toEqual([true, true, false, false]);
});

test('a setup is named after its run, as far as that is known', () => {
  const season = { _id: 's', name: '2024', raceSeries: { _id: 'r', name: 'F3' } };
  const session = { _id: 'p', shortName: 'FP1', event: { _id: 'e', name: 'Monza', season } };
  // The two run numbers differ to show where each goes: NRunTiming becomes "Run 3" and NRun
  // becomes "Data: 4". The second title lacks the start number and the data part, along with their
  // separators.
  const run = { _id: 'a', session, contestant: { _id: 'c', startNumber: '7' }, NRunTiming: 3, NRun: 4 };
  type Run = Parameters<typeof runTitle>[0];
  expect(runTitle(run as Run)).toBe('F3 - 2024 - Monza -\n  FP1 - #7 - Run 3 (Data: 4 )');
  expect(runTitle({ ...run, contestant: null, NRun: null } as Run)).toBe('F3 - 2024 - Monza -\n  FP1 - Run 3');
});

// In order: a number, 0.05 * 2; an error, since the setup has no rear; an object, which can't be
// shown; and no formula at all.
test.each([
  ['return setup.front.hRide * 2', 0.1],
  ['return setup.rear.hRide.x', 'Calculation Error'],
  ['return setup.front', 'Calculation Error'],
  [null, 'Calculation Error'],
])('the calculation %s gives %s', (functionString, result) => {
  const setup = { front: { hRide: 0.05 } } as FlexSetup;
  expect(carSheetCalculations.calculate({ functionString } as CalculationVars, setup)).toBe(result);
});
