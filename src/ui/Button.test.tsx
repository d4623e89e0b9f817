/*
 * Checks how buttons, their tooltips and the menus they open behave under hovering, focus and
 * double clicks. Most double-click tests fire the events by hand, because `detail`, the browser's
 * count of presses in a row, is what tells a second press from a new one. The tests cover both
 * sides: a repeat must do nothing, while a press that is meant must still get through.
 */
import { fireEvent, render, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import type { FormEvent } from 'react';
import { expect, test, vi } from 'vitest';
import { Button, IconButton } from './Button.tsx';
import { Copy, Plus, Trash2 } from './icons.ts';
import { Menu } from './Menu.tsx';

// This observer never reports, so components that create one can run, but no test here sees a
// change of size.
vi.stubGlobal(
  'ResizeObserver',
  class {
    observe() {}
    unobserve() {}
    disconnect() {}
  },
);

test('a tooltip that comes and goes takes neither the focus nor the next pointer', async () => {
  const view = render(<Button toolTip="Too early">Save</Button>);
  const button = screen.getByRole('button');
  button.focus();
  await userEvent.hover(button);
  await screen.findByText('Too early');

  // The tooltip goes while the button has the focus. If the button were built anew for that, the
  // focus would fall to the body.
  view.rerender(<Button>Save</Button>);
  expect(document.activeElement).toBe(screen.getByRole('button'));
  await userEvent.unhover(button);
  // The pointer has already left, so the earlier hover must not bring up the new text.
  view.rerender(<Button toolTip="Too late">Save</Button>);
  expect(document.activeElement).toBe(screen.getByRole('button'));
  expect(screen.queryByText('Too late')).toBeNull();
});

test('an icon that opens a menu tells its name', async () => {
  render(<Menu trigger={<IconButton icon={Copy} label="More" />} entries={[{ title: 'Copy' }]} />);
  await userEvent.hover(screen.getByRole('button', { name: 'More' }));
  await screen.findByText('More');
  await userEvent.click(screen.getByRole('button', { name: 'More' }));
  await screen.findByText('Copy');
  await waitFor(() => expect(screen.queryByText('More')).toBeNull());
});

test('a double click opens a menu, and leaves it open', async () => {
  render(<Menu trigger={<Button>Add Part</Button>} entries={[{ title: 'Create a single part' }]} />);
  const button = screen.getByRole('button', { name: 'Add Part' });
  await userEvent.click(button);
  await screen.findByRole('menuitem', { name: 'Create a single part' });
  // Only the second press is fired here, since the click above was the first. If it toggled the
  // menu, `aria-expanded` would turn to false.
  fireEvent.mouseDown(button, { detail: 2 });
  fireEvent.click(button, { detail: 2 });
  expect(button.getAttribute('aria-expanded')).toBe('true');
});

// The columns after the name: px between the two presses, `detail` of the second, and the calls
// expected for each button.
test.each([
  ['a double click', 0, 2, 1],
  ['one that slips, which the browser takes for two clicks', 3, 1, 1],
  ['a click on the next row', 24, 1, 2],
  ['the keyboard', 0, 0, 2],
])('%s adds and removes as much as it means', (_, slip, detail, times) => {
  const [add, remove] = [vi.fn(), vi.fn()];
  render(
    <>
      <IconButton icon={Plus} label="Add" onClick={add} />
      <IconButton icon={Trash2} label="Delete" onClick={remove} />
    </>,
  );
  for (const [at, name] of ['Add', 'Delete'].entries()) {
    const button = screen.getByRole('button', { name });
    const press = (clientX: number, detail: number) => {
      // A click by keyboard has `detail` 0 and no pointer press before it. The 100 px between the
      // buttons keep Delete's first press away from Add's last.
      if (detail) fireEvent.pointerDown(button, { clientX, clientY: at * 100 });
      fireEvent.click(button, { detail });
    };
    // The first press counts 1, or 0 for the keyboard. The slipping row thus presses at 50 and 53,
    // both with `detail` 1, and expects one call; the next row presses at 50 and 74 and expects
    // two.
    press(50, detail && 1);
    press(50 + slip, detail);
  }
  expect([add, remove].map(({ mock }) => mock.calls.length)).toEqual([times, times]);
});

test('a double click sends a form once', async () => {
  const send = vi.fn((event: FormEvent) => event.preventDefault());
  render(
    <form onSubmit={send}>
      <Button type="submit">Login</Button>
    </form>,
  );
  await userEvent.dblClick(screen.getByRole('button'));
  expect(send).toHaveBeenCalledTimes(1);
});

test('the second press of a double click marks no text that has come under the pointer', () => {
  render(
    <>
      <Button>Add</Button>
      <input type="checkbox" />
      <p>Waits for the server</p>
    </>,
  );
  const text = screen.getByText('Waits for the server');
  for (const role of ['button', 'checkbox']) {
    fireEvent.mouseDown(screen.getByRole(role), { detail: 1 });
    // `fireEvent` returns false when a handler has prevented the default, which for a mouse press
    // includes marking text.
    expect(fireEvent.mouseDown(text, { detail: 2 })).toBe(false);
  }
  // Whoever double-clicks a word marks it.
  expect(fireEvent.mouseDown(text, { detail: 1 })).toBe(true);
  // Here the first press was on the text too, so the second keeps its default.
  expect(fireEvent.mouseDown(text, { detail: 2 })).toBe(true);
});

test('a double click that closes a dialog presses nothing below it', () => {
  const open = vi.fn();
  const { rerender } = render(<div role="dialog" children={<button type="button">Save</button>} />);
  const press = (button: Element, detail: number) => {
    fireEvent.pointerDown(button);
    fireEvent.mouseDown(button, { detail });
    fireEvent.click(button, { detail });
  };
  press(screen.getByText('Save'), 1);
  // The dialog gives way between the two presses, as when Save closes it and the second press
  // lands on what was below.
  rerender(<button type="button" onClick={open} children="Profile" />);
  press(screen.getByText('Profile'), 2);
  expect(open).not.toHaveBeenCalled();
  // A new first press must work again, or the button would stay dead after the dialog.
  press(screen.getByText('Profile'), 1);
  expect(open).toHaveBeenCalledOnce();
});
