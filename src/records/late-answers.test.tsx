/*
 * Checks what dialogs and pages do when the server answers a write only after the person has moved
 * on. Each test builds its screen with one of the form factories, opens it with a handler for the
 * write, and holds the answer back until the test releases it. In between it closes, types or
 * navigates, and then looks at which form is open, what it holds and where the focus is.
 */
import { act, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { Link } from 'react-router';
import { expect, test } from 'vitest';
import { useAddTeamMutation } from '../api/generated/operations/AddTeam.ts';
import { useUpdateTeamMutation } from '../api/generated/operations/UpdateTeam.ts';
import { InputFormField } from '../ui/stateful-form/InputFormField.tsx';
import { editModal } from './editModal.tsx';
import { editPage } from './editPage.tsx';
import { formModal } from './formModal.tsx';
import { openScreen } from './openScreen.tsx';
import { useRowDialog } from './useRowDialogs.tsx';

const texts = { failed: 'Unable to do it', refresh: [] };
const fields = <InputFormField name="name" label="Name" />;

/** A server that answers a write when `answer` is called. */
function lateAnswer(data: object) {
  // Does nothing until a write has begun. Each write puts its own resolver here, so only the
  // newest one can be answered; an earlier write must be answered before the next begins.
  let answer = () => {};
  const write = () => new Promise<object>((resolve) => (answer = () => resolve(data)));
  // The wrapper looks up `answer` when it is called, not when it is returned, and so finds the
  // resolver of the latest write.
  return { write, answer: () => act(async () => answer()) };
}

test('what a dialog has begun before it was closed does not close the next one', async () => {
  const Add = formModal({
    title: 'Add Team',
    useMutation: useAddTeamMutation,
    fields,
    initialValues: { name: '' },
    variables: (record) => ({ record }),
    done: 'Team created',
    ...texts,
  });
  function Page() {
    const [open, dialogs] = useRowDialog(Add);
    return (
      <>
        <button type="button" onClick={() => open(undefined)} children="Open" />
        {dialogs}
      </>
    );
  }
  const { write, answer } = lateAnswer({ addTeam: { recordId: 't' } });
  openScreen(Page, '/teams', '/teams', { AddTeam: write });
  const openAndType = async (name: string) => {
    await userEvent.click(await screen.findByRole('button', { name: 'Open' }));
    await userEvent.type(await screen.findByLabelText('Name'), name);
  };
  await openAndType('Halden{Enter}');
  // Closes the dialog while its write is still unanswered.
  await userEvent.keyboard('{Escape}');
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());
  await openAndType('Karls');
  // Answers the write of the first dialog, while the second is open with half a name in it.
  await answer();
  // Waiting for the message makes sure that the first answer has been dealt with; checked earlier,
  // the second dialog would be open in any case.
  await screen.findByText('Team created');
  // Goes to whatever has the focus, so the full name below also shows that the late answer left
  // the focus in the field.
  await userEvent.keyboard('holm');
  expect(screen.getByLabelText('Name')).toHaveProperty('value', 'Karlsholm');
  // Its own answer does.
  await userEvent.keyboard('{Enter}');
  await answer();
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());
});

test('a dialog that adds a record takes nothing more while it is saved, and gives the focus back when that fails', async () => {
  const Add = formModal({
    title: 'Add Team',
    useMutation: useAddTeamMutation,
    fields,
    initialValues: { name: '' },
    variables: (record) => ({ record }),
    ...texts,
  });
  function Page() {
    const [open, dialogs] = useRowDialog(Add);
    return (
      <>
        <button type="button" onClick={() => open(undefined)} children="Open" />
        {dialogs}
      </>
    );
  }
  // The promise resolves with an Error instead of rejecting; the test relies on this arriving as a
  // failed write.
  const { write, answer } = lateAnswer(new Error('Taken'));
  openScreen(Page, '/teams', '/teams', { AddTeam: write });
  await userEvent.click(await screen.findByRole('button', { name: 'Open' }));
  const field = await screen.findByLabelText('Name');
  await userEvent.type(field, 'Halden{Enter}');
  // While the write is under way the field lies in an inert part of the dialog, which can neither
  // be typed in nor hold the focus.
  await waitFor(() => expect(field.closest('[inert]')).not.toBeNull());
  // Not on the page below: what waits for a free focus there would take it.
  expect(document.activeElement).toBe(screen.getByRole('dialog'));
  await answer();
  await waitFor(() => expect(document.activeElement).toBe(field));
  expect(field.closest('[inert]')).toBeNull();
});

