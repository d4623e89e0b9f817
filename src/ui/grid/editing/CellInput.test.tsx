/*
 * Checks that what is put into the field reaches `onSave` for the tyre it was meant for, both when
 * another tyre takes its place during the typing and when a change comes after the field was left.
 */
import { fireEvent, render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { beforeEach, expect, test, vi } from 'vitest';
import { CellInput } from './CellInput.tsx';
import { numberCell } from './cell-text.ts';

const saved = vi.fn();
beforeEach(() => saved.mockClear());

/**
 * The handler closes over `tyre`, so each recorded call tells which drawing's handler was used.
 */
const weightOf = (tyre: string, value: number) => (
  <CellInput
    place={{ kind: 'UpdateTyreMutation', id: tyre, name: 'mTyre' }}
    value={value}
    text={numberCell}
    label="Weight"
    onSave={(value, over) => saved(tyre, value, over)}
  />
);
const field = () => screen.getByLabelText<HTMLInputElement>('Weight');

test('what is typed takes the place of the value, and goes to the tyre that it was typed for', async () => {
  const { rerender } = render(weightOf('old', 11.4));
  await userEvent.click(field());
  await userEvent.keyboard('12');
  // A colleague exchanges the tyre meanwhile.
  rerender(weightOf('new', 11.2));
  expect(saved.mock.calls).toEqual([['old', 12, 11.4]]);
  expect(field().value).toBe('11.2');
  // Nothing is typed any more, so leaving must not send 12 again for the new tyre.
  await userEvent.tab();
  expect(saved).toHaveBeenCalledTimes(1);
});

test('what the browser undoes in a field that was left is saved', async () => {
  render(weightOf('one', 11.4));
  await userEvent.click(field());
  await userEvent.tab();
  // No blur follows this change, so it has to save by itself.
  fireEvent.change(field(), { target: { value: '11.2' } });
  expect(saved.mock.calls).toEqual([['one', 11.2, 11.4]]);
});
