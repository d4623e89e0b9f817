/*
 * Runs overlapping looks on fake timers, with the question mocked, to check when a replaced text
 * counts as somebody else's.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { tellReplacedText } from './tellReplacedText.ts';

const ask = vi.hoisted(() => vi.fn());
vi.mock('../frame/base/notifications.tsx', () => ({ showQuestionNotification: ask }));

afterEach(() => {
  vi.useRealTimers();
});

test("one's own later text is nobody else's, though the look after the first save ends last", async () => {
  vi.useFakeTimers();
  const save = async () => {};
  let answer = (_: { text: string }) => {};
  const late = new Promise<{ text: string }>((resolve) => {
    answer = resolve;
  });
  const first = tellReplacedText({ before: { text: '' }, saved: { text: 'loose bolt' }, read: () => late, save });
  const saved = { text: 'loose bolt, front left' };
  const second = tellReplacedText({ before: { text: 'loose bolt' }, saved, read: async () => saved, save });
  await vi.advanceTimersByTimeAsync(10_000);
  await second;
  // The first look finds the longer text, not its own "loose bolt", but the second save wrote that
  // while this look was due.
  answer(saved);
  await first;
  expect(ask).not.toHaveBeenCalled();

  // No look was due any more, so the same standing text now counts as foreign.
  const third = tellReplacedText({ before: saved, saved: { text: 'a crack' }, read: async () => saved, save });
  await vi.advanceTimersByTimeAsync(10_000);
  await third;
  expect(ask).toHaveBeenCalledOnce();
});