test('a dialog that edits a record stays open for whoever goes on typing while it is saved', async () => {
  // One object serves as the row, as what `read` gives and as what the server changes.
  const team = { _id: 'a', name: 'Halden' };
  const Edit = editModal<typeof team, object>({
    title: 'Edit Team',
    read: async () => team,
    fields,
    useMutation: useUpdateTeamMutation as never,
    variables: (record, { _id: id }) => ({ id, record }),
    done: 'Team updated',
    ...texts,
  });
  function Page() {
    const [open, dialogs] = useRowDialog(Edit);
    return (
      <>
        <button type="button" onClick={() => open(team)} children="Open" />
        {dialogs}
      </>
    );
  }
  const { write, answer } = lateAnswer({ updateTeam: { recordId: 'a' } });
  const { sent } = openScreen(Page, '/teams', '/teams', {
    UpdateTeam({ record }: { record: object }) {
      // Changes the object in place, so that `read` gives the saved name from here on.
      Object.assign(team, record);
      return write();
    },
  });
  await userEvent.click(await screen.findByRole('button', { name: 'Open' }));
  await userEvent.type(await screen.findByLabelText('Name'), ' 1{Enter}');
  // The first write has to be sent before more is typed. It then carries 'Halden 1', and the '2'
  // that follows is a change it doesn't contain.
  await waitFor(() => expect(sent.UpdateTeam).toHaveLength(1));
  await userEvent.type(screen.getByLabelText('Name'), '2');
  await answer();
  await screen.findByText('Team updated');
  expect(screen.getByLabelText('Name')).toHaveProperty('value', 'Halden 12');
  // Saves the rest. Nothing is typed after this, so the second answer closes the dialog.
  await userEvent.keyboard('{Enter}');
  await waitFor(() => expect(sent.UpdateTeam).toHaveLength(2));
  await answer();
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());
});

test('a save leads away only those who still wait for it', async () => {
  const teams: Record<string, { _id: string; name: string }> = {
    a: { _id: 'a', name: 'Halden' },
    b: { _id: 'b', name: 'Karlsholm' },
  };
  const Edit = editPage<(typeof teams)[string], object>({
    title: ({ name }) => name,
    missing: 'Team not found.',
    // Looks the record up at each render, so the page shows what the handler below has stored.
    useRecord: (id) => ({ data: teams[id], isError: false }),
    read: async (id) => teams[id],
    fields,
    useMutation: useUpdateTeamMutation as never,
    variables: (record, id) => ({ id, record }),
    done: 'Team updated',
    ...texts,
  });
  const Page = () => (
    <>
      <Link to="/teams/b">Next team</Link>
      <Edit />
    </>
  );
  const { write, answer } = lateAnswer({ updateTeam: { recordId: 'a' } });
  const { sent, client } = openScreen(Page, '/teams/:id', '/teams/a', {
    UpdateTeam({ id, record }: { id: string; record: object }) {
      // Puts a new object in place of the old one and keeps the fields that weren't sent, such as
      // `_id`.
      teams[id] = { ...teams[id], ...record };
      return write();
    },
  });
  const save = async (text: string) => {
    // The list of sent writes grows through the whole test and is missing before the first one, so
    // each save waits for one more than there were. It returns when the write is sent, not when it
    // is answered.
    const before = sent.UpdateTeam?.length ?? 0;
    await userEvent.type(await screen.findByLabelText('Name'), `${text}{Enter}`);
    await waitFor(() => expect(sent.UpdateTeam).toHaveLength(before + 1));
  };

  // Who goes on typing stays with what isn't saved yet.
  await save(' 1');
  await userEvent.type(screen.getByLabelText('Name'), '2');
  await answer();
  // The form has 'Halden 12' while 'Halden 1' is stored, so it stays open with a change left to
  // save.
  await screen.findByText('Unsaved Changes');
  expect(screen.getByLabelText('Name')).toHaveProperty('value', 'Halden 12');

  await save('3');
  // Moves on to the other record while the write of 'Halden 123' is still unanswered.
  await userEvent.click(screen.getByText('Next team'));
  await screen.findByRole('heading', { name: 'Karlsholm' });
  await answer();
  // Without this wait the next line could pass before the late answer had any chance to lead away.
  await waitFor(() => expect(client.isMutating()).toBe(0));
  // Throws if the heading is gone, so it needs no `expect`.
  screen.getByRole('heading', { name: 'Karlsholm' });

  await save(' 4');
  await answer();
  // Nothing was typed after this save and `closesTo` isn't given, so the page goes one step back:
  // to the first record, under the name it was given by the saves before.
  await screen.findByRole('heading', { name: 'Halden 123' });
});
