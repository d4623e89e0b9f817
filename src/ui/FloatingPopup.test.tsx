/*
 * Checks two promises of floating panels in a real page: the focus returns to the opener, and a
 * panel closes when a dialog comes up above it. `Opener` and `Entry` form the smallest panel that
 * takes the focus as it mounts. The second test also runs a menu through the same steps.
 */
import { act, render, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { useEffect, useRef, useState } from 'react';
import { expect, test } from 'vitest';
import { Modal } from './dialog/Modal.tsx';
import { ModalConfirm } from './dialog/ModalConfirm.tsx';
import { FloatingPopup } from './FloatingPopup.tsx';
import { Menu } from './Menu.tsx';

/** Takes the keyboard to its entry as soon as it is there. */
function Entry({ name }: { name: string }) {
  const entry = useRef<HTMLButtonElement>(null);
  useEffect(() => entry.current?.focus(), []);
  return (
    <button type="button" ref={entry}>
      Entry of {name}
    </button>
  );
}

/**
 * Its button only opens; closing comes solely through `onClickOutside`, which the panel calls for
 * Escape too.
 */
function Opener({ name }: { name: string }) {
  const [isOpen, setOpen] = useState(false);
  const button = useRef<HTMLButtonElement>(null);
  return (
    <>
      <button type="button" ref={button} onClick={() => setOpen(true)}>
        {name}
      </button>
      <FloatingPopup open={isOpen} floatingPositionRef={button} onClickOutside={() => setOpen(false)}>
        <Entry name={name} />
      </FloatingPopup>
    </>
  );
}

test('a panel that takes the keyboard at once gives it back to where it came from', async () => {
  render(
    <>
      <Opener name="one" />
      <Opener name="two" />
    </>,
  );
  // "one" comes twice, since a panel must note afresh at each opening where the focus came from.
  for (const name of ['one', 'two', 'one']) {
    const opener = screen.getByRole('button', { name });
    act(() => opener.focus());
    await userEvent.keyboard('{Enter}');
    await waitFor(() => expect(document.activeElement?.textContent).toBe(`Entry of ${name}`));
    await userEvent.keyboard('{Escape}');
    await waitFor(() => expect(document.activeElement).toBe(opener));
  }
});

test('what hangs open closes for a dialog above it, but not for the one that it belongs to', async () => {
  // Handed out by `Page` on render, so the test can raise the dialog without a click, which would
  // itself be a press outside and close the panel.
  let ask = (_isOpen: boolean) => {};
  function Page() {
    const [isAsking, setAsking] = useState(false);
    ask = setAsking;
    return (
      <>
        <Modal open onClose={() => {}} label="Form">
          <Opener name="list" />
          <Menu trigger={<button type="button">menu</button>} entries={[{ title: 'Entry of menu' }]} />
        </Modal>
        <ModalConfirm open={isAsking} setOpen={setAsking} title="Leave?" onConfirm={() => {}} />
      </>
    );
  }
  render(<Page />);
  for (const name of ['list', 'menu']) {
    await userEvent.click(await screen.findByRole('button', { name }));
    await screen.findByText(`Entry of ${name}`);
    // The entry has taken the focus; this puts it back on the opener, so the panel is open without
    // holding the focus.
    if (name === 'list') act(() => screen.getByText('list').focus());
    // Throws if the panel has closed by now, which proves that it stays open within its own dialog
    // and that the question closes it below.
    screen.getByText(`Entry of ${name}`);
    act(() => ask(true));
    await screen.findByRole('dialog', { name: 'Leave?' });
    await waitFor(() => expect(screen.queryByText(`Entry of ${name}`)).toBeNull());
    act(() => ask(false));
    // The question must be gone before the next round looks for its opener.
    await waitFor(() => expect(screen.queryByRole('dialog', { name: 'Leave?' })).toBeNull());
  }
});
