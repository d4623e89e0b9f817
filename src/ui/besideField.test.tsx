/*
 * Plays the keyboard through a dialog with two rows of two fields and a delete button, and checks
 * where the focus lands and what the fields hold.
 */
import { render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { expect, test } from 'vitest';
import { IconButton } from './Button.tsx';
import { DialogShell } from './dialog/DialogShell.tsx';
import { Trash2 } from './icons.ts';

test('Tab goes from field to field, and the arrow keys lead to the buttons between and back', async () => {
  render(
    <DialogShell open title="Boost table">
      {[1, 2].map((row) => (
        <div key={row}>
          <input aria-label={`Speed ${row}`} />
          <input aria-label={`Boost ${row}`} />
          <IconButton icon={Trash2} label={`Delete ${row}`} isBesideField />
        </div>
      ))}
    </DialogShell>,
  );
  // Types the keys and gives the label of whatever has the focus afterwards.
  const press = async (keys: string) => {
    await userEvent.keyboard(keys);
    return document.activeElement?.getAttribute('aria-label');
  };
  screen.getByLabelText('Speed 1').focus();
  // The second Tab leaves Boost 1 and has to pass Delete 1: if it stopped there, 6500 would be
  // typed into nothing.
  await userEvent.keyboard('6000{Tab}1.5{Tab}6500{Tab}1.6');
  const typed = screen.getAllByRole<HTMLInputElement>('textbox').map(({ value }) => value);
  expect(typed).toEqual(['6000', '1.5', '6500', '1.6']);

  // Within a text they move the caret.
  expect(await press('{Home}{ArrowRight}')).toBe('Boost 2');
  expect(await press('{End}{ArrowRight}')).toBe('Delete 2');
  expect(await press('{ArrowLeft}')).toBe('Boost 2');
  // Between fields Tab is the way.
  expect(await press('{Home}{ArrowLeft}')).toBe('Boost 2');
  // Shift+Tab goes from Boost 2 to Speed 2, and from the start of its text the arrow leads back to
  // the button before it.
  expect(await press('{Shift>}{Tab}{/Shift}{Home}{ArrowLeft}')).toBe('Delete 1');
  // As after Tab, the next figure takes the place of the old one.
  expect(await press('{ArrowRight}6600')).toBe('Speed 2');
  // Were the old text not selected on entry, 6600 would be added to 6500.
  expect(screen.getByLabelText<HTMLInputElement>('Speed 2').value).toBe('6600');
});
