/*
 * Renders the reset dialog on a screen of its own and submits it twice: a date in the coming year
 * must send nothing, and one in the past year must send exactly one general record.
 */
import { fireEvent, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { expect, test, vi } from 'vitest';
import { openScreen } from '../../records/openScreen.tsx';
import { ResetTrackingRecordDialog } from './ResetTrackingRecordDialog.tsx';
import type { TrackingItem } from './tracking-texts.ts';

// Hoisted above the imports, so that matchMedia is there before any imported module runs.
vi.hoisted(() => {
  globalThis.matchMedia = () => ({ matches: false, addEventListener() {} }) as unknown as MediaQueryList;
});

test('a part is not reset on a day that is still to come', async () => {
  const row = { _id: 'km', partID: 'part', item: { _id: 'km' } as TrackingItem };
  const { sent } = openScreen(
    () => <ResetTrackingRecordDialog open setOpen={() => {}} row={row} />,
    '/part',
    '/part',
    {},
  );
  const date = await screen.findByLabelText(/Reset from/);
  const reset = () => userEvent.click(screen.getByRole('button', { name: 'Reset' }));
  // Both dates are counted from the current year, so they stay in the future and in the past
  // whenever the test runs.
  const year = new Date().getFullYear();
  fireEvent.change(date, { target: { value: `${year + 1}-02-01T10:00` } });
  await screen.findByText(`1 February ${year + 1} is still to come`);
  await reset();
  expect(sent).toEqual({});
  fireEvent.change(date, { target: { value: `${year - 1}-02-01T10:00` } });
  // The message has to be gone before the second click, or the form could still hold the old
  // verdict.
  await expect.poll(() => screen.queryByText(/still to come/)).toBeNull();
  await reset();
  await expect.poll(() => sent.AddTrackingRecordGeneral).toHaveLength(1);
});
