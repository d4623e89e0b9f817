/*
 * Checks how the dialog treats a block that was saved without an energy type: what it shows, what
 * it hands over on saving, and what comes back when the type is switched.
 */
import { render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { expect, test, vi } from 'vitest';
import type { BlockOf } from '../blocks/run-sheet-style.ts';
import { FuelBlockEditModal } from './FuelBlockEditModal.tsx';

/**
 * Has no energy type and lacks several switches, while the fuel density is on although an electric
 * block doesn't offer it. `_id`, `style`, `width` and the text colour have no field in the dialog.
 */
const block = {
  __typename: 'FuelBlock',
  _id: 'f',
  energyType: null,
  style: 'FE',
  showFuelDensityInput: true,
  colorMap: { backgroundColor: '#22c55e', textColor: '#000000' },
  width: 2,
} as BlockOf<'FuelBlock'>;

test('an older electric block stays electric, and keeps what the dialog does not show', async () => {
  const save = vi.fn();
  render(<FuelBlockEditModal block={block} onSubmit={save} onClose={() => {}} isSaving={false} />);
  expect(screen.queryByLabelText('Fuel density')).toBeNull();
  await userEvent.click(screen.getByLabelText('Max laps per consumption'));
  await userEvent.click(screen.getByRole('button', { name: 'Save' }));
  // The switches that were missing come back as false. The hidden fuel density stays true through
  // the spread.
  expect(save).toHaveBeenCalledWith({
    ...block,
    energyType: 'ELECTRIC',
    showExtendedConsumptionFields: false,
    showMaxLapsPerConsumptionFields: true,
    defaultOpenState: false,
    isShownWhenFolded: false,
  });

  // Hiding a checkbox must not drop its value from the form.
  await userEvent.click(screen.getByRole('button', { name: 'Combustion' }));
  expect(screen.getByLabelText<HTMLInputElement>('Fuel density').checked).toBe(true);
});
