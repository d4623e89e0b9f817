import { act, render, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { useEffect, useRef, useState } from 'react';
import { expect, test } from 'vitest';
import { FloatingPopup } from './FloatingPopup.tsx';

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
  for (const name of ['one', 'two', 'one']) {
    const opener = screen.getByRole('button', { name });
    act(() => opener.focus());
    await userEvent.keyboard('{Enter}');
    await waitFor(() => expect(document.activeElement?.textContent).toBe(`Entry of ${name}`));
    await userEvent.keyboard('{Escape}');
    await waitFor(() => expect(document.activeElement).toBe(opener));
  }
});
