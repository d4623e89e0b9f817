/*
 * Checks with prepared answers how a run gets its setup: through the copy button, with or without
 * a setup to replace, and through the modal for adding one. The tree of an event's runs is tested
 * directly on its function. `openScreen` takes answers by operation name and returns `sent`, which
 * holds the variables of each mutation sent. An operation that is undefined there was not sent.
 */
import { cleanup, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { type ComponentProps, useState } from 'react';
import { expect, test } from 'vitest';
import { openScreen } from '../../records/openScreen.tsx';
import { RunSheetContextProvider } from '../../runs/data/RunSheetContext.tsx';
import { setupsOfRuns } from '../../runs/setup-trees.ts';
import { defaultSetupRuntime, type FlexSetup, SetupRuntimeStaticProvider } from '../../setup/runtime/SetupContext.tsx';
import { AddSetupModal } from './AddSetupModal.tsx';
import { CopyPreviousSetupButton } from './CopyPreviousSetupButton.tsx';

const run = { _id: 'run', contestantID: 'car', prevRunSheetID: 'before' };
const setupOfRunBefore = { runSheet: { setup: { _id: 'quali', title: 'Quali' } } };

/** The button in a run that has the setup "Race", or none. */
function openButton(answers: Parameters<typeof openScreen>[3], setupID?: string) {
  const value = { runSheet: { ...run, setupID }, session: { prevSessionID: 'FP1' }, laps: [], loading: false };
  // The setup is given in two places because the button reads both: the id from the run sheet, to
  // check that the question still fits, and the title from the runtime, to name what is replaced.
  const carSetup = setupID ? ({ _id: setupID, title: 'Race' } as FlexSetup) : undefined;
  const runtime = { ...defaultSetupRuntime, carSetup };
  const Screen = () => (
    <RunSheetContextProvider value={value as unknown as ComponentProps<typeof RunSheetContextProvider>['value']}>
      <SetupRuntimeStaticProvider value={runtime}>
        <CopyPreviousSetupButton />
      </SetupRuntimeStaticProvider>
    </RunSheetContextProvider>
  );
  // The answers of a test come last, so they can take the place of the successful copy given here.
  return openScreen(Screen, '/x', '/x', { CopyCarSetup: { copyCarSetup: { newSetupID: 'copy' } }, ...answers });
}

/**
 * The button is disabled until the previous setup has been read, so a click straight after opening
 * would do nothing.
 */
const enabledButton = () =>
  waitFor(() => {
    const button = screen.getByRole<HTMLButtonElement>('button', { name: 'Copy Previous' });
    expect(button.disabled).toBe(false);
    return button;
  });

test('a run takes over the setup of the run before, else the last that the car had in the session before', async () => {
  const earlier = (NRunTiming: number, id?: string) => ({ _id: `r${id}`, NRunTiming, setup: id ? { _id: id } : null });
  // Run 3 is the latest but has no setup, so it is passed over. Run 2 comes next, and its "second"
  // is expected rather than "first" of run 1.
  const runSheets = { items: [earlier(3), earlier(2, 'second'), earlier(1, 'first')] };
  const GetRunSheetsFromPreviousSessionForCopySetupFromPreviousButton = { runSheets };
  // In the first round both sources have a setup, and the run before wins. In the second its setup
  // is null, which leaves the session before.
  for (const [before, expected] of [
    [setupOfRunBefore, 'quali'],
    [{ runSheet: { setup: null } }, 'second'],
  ] as const) {
    const { sent } = openButton({
      GetRunSheetInfoForCopySetupFromPreviousButton: before,
      GetRunSheetsFromPreviousSessionForCopySetupFromPreviousButton,
    });
    // The button disables itself while it works, so a double click must still lead to a single
    // copy. The comparison with a list of one entry would fail on a second.
    await userEvent.dblClick(await enabledButton());
    await waitFor(() => expect(sent.CopyCarSetup).toEqual([{ srcID: expected, targetRunSheetID: 'run' }]));
    expect(sent.RemoveCarSetup).toBeUndefined();
    // Otherwise the button of the first round would still be on the page, and the search by role
    // would find two.
    cleanup();
  }
});

test('the setup that a run has is deleted only after the question, and only when there is a copy', async () => {
  // The answer below reads this at each call, so one screen can go from a refused copy to a
  // successful one.
  let isRefused = true;
  const { sent } = openButton(
    {
      GetRunSheetInfoForCopySetupFromPreviousButton: setupOfRunBefore,
      CopyCarSetup: () => (isRefused ? new Error('Not now') : { copyCarSetup: { newSetupID: 'copy' } }),
    },
    'race',
  );
  const button = await enabledButton();
  await userEvent.click(button);
  const question = await screen.findByText(/takes the place of/);
  expect(question.textContent).toMatch(/Quali.*Race/);
  await userEvent.click(screen.getByRole('button', { name: 'Cancel' }));
  // Asking and cancelling must send neither a copy nor a removal.
  expect(sent).toEqual({});

  await userEvent.click(button);
  await userEvent.click(await screen.findByRole('button', { name: 'Replace and delete' }));
  await screen.findByText('Unable to copy the previous setup');
  // The refused copy throws inside `replace`, before the removal is reached, so the run keeps the
  // setup it has.
  expect(sent.RemoveCarSetup).toBeUndefined();

  // The refusal also skips the line that closes the question. It is still open, and can be
  // confirmed again without another click on "Copy Previous".
  isRefused = false;
  await userEvent.click(await screen.findByRole('button', { name: 'Replace and delete' }));
  await waitFor(() => expect(sent.RemoveCarSetup).toEqual([{ id: 'race' }]));
});

test('of the runs of an event, only those with a setup of a current specification can be chosen', () => {
  const session = { _id: 's', name: 'Free Practice 1', shortName: 'FP1' };
  // `NRunTiming` is one above `NRun` so that the label shows which number goes where: `NRun` 1
  // becomes "Run 2 (1)".
  const runOf = (NRun: number, more: object) => ({
    _id: `r${NRun}`,
    NRun,
    NRunTiming: NRun + 1,
    session,
    contestant: { _id: 'c', startNumber: '7' },
    ...more,
  });
  // One run for each case: a usable setup, no setup, and a setup whose specification is
  // decommissioned.
  const items = [
    runOf(1, { setupID: 'a', setup: {} }),
    runOf(2, { setupID: null }),
    runOf(3, { setupID: 'b', setup: { chassisSpec: { decommissioned: true } } }),
  ];
  const answer = { runSheets: { items } } as unknown as Parameters<typeof setupsOfRuns>[0];
  // A choice has the id of its setup as value. The second run has none and falls back on its own
  // id, "r2", which must not be taken for a setup, so it is disabled.
  const runs = [
    { value: 'a', label: 'Run 2 (1)', disabled: false },
    { value: 'r2', label: 'Run 3 (2) - no setup assigned!', disabled: true },
    { value: 'b', label: 'Run 4 (3) Spec Decommissioned', disabled: true },
  ];
  // Runs are grouped by session and then by car. The value of the car joins both ids, as in "s -
  // c".
  const tree = (children: object[]) => [
    { value: 's', label: 'FP1', children: [{ value: 's - c', label: '#7', children }] },
  ];
  expect(setupsOfRuns(answer, false)).toEqual(tree(runs));
  // The filter drops only the run without a setup. The decommissioned one stays in sight, though
  // it cannot be chosen.
  expect(setupsOfRuns(answer, true)).toEqual(tree([runs[0], runs[2]]));
});

test('"Add Setup" does what its open tab says, once that is complete', async () => {
  const iterations = [{ _id: 'v1', version: '1', released: true }];
  const Screen = () => {
    const [isOpen, setOpen] = useState(true);
    // The text "closed" can appear only after the modal has called `setOpen(false)`, which is how
    // the test sees that saving succeeded.
    return isOpen ? <AddSetupModal open setOpen={setOpen} runSheetID="run" /> : 'closed';
  };
  // The copy is refused on purpose: the modal stays open after it, and the same one goes on to the
  // tab for a new setup.
  const { sent } = openScreen(Screen, '/x', '/x', {
    GetUserSetups: { person: { userSetups: [{ _id: 'mine', title: 'Mine' }] } },
    GetChassisSpecsForCarSetupCreateModal: { specifications: { items: [{ _id: 'spec', name: 'GT3', iterations }] } },
    CopyCarSetup: new Error('There is no such setup'),
    AddCarSetup: { addCarSetup: { recordId: 'new' } },
  });
  const save = await screen.findByRole('button', { name: 'Save' });
  await userEvent.click(save);
  await screen.findByText('Please select a setup');

  await userEvent.click(screen.getByRole('tab', { name: 'Setup ID' }));
  // The blanks around the id must be gone from what is sent, as happens when an id is pasted
  // carelessly: " other " becomes "other".
  await userEvent.type(screen.getByPlaceholderText('Paste car setup ID here'), ' other ');
  await userEvent.click(save);
  await screen.findByText('Unable to copy the setup');
  expect(sent.CopyCarSetup).toEqual([{ srcID: 'other', targetRunSheetID: 'run' }]);

  await userEvent.click(screen.getByRole('tab', { name: 'New Setup' }));
  await userEvent.type(screen.getByLabelText(/Title/), 'Wet');
  await userEvent.click(save);
  // A title alone is not complete, so nothing may be sent yet.
  expect(sent.AddCarSetup).toBeUndefined();
  // The specifications are read from the server, so the option has to be there before it is
  // selected. The version comes after it, being one of that specification's iterations.
  await screen.findByRole('option', { name: 'GT3' });
  await userEvent.selectOptions(screen.getByLabelText('Chassis Spec'), 'GT3');
  await userEvent.selectOptions(screen.getByLabelText(/Version/), 'v1');
  await userEvent.click(save);
  await screen.findByText('closed');
  // `chassisSpecID` takes the id of the version, "v1", and not that of the specification, "spec".
  const record = { title: 'Wet', chassisSpecID: 'v1', runSheetID: 'run', setupSheetStyle: 'FLEX' };
  expect(sent.AddCarSetup).toEqual([{ record }]);
  // The one copy is the refused attempt from before. Saving in the new tab must not send the id
  // left in the other.
  expect(sent.CopyCarSetup).toHaveLength(1);
});
