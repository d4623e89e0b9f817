/*
 * Renders lists of blocks through RunSheetBlocks and the real views, then looks at what reaches
 * the page: the grid place and ground of a cell, what a closed block hides, and what an unknown
 * kind does. Blocks are plain objects cast to the style's type, so a test can leave out fields or
 * invent a kind.
 */
import { QueryClientProvider } from '@tanstack/react-query';
import { render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { expect, test, vi } from 'vitest';
import { queryClient } from '../../api/queryClient.ts';
import { RunSheetErrorBoundary } from '../blocks/RunSheetErrorBoundary.tsx';
import type { RunSheetStyleBlock } from '../blocks/run-sheet-style.ts';
import { RunSheetBlocks } from './RunSheetBlocks.tsx';

const show = (...blocks: object[]) =>
  render(
    <QueryClientProvider client={queryClient}>
      <RunSheetErrorBoundary>
        <RunSheetBlocks blocks={blocks as RunSheetStyleBlock[]} />
      </RunSheetErrorBoundary>
    </QueryClientProvider>,
  );
/**
 * What is in more is spread last, so it adds a place or colours and could also replace the title.
 */
const comment = (title: string | null, more = {}) => ({ __typename: 'CommentBlock', field: 'info', title, ...more });

test('blocks stand where the style says, else one below the other over the full width', async () => {
  show(
    comment('Left', { x: 0, y: 0, width: 3 }),
    comment('Right', { x: 3, y: 0, width: 3, height: 2, colorMap: { backgroundColor: '#112233' } }),
    comment(null),
    { __typename: 'BrakesBlock', showPreRunBrakeTemps: true, defaultOpenState: false },
  );
  // The border class is on the cell that RunSheetBlocks draws around a block, and that cell
  // carries the inline grid style. If the class changes there, it must change here.
  const cell = (title: string) => screen.getByRole('button', { name: title }).closest<HTMLElement>('.border-line-soft');
  const places = ['Left', 'Right', 'Comment Block'].map((title) => cell(title)?.style);
  // Places in a style count from 0, grid lines from 1: x 3 becomes column 4. The third block has
  // no place and gets all six columns, in row 3, below Right, which fills rows 1 and 2. Its null
  // title shows as "Comment Block".
  expect(places.map((style) => [style?.gridColumn, style?.gridRow])).toEqual([
    ['1 / span 3', '1 / span 1'],
    ['4 / span 3', '1 / span 2'],
    ['1 / span 6', '3 / span 1'],
  ]);
  // The hex pairs 11, 22 and 33 are 17, 34 and 51.
  expect(places[1]?.backgroundColor).toBe('rgb(17, 34, 51)');

  expect(screen.queryByText('Pre Run Brake Temps:')).toBeNull();
  await userEvent.click(screen.getByRole('button', { name: 'Brakes' }));
  expect(screen.getByText('Pre Run Brake Temps:')).toBeTruthy();
});

test('blocks that no straight cut parts are all there, once', () => {
  // Each row is x, y, width, height. The first five interlock around block 3: a cut below row 0 or
  // row 1 goes through block 1 or 2, and one at column 2 or 4 through block 0 or 4.
  const places = [
    [0, 0, 4, 1],
    [4, 0, 2, 2],
    [0, 1, 2, 2],
    [2, 1, 2, 1],
    [2, 2, 4, 1],
    [0, 3, 6, 1],
  ];
  show(...places.map(([x, y, width, height], index) => comment(`Block ${index}`, { x, y, width, height })));
  // Sorted before comparing, since the order on the page may differ from that of the list. A block
  // drawn twice would make the list longer and fail the test.
  const names = screen.getAllByRole('button', { name: /^Block/ }).map(({ textContent }) => textContent);
  expect(names.sort()).toEqual(places.map((_, index) => `Block ${index}`));
});

test('a kind of block that nobody knows fails its run sheet and nothing else', () => {
  // Keeps the expected error out of the test output and records the calls for the last check.
  const report = vi.spyOn(console, 'error').mockImplementation(() => {});
  show({ __typename: 'NewBlock' });
  expect(screen.getByRole('alert').textContent).toBe('An unexpected error occurred.');
  expect(report.mock.lastCall?.[0]).toBe('Uncaught error:');
});
