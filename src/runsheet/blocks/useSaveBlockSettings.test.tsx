/*
 * Checks how saving one block copes with changes that somebody else made to the same style in the
 * meantime. The context holds the style as the page shows it, while a stubbed `fetch` answers with
 * the style as it is now. Each case compares what was sent with what should have been.
 */
import { QueryClientProvider } from '@tanstack/react-query';
import { renderHook } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { queryClient } from '../../api/queryClient.ts';
import { RunSheetLayoutContext } from './RunSheetLayoutContext.ts';
import type { RunSheetStyle, RunSheetStyleBlock } from './run-sheet-style.ts';
import { useSaveBlockSettings } from './useSaveBlockSettings.ts';

const fuel = (_id: string, style: string) => ({ __typename: 'FuelBlock', _id, style });
const comment = (_id: string, title: string) => ({ __typename: 'CommentBlock', _id, title });
/**
 * The current blocks in the cases have the IDs 3 and 4 instead of 1 and 2, so a block can't be
 * found again by its ID.
 */
const shown = { _id: 's1', blocks: [comment('1', 'Run'), fuel('2', 'old')] } as unknown as RunSheetStyle;

test.each([
  [
    'another block stays as a colleague has left it',
    [comment('3', 'Driver'), fuel('4', 'old')],
    [
      { type: 'COMMENT', title: 'Driver' },
      { type: 'FUEL', style: 'mine' },
    ],
  ],
  ['a block that a colleague has changed is not written over', [comment('3', 'Run'), fuel('4', 'theirs')], undefined],
])('%s', async (_, now, expected) => {
  // Stays undefined unless a mutation is sent, which is how the second case shows that nothing was
  // written.
  let written: unknown;
  vi.stubGlobal('fetch', async (_: string, { body }: { body: string }) => {
    const { query, variables } = JSON.parse(body);
    if (query.includes('mutation')) written = variables.record.blocks;
    return Response.json({ data: { runSheetStyle: { _id: 's1', blocks: now } } });
  });
  const { result } = renderHook(useSaveBlockSettings, {
    wrapper: ({ children }) => (
      <QueryClientProvider client={queryClient}>
        <RunSheetLayoutContext value={{ data: shown }}>{children}</RunSheetLayoutContext>
      </QueryClientProvider>
    ),
  });
  const isSaved = await result.current.saveBlock(fuel('2', 'mine') as unknown as RunSheetStyleBlock);
  // A case without expected blocks also expects `saveBlock` to resolve to false.
  expect([isSaved, written]).toEqual([!!expected, expected]);
});
