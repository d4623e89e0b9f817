/*
 * Checks that a start pressure typed while a copy from the run before still waits for its answer
 * wins over the copied one, while the other corners take the copy. The cache holds the run 'now'
 * from the start, and the fetch stub keeps back the run 'before' until the test releases it. A
 * second copy then shows the opposite order, in which the button is newer than the typing.
 */
import { QueryClientProvider } from '@tanstack/react-query';
import { render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { expect, test, vi } from 'vitest';
import { queryClient } from '../../api/queryClient.ts';
import { corners } from '../../domain/corners.ts';
import { config_default } from '../../frame/base/settings.ts';
import { RunSheetContextProvider } from '../../runs/data/RunSheetContext.tsx';
import { RunSheetField } from '../../runs/data/RunSheetField.tsx';
import type { RunSheet } from '../../runs/data/run-sheet.ts';
import { StartPressureActions } from './StartPressureActions.tsx';
import { PreviousTyresProvider } from './tyre-comparison.ts';
import { TyreEventDefaultsContext } from './tyre-event-defaults.ts';

vi.mock('../../api/subscriptions.ts', async (original) => ({
  ...(await original<object>()),
  // Replaced by a fixed yes; the rest of the module stays real.
  isInReach: async () => true,
}));

/**
 * Gives all corners the same pressures, and only 'now' points to a run before it.
 */
const runWith = (_id: string, pressure: Record<string, number>) => ({
  _id,
  updatedAt: '1',
  prevRunSheetID: _id === 'now' ? 'before' : null,
  ...Object.fromEntries(corners.map((corner) => [`tyre${corner}`, pressure])),
});

test('a pressure that is typed while those of the run before are still read is newer, and stays', async () => {
  const before = runWith('before', { pTyrePostRun: 185_000 });
  let answer = () => {};
  // The executor runs at once, so answer is the real resolve before anything can call it.
  const isThere = new Promise<void>((resolve) => {
    answer = resolve;
  });
  vi.stubGlobal('fetch', async (_address: string, { body }: { body: string }) => {
    // Every other request stays open for good, so no answer from a server can account for the
    // pressures checked below.
    if (JSON.parse(body).variables?.id !== 'before') return new Promise(() => {});
    await isThere;
    return Response.json({ data: { runSheet: before } });
  });
  config_default.set('security.jwt', `a.${btoa(JSON.stringify({ sub: 'ann', role: 'ADMIN' }))}.c`);
  // The key has to be the one that record() reads below, or the result would be looked for in
  // another entry.
  queryClient.setQueryData(['GetRunSheetByID', { id: 'now' }], {
    runSheet: runWith('now', { pTyreStartRun: 150_000 }),
  });
  render(
    <QueryClientProvider client={queryClient}>
      <RunSheetContextProvider runSheetID="now">
        <PreviousTyresProvider view={{ run: before as never }}>
          <TyreEventDefaultsContext value={{ pressures: {}, isAvailable: false } as never}>
            <StartPressureActions />
          </TyreEventDefaultsContext>
          {corners.map((corner) => (
            <RunSheetField key={corner} name={`tyre${corner}.pTyreStartRun`} type="number" aria-label={corner} />
          ))}
        </PreviousTyresProvider>
      </RunSheetContextProvider>
    </QueryClientProvider>,
  );
  await userEvent.click(screen.getByRole('button', { name: 'Copy previous run post pressures to start pressures' }));
  await userEvent.click(screen.getByLabelText('FR'));
  // Tab leaves the field before answer() lets the copy go on: click, type, answer is the order
  // under test.
  await userEvent.keyboard('158000{Tab}');
  answer();
  const record = () => queryClient.getQueryData<{ runSheet: RunSheet }>(['GetRunSheetByID', { id: 'now' }])?.runSheet;
  const pressures = () => corners.map((corner) => record()?.[`tyre${corner}`]?.pTyreStartRun);
  // FR is the second corner, so its 158_000 stays between the copied 185_000 of the others.
  await expect.poll(pressures).toEqual([185_000, 158_000, 185_000, 185_000]);

  // What a button sets shows at once, also in a field whose own value is still on its way.
  await userEvent.click(screen.getByRole('button', { name: 'Copy previous run post pressures to start pressures' }));
  // This click comes after the typing, so FR goes from 158000 to 185000.
  await expect.poll(() => screen.getByLabelText<HTMLInputElement>('FR').value).toBe('185000');
});
