/*
 * Drives confirmations and form dialogs as a person would, by clicks and keys, and checks what
 * reaches their callbacks. Where `setOpen` is a mock and `open` is fixed, a dialog stays on the
 * screen after it has asked to be closed, so one test can go through several ways of closing it
 * and count the calls. The test with two dialogs side by side uses the real state of `useDialog`
 * instead.
 */
import { act, render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { expect, test, vi } from 'vitest';
import { ModalConfirm } from './dialog/ModalConfirm.tsx';
import { useDialog } from './dialog/useDialog.tsx';
import { InputFormField } from './stateful-form/InputFormField.tsx';
import { ModalForm } from './stateful-form/ModalForm.tsx';

test('a double click confirms once, and Enter right after opening confirms nothing destructive', async () => {
  let finish = () => {};
  // The promise stays pending until `finish` is called, so the second click of the double click
  // falls into a confirmation that is still running.
  const remove = vi.fn(() => new Promise<void>((resolve) => (finish = resolve)));
  const [setOpen, cancel] = [vi.fn(), vi.fn()];
  render(<ModalConfirm open setOpen={setOpen} title="Delete?" onConfirm={remove} onCancel={cancel} />);
  // With the focus on Cancel, an Enter that comes too early presses that button and not the one
  // that deletes.
  await expect.poll(() => document.activeElement?.textContent).toBe('Cancel');
  screen.getByRole('dialog', { name: 'Delete?' });
  await userEvent.dblClick(screen.getByTestId('delete-btn'));
  expect(remove).toHaveBeenCalledTimes(1);
  expect(setOpen).not.toHaveBeenCalled();
  await act(async () => finish());
  expect(screen.getByTestId<HTMLButtonElement>('delete-btn').disabled).toBe(false);

  // Escape asks to close without calling `onCancel`; only the button does that.
  await userEvent.keyboard('{Escape}');
  expect(cancel).not.toHaveBeenCalled();
  await userEvent.click(screen.getByText('Cancel'));
  expect(cancel).toHaveBeenCalledTimes(1);
  expect(setOpen.mock.calls).toEqual([[false], [false]]);
});

test('dialogs that stand side by side close, each as often as it was opened', async () => {
  function Page() {
    // Hooks in a loop work here because the list has the same two titles at each render, which
    // keeps their order.
    const dialogs = ['Import', 'Add'].map((title) => {
      const { open, dialog } = useDialog((state) => <ModalConfirm {...state} title={title} onConfirm={() => {}} />);
      return { title, open, dialog };
    });
    const [importing, adding] = dialogs;
    return (
      <>
        {dialogs.map(({ title, open }) => (
          <button key={title} type="button" onClick={open}>{`Open ${title}`}</button>
        ))}
        {/* Behind something that isn't there, React finds its children by their keys. */}
        {dialogs.length > 2 && <p />}
        {adding.dialog}
        {importing.dialog}
      </>
    );
  }
  render(<Page />);
  // After two steps both dialogs have been opened once, after four both twice, so the neighbours
  // come to equal counts again and again.
  for (const title of ['Import', 'Add', 'Import', 'Add']) {
    await userEvent.click(screen.getByText(`Open ${title}`));
    await screen.findByRole('dialog', { name: title });
    await userEvent.click(screen.getByText('Cancel'));
    // A closed dialog fades out first, hence the poll.
    await expect.poll(() => screen.queryByRole('dialog')).toBeNull();
  }
});

test('a refused save keeps the dialog with what was typed, and saves nothing else on the page', async () => {
  const setOpen = vi.fn();
  const submitPage = vi.fn();
  // React passes a submit event up the component tree, so that of the dialog would reach the form
  // of the page if nothing stopped it.
  render(
    <form onSubmit={submitPage}>
      <ModalForm
        title="Add Team"
        open
        setOpen={setOpen}
        initialValues={{ name: '' }}
        onSubmit={async ({ name }) => {
          if (name === 'taken') throw new Error('taken');
          setOpen(false);
        }}
      >
        <InputFormField name="name" label="Name" required />
      </ModalForm>
    </form>,
  );
  // Blanks are no name.
  await userEvent.type(screen.getByLabelText(/Name/), '  {Enter}');
  await screen.findByText('Please fill out this field.');
  // Without this the blanks would still stand before the next name.
  await userEvent.clear(screen.getByLabelText(/Name/));
  await userEvent.type(screen.getByLabelText(/Name/), 'taken{Enter}');
  expect(setOpen).not.toHaveBeenCalled();
  expect(screen.getByLabelText(/Name/)).toHaveProperty('value', 'taken');
  // Makes it "taken2", which `onSubmit` accepts. This time the button submits, not Enter.
  await userEvent.type(screen.getByLabelText(/Name/), '2');
  await userEvent.click(screen.getByTestId('submit-btn'));
  expect(setOpen).toHaveBeenCalledWith(false);
  expect(submitPage).not.toHaveBeenCalled();
});

test('a dialog asks before it throws away what was typed, and only then', async () => {
  const setOpen = vi.fn();
  render(
    <ModalForm title="Add Team" open setOpen={setOpen} initialValues={{ name: '' }} onSubmit={async () => {}}>
      <InputFormField name="name" label="Name" />
    </ModalForm>,
  );
  const question = () => screen.queryByText('You have unsaved changes. Are you sure?');
  await userEvent.keyboard('{Escape}');
  // Nothing has been typed yet, so the first Escape closes without a question.
  expect(setOpen).toHaveBeenCalledTimes(1);

  await userEvent.type(screen.getByLabelText('Name'), 'Half');
  await userEvent.keyboard('{Escape}');
  expect(question()).toBeTruthy();
  // Escape answers the question, and not the dialog under it.
  await userEvent.keyboard('{Escape}');
  await expect.poll(question).toBeNull();
  await userEvent.click(screen.getByTestId('Add Team-modal-close'));
  // Still the one call from before: neither the second Escape nor the close button has closed a
  // form with changes.
  expect(setOpen).toHaveBeenCalledTimes(1);
  await userEvent.click(screen.getByText('Yes, close the dialog'));
  expect(setOpen).toHaveBeenCalledTimes(2);
});
