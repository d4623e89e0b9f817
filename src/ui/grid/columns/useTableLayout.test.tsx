/*
 * Plays a layout stored on another machine against a change made in the open grid, with a fake
 * grid and a fake server. `stored` is what the server holds and `delay` keeps an answer back,
 * which lets an outdated answer arrive after the person's change. The steps build on each other,
 * as the same mounted grid goes through all of them.
 */
import { act, waitFor } from '@testing-library/react';
import type { GridApi, GridReadyEvent } from 'ag-grid-community';
import { expect, test, vi } from 'vitest';
import { openScreen } from '../../../records/openScreen.tsx';
import type { ColumnLayoutEntry } from './column-layout.ts';
import { useTableLayout } from './useTableLayout.ts';

const columns = [{ colId: 'name' }, { colId: 'weight' }, { colId: 'rim' }];
const layoutWithout = (...hidden: string[]): ColumnLayoutEntry[] =>
  columns.map(({ colId }) => ({ colId, hide: hidden.includes(colId), pinned: null }));

test('columns that were arranged on another machine arrive in an open grid, but never undo a change made here', async () => {
  // Stands for the grid's own column state: `applyColumnState` replaces it and `getColumnState`
  // gives it back, so the hook reads what it has just applied.
  let state = layoutWithout();
  const applyColumnState = vi.fn((next: { state: ColumnLayoutEntry[] }) => {
    state = next.state;
  });
  const grid = { isDestroyed: () => false, getColumnState: () => state, applyColumnState } as unknown as GridApi;
  const hidden = () => state.filter(({ hide }) => hide).map(({ colId }) => colId);

  let latest: ReturnType<typeof useTableLayout>;
  // The ref callback is new in each render and so runs each time, but it hands over the same
  // `grid` object, and setting equal state ends there without a loop.
  function Grid() {
    latest = useTableLayout('tyrePool', columns);
    return (
      <button type="button" ref={(button) => void (button && latest.onGridReady({ api: grid } as GridReadyEvent))} />
    );
  }
  const answerWithout = (...hidden: string[]) => ({
    person: { _id: 'ann', viewConfig: { tableLayouts: [{ table: 'tyrePool', columns: layoutWithout(...hidden) }] } },
  });
  let stored = answerWithout('rim');
  let delay: Promise<void> | undefined;
  const answer = vi.fn(async () => {
    // Taken before the wait, so a delayed answer holds what the server had when it was asked, even
    // if `stored` changes meanwhile.
    const now = stored;
    await delay;
    return now;
  });
  const { client, sent } = openScreen(Grid, '/x', '/x', { GetPersonTableLayouts: answer });
  await waitFor(() => expect(hidden()).toEqual(['rim']));

  stored = answerWithout('weight');
  await client.invalidateQueries();
  await waitFor(() => expect(hidden()).toEqual(['weight']));

  // An answer is under way while the person shows everything again.
  let arrive = () => {};
  delay = new Promise((resolve) => {
    arrive = resolve;
  });
  stored = answerWithout('rim');
  void client.invalidateQueries();
  // First load, the refetch above, and now the one that is held back with "rim" hidden.
  await waitFor(() => expect(answer).toHaveBeenCalledTimes(3));
  // Cleared before the change, because saving reads the layouts again and that request must not
  // hang. The third one still waits for its own promise.
  delay = undefined;
  act(() => latest.change(layoutWithout()));
  stored = answerWithout();
  arrive();
  await waitFor(() => expect(sent.UpdateMe).toEqual([{ record: { viewConfig: answerWithout().person.viewConfig } }]));
  // Only when nothing is under way any more does the next check prove that the late "rim" was
  // ignored and not just still to come.
  await waitFor(() => expect(client.isFetching() + client.isMutating()).toBe(0));
  expect(hidden()).toEqual([]);

  // What comes once that is stored is newer.
  stored = answerWithout('weight');
  await client.invalidateQueries();
  await waitFor(() => expect(hidden()).toEqual(['weight']));
});
