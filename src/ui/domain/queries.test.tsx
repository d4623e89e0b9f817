/*
 * Results are written by hand into one query cache, under the operation's name and its variables,
 * and the hooks and the event tree then read them through the same provider. The cache is shared
 * by both tests and never cleared, so each seeded event needs an id of its own. The first test
 * also sets the zone of the process, which the hooks take for that of the machine.
 */
import { QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { render, renderHook, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import type { ReactNode } from 'react';
import { expect, test, vi } from 'vitest';
import { EventTreeView } from './EventTreeView.tsx';
import { useCalculateTZEvent, useCalculateTZTrack } from './track-time-zones.ts';

/**
 * Seeded data never goes stale; with the default of zero, each mount would ask the server again.
 */
const client = new QueryClient({ defaultOptions: { queries: { staleTime: Number.POSITIVE_INFINITY } } });
const wrapper = ({ children }: { children: ReactNode }) => (
  <QueryClientProvider client={client}>{children}</QueryClientProvider>
);

test('the clock of a layout comes before that of its event', () => {
  // Neither Tokyo nor Kolkata has summer time, so 9 and 5.5 hold on whatever day this runs.
  process.env.TZ = 'Asia/Tokyo';
  client.setQueryData(['GetEventInfo', { id: 'e' }], { event: { track: { timeZone: 'Asia/Kolkata' } } });
  client.setQueryData(['GetTrackLayoutInfo', { id: 'l' }], { trackLayout: { track: { timeZone: 'Asia/Tokyo' } } });
  const track = (ids: Parameters<typeof useCalculateTZTrack>[0]) =>
    renderHook(() => useCalculateTZTrack(ids), { wrapper }).result.current;
  const laptop = { userTZOffsetHours: 9 };
  const same = { ...laptop, selectedTrackTZOffsetHours: 9, timezonesDiffer: false };
  expect(track({ eventID: 'e', trackLayoutID: 'l' })).toEqual({ ...same, trackTZ: 'Asia/Tokyo' });
  const india = { trackTZ: 'Asia/Kolkata', selectedTrackTZOffsetHours: 5.5 };
  expect(track({ eventID: 'e' })).toEqual({ ...laptop, ...india, timezonesDiffer: true });
  // Without a zone the hook returns early: an offset of 0 and no difference, although the machine
  // is 9 hours ahead.
  expect(track({})).toEqual({ ...laptop, selectedTrackTZOffsetHours: 0, timezonesDiffer: false });
  const event = renderHook(() => useCalculateTZEvent({ eventID: 'e' }), { wrapper }).result.current;
  expect(event).toMatchObject({ ...laptop, ...india });
  // Signs are looked up as text, so 2, which has no entry, gives undefined.
  expect([0, 1, -1, 2].map(event.forwardBackwardsTZ)).toEqual(['+-', '+', '-', undefined]);

  // Johannesburg goes with Berlin in summer only, whatever the day is on which the session is planned.
  process.env.TZ = 'Europe/Berlin';
  client.setQueryData(['GetEventInfo', { id: 'j' }], { event: { track: { timeZone: 'Africa/Johannesburg' } } });
  const isOther = (...times: (string | null)[]) => track({ eventID: 'j', times }).timezonesDiffer;
  // The null is dropped before comparing, which leaves the summer time, when both clocks are at
  // +2.
  expect(isOther('2026-08-01T10:00Z', null)).toBe(false);
  expect(isOther('2026-11-01T10:00Z', null)).toBe(true);
  // One differing time is enough: both are at +2 on the first day, but Berlin is back at +1 on the
  // second.
  expect(isOther('2026-10-24T10:00Z', '2026-10-25T10:00Z')).toBe(true);
});

test('events are chosen from all championships', async () => {
  const event = { _id: 'e', name: 'Monza', tEventStart: '2024-04-20' };
  const series = { _id: 'x', name: 'GT', seasons: [{ _id: 's', name: '2024', events: [event] }] };
  client.setQueryData(['GetRaceSeriesListWithSeasonsAndEvents'], { raceSeriesAll: { items: [series] } });
  const setSelectedEvents = vi.fn();
  render(<EventTreeView context={{ selectedEvents: [], setSelectedEvents }} />, { wrapper });
  await userEvent.type(screen.getByLabelText('Events: search'), 'monza');
  await userEvent.click(screen.getByText('Monza'));
  // The mock leaves the selection empty, so what counts is the list handed over, with the event's
  // id as value.
  expect(setSelectedEvents).toHaveBeenCalledWith([expect.objectContaining({ value: 'e', label: 'Monza' })]);
});
