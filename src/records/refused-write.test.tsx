/*
 * Drives create, delete and edit dialogs as a person would, and checks what is shown when a write
 * is refused, cancelled or in conflict. Each test renders through `openScreen`, whose stubbed
 * server gives the refusal or takes the write. The first two wait for the reason on the screen
 * before they check that nothing was closed, so the answer has arrived by then. The last one needs
 * no dialog and fails a mutation directly in the app's `queryClient`.
 */
import { act, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { expect, test, vi } from 'vitest';
import { useAddTeamMutation } from '../api/generated/operations/AddTeam.ts';
import { useRemoveCarSetupMutation } from '../api/generated/operations/RemoveCarSetup.ts';
import { useUpdateTeamMutation } from '../api/generated/operations/UpdateTeam.ts';
import { queryClient } from '../api/queryClient.ts';
import { logger } from '../frame/base/log.ts';
import { InputFormField } from '../ui/stateful-form/InputFormField.tsx';
import { deleteConfirmation } from './deleteConfirmation.tsx';
import { editModal } from './editModal.tsx';
import { formModal } from './formModal.tsx';
import { openScreen } from './openScreen.tsx';
import { useRowDialog } from './useRowDialogs.tsx';

vi.spyOn(logger, 'error').mockReturnValue();

const texts = { done: 'It is done', failed: 'Unable to do it', refresh: [] };
const Create = formModal({
  title: 'New',
  useMutation: useAddTeamMutation,
  fields: <InputFormField name="name" label="Name" />,
  initialValues: { name: '' },
  variables: (record) => ({ record }),
  ...texts,
});
const Delete = deleteConfirmation({ button: 'Delete', useMutation: useRemoveCarSetupMutation, ...texts });

test('a refused form tells what has failed and why, and keeps what was typed', async () => {
  const close = vi.fn();
  // `openScreen` turns an Error into an `errors` entry of an ordinary response, so the request
  // itself succeeds and the reason comes from the message.
  openScreen(() => <Create open setOpen={close} row={undefined} />, '/new', '/new', {
    AddTeam: new Error('The name is taken'),
  });
  const name = await screen.findByLabelText('Name');
  await userEvent.type(name, 'Halden{Enter}');
  await screen.findByText('Unable to do it');
  screen.getByText('The name is taken');
  expect(name).toHaveProperty('value', 'Halden');
  expect(close).not.toHaveBeenCalled();
});

test.each([
  ['a reason', { error: { message: 'It is in use' } }, 'It is in use'],
  ['a missing success', { success: false, message: 'It is locked' }, 'It is locked'],
])('a refusal that stands in the answer as %s is no success', async (_, removeCarSetup, reason) => {
  const close = vi.fn();
  // The answer arrives as `data` without `errors`. Only the content of `removeCarSetup` tells that
  // the server has refused.
  openScreen(() => <Delete open setOpen={close} row={{ _id: '1' }} />, '/old', '/old', {
    RemoveCarSetup: { removeCarSetup },
  });
  await userEvent.click(await screen.findByTestId('delete-btn'));
  await screen.findByText(reason);
  expect(screen.queryByText('It is done')).toBeNull();
  expect(close).not.toHaveBeenCalled();
});

test('who has cancelled a dialog is not asked whether it shall be saved all the same', async () => {
  const stored = { _id: 't', name: 'Ours' };
  let answer = () => {};
  const Edit = editModal<typeof stored, object>({
    title: 'Edit',
    useMutation: useUpdateTeamMutation as never,
    fields: <InputFormField name="name" label="Name" />,
    // Each read stays open until the test calls `answer`, which leaves time to cancel meanwhile.
    // Every new read replaces `answer`, so it has to be called after the click on Save.
    read: () => new Promise((resolve) => (answer = () => resolve({ ...stored, name: 'Theirs' }))),
    variables: (record, { _id: id }) => ({ id, record }),
    ...texts,
  });
  function Page() {
    const [edit, dialogs] = useRowDialog(Edit);
    return (
      <>
        <button type="button" onClick={() => edit(stored)} children="Open" />
        {dialogs}
      </>
    );
  }
  const { sent } = openScreen(Page, '/teams', '/teams', { UpdateTeam: { updateTeam: { recordId: 't' } } });
  // Both rounds edit "Ours" to "Ours new" while the server holds "Theirs", which is a conflict.
  // The first is cancelled before the read ends and must not ask; the second shows that the same
  // conflict does ask.
  for (const button of ['Cancel', 'Save mine']) {
    await userEvent.click(await screen.findByRole('button', { name: 'Open' }));
    await userEvent.type(await screen.findByLabelText('Name'), ' new');
    await userEvent.click(screen.getByRole('button', { name: 'Save' }));
    if (button === 'Cancel') await userEvent.click(screen.getByRole('button', { name: button }));
    // `act` lets React draw what follows from the answer, without which the check for a missing
    // button could pass too early.
    await act(async () => answer());
    if (button === 'Cancel') expect(screen.queryByRole('button', { name: 'Save mine' })).toBeNull();
    else await userEvent.click(await screen.findByRole('button', { name: button }));
  }
  // The array must match in length too: one write in all, so the cancelled round has sent nothing.
  await waitFor(() => expect(sent.UpdateTeam).toMatchObject([{ record: { name: 'Ours new' } }]));
});

test('a write that nobody reports is reported by the cache', async () => {
  // The empty screen is there for the toast container that `openScreen` draws beside it.
  openScreen(() => null, '/any', '/any', {});
  const failing = { mutationFn: () => Promise.reject(new Error('Somebody was faster')) };
  // Built without a component or an `onError` of its own, so the toast can only come from the
  // shared client.
  const write = queryClient.getMutationCache().build(queryClient, failing);
  await expect(write.execute(undefined)).rejects.toThrow();
  await screen.findByText('Somebody was faster');
});
