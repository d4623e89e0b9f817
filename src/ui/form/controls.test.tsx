/*
 * Renders the plain form controls and works them as a user would, finding them by label, role,
 * text or title. The tests check how controls behave together: what a form hands down, how a label
 * passes a click on, and how a button holds back while its work runs. State is read from the DOM,
 * through attributes, class names and text, and from the mocks that serve as callbacks.
 */
import { act, render, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { useState } from 'react';
import { expect, test, vi } from 'vitest';
import { CustomForm } from './CustomForm.tsx';
import { PlainBase } from './PlainBase.tsx';
import { PlainButton } from './PlainButton.tsx';
import { PlainCheckbox } from './PlainCheckbox.tsx';
import { PlainColorPicker } from './PlainColorPicker.tsx';
import { PlainInput } from './PlainInput.tsx';

test('a control takes what it does not say itself from its form', () => {
  render(
    <CustomForm size="sm" disabled>
      <PlainInput label="Name" />
      <PlainInput label="Own" size="normal" disabled={false} />
    </CustomForm>,
  );
  expect(screen.getByLabelText('Name').matches(':disabled')).toBe(true);
  // The size shows only as a text class on the element around the input, so this check depends on
  // that nesting.
  expect(screen.getByLabelText('Name').parentElement?.className).toContain('text-xs');
  expect(screen.getByLabelText('Own').matches(':disabled')).toBe(false);
  expect(screen.getByLabelText('Own').parentElement?.className).toContain('text-md');
});

test('a button waits for its own work', async () => {
  let end = () => {};
  // The promise stays open until the test calls `end`, which holds its `resolve`.
  const work = vi.fn(() => new Promise<void>((resolve) => (end = resolve)));
  render(
    <PlainButton label="Run" onClick={work}>
      Save
    </PlainButton>,
  );
  const button = screen.getByRole('button', { name: 'Save' });
  await userEvent.click(button);
  // The work is still pending here, so this click must not start it again.
  await userEvent.click(button);
  expect(work).toHaveBeenCalledTimes(1);
  // Inside `act`, React has taken in the end of the work before the next click; otherwise that
  // click could meet a button still waiting.
  await act(async () => end());
  await userEvent.click(button);
  expect(work).toHaveBeenCalledTimes(2);
});

test('a click on a label reaches its control, or what the label is for', async () => {
  const tick = vi.fn();
  const sort = vi.fn();
  render(
    <>
      <PlainCheckbox label="Wet" onChange={tick} />
      <PlainBase label="Title" onLabelClick={sort}>
        <input />
      </PlainBase>
      <PlainCheckbox label="Busy" onChange={tick} loading />
    </>,
  );
  await userEvent.click(screen.getByText('Wet'));
  expect(tick).toHaveBeenLastCalledWith(true);
  await userEvent.click(screen.getByText('Busy'));
  // The one call is from "Wet": a loading checkbox ignores its label.
  expect(tick).toHaveBeenCalledTimes(1);
  await userEvent.click(screen.getByText('Title'));
  expect(sort).toHaveBeenCalled();
  // With `onLabelClick` the label still names the input, but a click on it does not move the focus
  // there.
  expect(document.activeElement).not.toBe(screen.getByLabelText('Title'));
});

test('a file chooser shows what was chosen', async () => {
  const { container } = render(<PlainInput type="file" label="Logo" />);
  expect(screen.getByLabelText('Logo').textContent).toBe('Choose a file');
  const input = container.querySelector('input') as HTMLInputElement;
  // Without `multiple`, user-event would hand over the first file only.
  input.multiple = true;
  await userEvent.upload(input, [new File([''], 'a.png'), new File([''], 'b.png')]);
  expect(screen.getByLabelText('Logo').textContent).toBe('a.png, b.png');
});

test('a colour is chosen from the palette and cleared', async () => {
  function Colour() {
    const [color, setColor] = useState<string | null>(null);
    return <PlainColorPicker label="Colour" value={color} onChange={setColor} />;
  }
  render(<Colour />);
  const swatch = screen.getByLabelText('Colour');
  const clear = screen.getByRole('button', { name: 'Clear' });
  expect(clear.matches(':disabled')).toBe(true);

  await userEvent.click(swatch);
  await userEvent.click(await screen.findByTitle('#FFFFFF'));
  expect(swatch.getAttribute('aria-description')).toBe('#FFFFFF');
  // The palette may take a moment to go, so its absence is waited for.
  await waitFor(() => expect(screen.queryByTitle('#FFFFFF')).toBeNull());

  await userEvent.click(swatch);
  expect((await screen.findByTitle('#FFFFFF')).getAttribute('aria-pressed')).toBe('true');
  await userEvent.click(clear);
  expect(swatch.getAttribute('aria-description')).toBe('No colour');
});
