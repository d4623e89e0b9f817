/*
 * Checks, with real typing and clicks, that text waiting in the inputs for a new identifier holds
 * back the form around them until it is added.
 */
import { render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { expect, test, vi } from 'vitest';
import { ParameterAliasEditor } from './ParameterAliasEditor.tsx';

test('the form is not saved without an identifier that is typed and not added', async () => {
  const save = vi.fn((event) => event.preventDefault());
  const change = vi.fn();
  render(
    <form onSubmit={save}>
      <ParameterAliasEditor name="vCar" identifiers={[]} onChange={change} />
      <button type="submit">Save</button>
    </form>,
  );
  await userEvent.type(screen.getByLabelText('Add Identifier of vCar'), 'vWheel');
  await userEvent.click(screen.getByText('Save'));
  expect(save).not.toHaveBeenCalled();
  await userEvent.click(screen.getByText('Add'));
  // The untouched gain and offset become 1 and 0. Adding also empties the inputs, which is why the
  // next save goes through.
  expect(change).toHaveBeenCalledWith('vCar', [{ name: 'vWheel', gain: 1, offset: 0 }]);
  await userEvent.click(screen.getByText('Save'));
  expect(save).toHaveBeenCalledOnce();
});
