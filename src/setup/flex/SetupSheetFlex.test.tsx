/*
 * Renders the sheet with a stubbed fetch and checks what stands in the place of the blocks,
 * depending on how the query for the specification ends: not needed, answered, failed or still
 * waiting. The layout is always answered with an empty list of blocks, so the message about
 * missing blocks is the sign that the sheet got as far as drawing them.
 */
import { QueryClientProvider } from '@tanstack/react-query';
import { render } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { queryClient } from '../../api/queryClient.ts';
import { SetupFlexContextProvider } from '../runtime/SetupContext.tsx';
import { SetupSheetFlex } from './SetupSheetFlex.tsx';

const blocks = 'No blocks have been added to this setup sheet';

test.each([
  ['are drawn where there is no specification', { chassisSpecID: null }, undefined, blocks],
  [
    'are drawn with it',
    { chassisSpecID: 'here' },
    { data: { carSetup: { chassisSpec: { measurements: { angles: 'DEGREES' } } } } },
    blocks,
  ],
  [
    'are missing where it can not be read',
    { chassisSpecID: 'broken' },
    { errors: [{ message: 'The database is busy' }] },
    'Unable to connect to the database.',
  ],
  ['wait for the specification', { chassisSpecID: 'slow' }, undefined, 'Fetching setup'],
])('the blocks of a setup, in whose fields nobody may type in the wrong unit, %s', async (_, setup, spec, text) => {
  // Matched by the query text in the request body; an operation that isn't listed gets empty data.
  const answers: [query: string, answer: object | undefined][] = [
    ['query GetCarSetupSpecForSetupSheetFlex', spec],
    ['query GetCarSetupForSetupSheetFlex', { data: { carSetup: { _id: 's1', ...setup } } }],
    ['query GetSetupSheetStyleForFlexSetupSheet', { data: { setupSheetStyle: { blocks: [] } } }],
  ];
  vi.stubGlobal('fetch', async (_: string, { body }: { body: string }) => {
    const [, answer] = answers.find(([query]) => body.includes(query)) ?? ['', { data: {} }];
    // A listed query without an answer stays pending for good, which holds the last case in its
    // loading state.
    return answer ? Response.json(answer) : new Promise(() => {});
  });
  // All cases use the setup "s1" and share this client, so an earlier answer would otherwise be
  // taken from the cache.
  queryClient.clear();
  const { queries } = queryClient.getDefaultOptions();
  queryClient.setDefaultOptions({ queries: { ...queries, retry: false } });
  render(
    <QueryClientProvider client={queryClient}>
      <SetupFlexContextProvider setupID="s1">
        <SetupSheetFlex setupSheetStyleType="MINI" layoutID="l1" />
      </SetupFlexContextProvider>
    </QueryClientProvider>,
  );
  const shown = () => document.body.textContent;
  await expect.poll(shown, { timeout: 10_000 }).toContain(text);
  if (text !== blocks) expect(shown()).not.toContain(blocks);
});
