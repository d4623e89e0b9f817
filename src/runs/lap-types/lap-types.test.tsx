/*
 * Checks how lap types are ordered, where their configuration comes from and what a badge shows. A
 * replaced `fetch` answers for the race series and the person and notes which of them was asked.
 * The hook and the badge render inside a provider with a query client of their own, so no test
 * finds answers cached by another.
 */
import { QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { render, renderHook, screen, waitFor } from '@testing-library/react';
import type { ReactNode } from 'react';
import { expect, test, vi } from 'vitest';
import { LapSequenceEditorProvider } from './LapSequenceEditorProvider.tsx';
import { LapTypeIcon } from './LapTypeIcon.tsx';
import { orderLapTypes } from './lap-type-config.ts';
import { useLapTypeConfig } from './useLapTypeConfig.ts';

const entry = (displayString: string, lapTypeColor: string | null = '#101010') => ({
  name: displayString,
  displayString,
  lapTypeColor,
});

/** What the server says of the race series and of the person's run sheet style. */
function serve(raceSeries: object | null, lapFlags: object | null) {
  const requests: string[] = [];
  vi.stubGlobal('fetch', async (_: string, { body }: { body: string }) => {
    const { query } = JSON.parse(body);
    // The text of the query tells the two requests apart; whatever isn't about the race series
    // gets the person's answer.
    requests.push(query.includes('raceSeries(') ? 'series' : 'person');
    const data = query.includes('raceSeries(') ? { raceSeries } : { person: { defaultRunSheetStyle: { lapFlags } } };
    return new Response(JSON.stringify({ data }));
  });
  // The caller holds the same array that later requests are added to, so it can be checked after
  // rendering.
  return requests;
}

const inside =
  (raceSeriesID?: string) =>
  ({ children }: { children: ReactNode }) => (
    <QueryClientProvider client={new QueryClient({ defaultOptions: { queries: { retry: false } } })}>
      <LapSequenceEditorProvider raceSeriesID={raceSeriesID}>{children}</LapSequenceEditorProvider>
    </QueryClientProvider>
  );

async function loaded(raceSeriesID?: string) {
  const { result } = renderHook(() => useLapTypeConfig(), { wrapper: inside(raceSeriesID) });
  // The map is empty until the load is done, and a finished load has at least the defaults, so a
  // filled map means that it is ready.
  await waitFor(() => expect(result.current.lapTypeConfig.size).toBeGreaterThan(0));
  return [...result.current.lapTypeConfig].map(([type, { displayString }]) => `${type} ${displayString}`);
}

test('ordered lap types come first, the others as they were', () => {
  // OUT has place 0 by its first mention and PUSH place 2. IN and COOL share the last place, and
  // the stable sort keeps them in their given order.
  expect(orderLapTypes(['IN', 'COOL', 'PUSH', 'OUT'], ['OUT', null, 'PUSH', 'OUT'])).toEqual([
    'OUT',
    'PUSH',
    'IN',
    'COOL',
  ]);
  expect(orderLapTypes(['IN', 'COOL'])).toEqual(['IN', 'COOL']);
});

test('the race series decides which lap types there are, else the labels of the person, else all are', async () => {
  const series = { lapTypeConfig: { COOL: entry('Cl'), PUSH: entry('Pu'), IN: null }, lapTypeOrder: ['PUSH'] };
  const requests = serve(series, { OUT: 'Go' });
  // PUSH is named in the order and leads, COOL follows, and IN drops out because its entry is
  // null. As something is left, the person is not asked.
  expect(await loaded('gt')).toEqual(['PUSH Pu', 'COOL Cl']);
  expect(requests).toEqual(['series']);

  serve({ lapTypeConfig: { PUSH: null }, lapTypeOrder: ['PUSH'] }, { PUSH: 'Go', ATTACK: 'At', IN: '' });
  // With PUSH null the series allows nothing, so the labels decide. Its order no longer applies:
  // ATTACK stands before PUSH as in the enumeration, and the empty label of IN is skipped.
  expect(await loaded('gt')).toEqual(['ATTACK At', 'PUSH Go']);
  expect(await loaded()).toEqual(['ATTACK At', 'PUSH Go']);

  serve(null, null);
  expect(await loaded('gt')).toHaveLength(18);
});

test('a badge shows what it is given, and asks nobody', () => {
  const requests = serve(null, null);
  const icon = <LapTypeIcon lapType="PUSH" lapConfig={entry('Qualifying')} count={0} />;
  render(icon, { wrapper: inside('gt') });
  // A count of 0 shows too, since only undefined hides it, and the text is cut to six characters.
  expect(screen.getByText('Qualif').textContent).toBe('0Qualif');
  // A given `lapConfig` switches the query off, even inside a provider that names a race series.
  expect(requests).toEqual([]);
});
