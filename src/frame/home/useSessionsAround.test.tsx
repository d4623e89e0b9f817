import { QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { renderHook, waitFor } from '@testing-library/react';
import type { ReactNode } from 'react';
import { afterEach, expect, test, vi } from 'vitest';
import { aheadText, sessionWindow } from './sessionGroups.ts';
import { useSessionsAround } from './useSessionsAround.ts';

afterEach(() => void vi.unstubAllEnvs());

const starts = ['2026-03-27T12:00Z', '2026-03-29T12:00Z', '2026-03-30T12:00Z'];
const answer = { sessions: { items: starts.map((tSessionStart) => ({ tSessionStart })) } };

// The clocks of Paris went forward on the 29th: a day is not always 24 hours.
test.each([
  ['past midnight', 'Europe/Paris', '2026-03-30T01:30:00+02:00', ['29', '30'], /^today$/],
  ['two days later', 'Europe/Paris', '2026-03-31T01:30:00+02:00', ['29', '30'], null],
  ['after a flight to the west', 'America/New_York', '2026-03-29T18:00:00-04:00', ['27', '29', '30'], /^until /],
  ['after a flight to the east', 'Asia/Tokyo', '2026-03-30T06:00:00+09:00', ['29', '30'], /^until /],
  ['over the date line', 'Pacific/Honolulu', '2026-03-29T12:00:00-10:00', ['27', '29', '30'], /^until /],
])(
  'without a server, the last answer tells the sessions as far as it goes: %s',
  async (_, zone, later, days, ahead) => {
    let known = new Map<string, typeof answer>();
    // Looks at `known` on each call, so assigning a new map changes what later renders get.
    const useQuery = ({ startDate }: ReturnType<typeof sessionWindow>) => ({
      data: known.get(startDate),
      isError: true,
    });
    // Shared by all renders of a case, since it carries the last answer from one to the next.
    const client = new QueryClient();
    const wrapper = ({ children }: { children: ReactNode }) => (
      <QueryClientProvider client={client}>{children}</QueryClientProvider>
    );
    const read = (now: string) =>
      renderHook(() => useSessionsAround('GetSessionsInDateTimeRange', useQuery, Date.parse(now)), { wrapper }).result;

    vi.stubEnv('TZ', 'Europe/Paris');
    const before = '2026-03-29T20:00:00+02:00';
    expect(read(before).current.until).toBeUndefined();
    known = new Map([[sessionWindow(Date.parse(before)).startDate, answer]]);
    // Needed for its effect, which stores the answer as the last one.
    read(before);

    vi.stubEnv('TZ', zone);
    const after = read(later);
    await waitFor(() => expect(after.current.until).toBeDefined());
    const { sessions, until = 0 } = after.current;
    // The 27th drops out where the new window begins on the 28th or later.
    expect(sessions.map(({ tSessionStart }) => tSessionStart.slice(8, 10))).toEqual(days);
    // Without a pattern, the answer ended before `later`.
    if (ahead) expect(aheadText(until, Date.parse(later))).toMatch(ahead);
    else expect(until).toBeLessThan(Date.parse(later));
  },
);
