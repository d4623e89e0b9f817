/*
 * Checks that two opposite ticks for the same entry reach the server in the order of the presses,
 * though the first is held up by its check.
 */
import { screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { expect, test } from 'vitest';
import { openScreen } from '../../records/openScreen.tsx';
import { useApproval } from './useApproval.ts';

test('a tick that is taken back at once does not overtake that', async () => {
  // Ends the check of the approval when the test calls it. Taking back needs no check, so without
  // waiting for the first tick it would be sent at once.
  let look = () => {};
  const checkSeen = () => new Promise<void>((resolve) => (look = resolve));
  const what = { personID: 'tom', day: '2027-01-04', entry: { id: 'hours', projectID: 'p' } };
  const order: string[] = [];
  function Page() {
    const { asked, approve } = useApproval(checkSeen);
    return (
      <>
        <button type="button" onClick={() => void approve(what, true)} children="Tick" />
        <button type="button" onClick={() => void approve(what, false)} children="Take back" />
        <output>{String(asked.get('hours'))}</output>
      </>
    );
  }
  openScreen(Page, '/hours', '/hours', {
    // push returns the new length, which is never 0 here, so && goes on to the answer.
    ApproveTimeSheetEntry: () => order.push('approved') && { approveTimeSheetEntry: { recordId: 'hours' } },
    UnapproveTimeSheetEntry: () => order.push('taken back') && { unapproveTimeSheetEntry: { recordId: 'hours' } },
  });
  await userEvent.click(await screen.findByText('Tick'));
  await userEvent.click(screen.getByText('Take back'));
  expect(order).toEqual([]);
  look();
  await waitFor(() => expect(order).toEqual(['approved', 'taken back']));
  // The key leaves asked only after the last tick is through.
  await screen.findByText('undefined');
});
