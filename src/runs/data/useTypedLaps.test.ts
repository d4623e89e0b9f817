/*
 * Types lap times into the edit queue while the server stays silent, and checks that the best lap
 * follows them rather than the planned times.
 */
import { renderHook } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { saveValue } from '../../api/edits/edits.ts';
import { config_default } from '../../frame/base/settings.ts';
import { findBestLapTime } from './best-laps.ts';
import { useTypedLaps, withTypedLaps } from './useTypedLaps.ts';

test('until the server has the times that were typed, a list of runs takes them for the best lap, not the plan', () => {
  // The request never settles, so the edits stay in the queue, where `useTypedLaps` finds them.
  vi.stubGlobal('fetch', () => new Promise(() => {}));
  config_default.set('security.jwt', `a.${btoa(JSON.stringify({ sub: 'ann', role: 'ADMIN' }))}.c`);
  const planned = (_id: string, tLapManual: number) =>
    ({ _id, lapType: 'PUSH', tLapManual, NLapRunManual: 0 }) as never;
  const laps = [planned('a', 69), planned('b', 69), planned('c', 69)];
  const { result, rerender } = renderHook(() => useTypedLaps('run'));
  const best = () => findBestLapTime(withTypedLaps(laps, result.current)).bestLapTime;
  // A planned lap has 0 as `NLapRunManual`, so none of the 69s counts yet.
  expect(best()).toBe(Number.POSITIVE_INFINITY);
  for (const [lap, time] of [
    ['a', 72.5],
    ['b', 70.2],
    ['b', 71.1],
  ] as const)
    saveValue('UpdateRunsheetMutation', 'run', ['laps', '$items', `_id=${lap}`, 'tLapManual'], time, {
      text: `${time}`,
    }).catch(() => {});
  rerender();
  // Typing b again replaces its 70.2, which leaves 72.5 and 71.1. Lap c has nothing typed and its
  // planned 69 still doesn't count.
  expect(best()).toBe(71.1);
});
