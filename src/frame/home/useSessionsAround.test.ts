import { expect, test } from 'vitest';
import { sessionWindow } from './sessionGroups.ts';
import { useSessionsAround } from './useSessionsAround.ts';

const now = new Date(2026, 2, 30, 0, 30).getTime();
const on = (day: number) => ({ tSessionStart: new Date(2026, 2, day, 12).toISOString() });

/** What this machine knows: the sessions of some days, by how many days ago they were read. */
function read(answers: Partial<Record<number, number[]>>) {
  const asked: number[] = [];
  const known = useSessionsAround((window, { enabled }) => {
    const age = [0, 1, 2].findIndex((days) => sessionWindow(now, days).startDate === window.startDate);
    if (enabled) asked.push(age);
    return { data: answers[age] && { sessions: { items: answers[age].map(on) } }, isError: true };
  }, now);
  return {
    days: known.days,
    starts: known.sessions.map(({ tSessionStart }) => new Date(tSessionStart).getDate()),
    asked,
  };
}

test('without a server, the answers of the last days tell the sessions as far as they go', () => {
  expect(read({ 0: [31, 30], 1: [30] })).toEqual({ days: 1, starts: [31, 30], asked: [0] });
  // The clocks went forward yesterday: a day is not always 24 hours.
  expect(read({ 1: [30, 29, 27], 2: [29] })).toEqual({ days: 0, starts: [30, 29], asked: [0] });
  expect(read({ 2: [29, 26] })).toEqual({ days: -1, starts: [29], asked: [0] });
  expect(read({})).toEqual({ days: undefined, starts: [], asked: [0] });
});
