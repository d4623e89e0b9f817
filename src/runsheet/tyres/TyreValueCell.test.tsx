/*
 * Checks which run a pressure is compared with, and what the cell then shows. Each case renders
 * one cell for a run at 165_000, with a run before it, a run of the other selection, both or
 * neither, and reads back the text and the mark.
 */
import { QueryClientProvider } from '@tanstack/react-query';
import { render, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { queryClient } from '../../api/queryClient.ts';
import { RunSheetContextProvider } from '../../runs/data/RunSheetContext.tsx';
import { TyrePressureCell } from './TyreValueCell.tsx';
import { PreviousTyresProvider } from './tyre-comparison.ts';

/**
 * All runs get the same id, so the cases differ by pressure and not by run.
 */
const tyre = (pTyreStartRun: number) => ({ _id: 'run', tyreFL: { pTyreStartRun } }) as never;
/**
 * Two decimals of bar: the stored 165_000 is shown as 1.65.
 */
const format = { typedUnit: { type: 'PRESSURE', unit: 'BAR' }, limitDecimals: 2 } as const;

/** Its text, and whether it is marked as changed. */
function show(view: object, before?: number) {
  const value = { laps: [], loading: false, runSheet: tyre(165_000), ...view } as never;
  const { unmount } = render(
    <QueryClientProvider client={queryClient}>
      <RunSheetContextProvider value={value}>
        <PreviousTyresProvider view={{ run: before === undefined ? undefined : tyre(before) }}>
          <TyrePressureCell
            corner="FL"
            field="pTyreStartRun"
            row={{ label: 'Start', highlightChanges: true } as never}
            format={format}
          />
        </PreviousTyresProvider>
      </RunSheetContextProvider>
    </QueryClientProvider>,
  );
  const field = screen.getByLabelText<HTMLInputElement>('Start FL');
  const seen = [field.value, !!field.closest('.bg-changed')];
  // The next case looks for the same label, and getByLabelText throws if it finds two.
  unmount();
  return seen;
}

test('a pressure is compared with the run before, or with the run of the other selection where there is one', () => {
  expect(show({})).toEqual(['1.65', false]);
  expect(show({}, 155_000)).toEqual(['1.65', true]);
  expect(show({}, 165_000)).toEqual(['1.65', false]);
  // The other selection's run goes first: it is equal, so the differing run before leaves no mark.
  expect(show({ compareRunSheet: tyre(165_000) }, 155_000)).toEqual(['1.65', false]);
  expect(show({ compareRunSheet: tyre(155_000) }, 165_000)).toEqual(['1.65', true]);

  const deltas = { selectionScope: 'secondary', deltaViewOn: true };
  // 165_000 less 155_000 is 10_000, shown as +0.10 bar.
  expect(show({ ...deltas, compareRunSheet: tyre(155_000) })).toEqual(['+0.10', true]);
  expect(show({ ...deltas, compareRunSheet: tyre(165_000) })).toEqual(['0.00', false]);
  // With no other run to compare with, the cell shows its own value even in the delta view.
  expect(show(deltas, 155_000)).toEqual(['1.65', true]);
});
