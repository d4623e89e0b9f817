/*
 * Checks which messages are sent along with a question, and how stored ones are read back.
 */
import { expect, test } from 'vitest';
import { fromStored, replyWindow, textOf } from './messages.ts';

const roles = (length: number) =>
  Array.from({ length }, (_, index) => ({ index, role: index % 2 ? ('assistant' as const) : ('user' as const) }));

// The last 20 of 25 start at index 5, an answer, so the window moves on to 6. Of 24 they start at
// 4, already a question.
test.each([
  [25, 6, 24],
  [24, 4, 23],
  [3, 0, 2],
])('of %d messages the assistant reads those from %d to %d', (length, first, last) => {
  const window = replyWindow(roles(length));
  expect([window[0].index, window.at(-1)?.index]).toEqual([first, last]);
});

test('stored messages are read once each, with the parts that no screen shows', () => {
  const parts = [{ type: 'step-start' }, { type: 'text', text: 'FP1 ' }, { type: 'text', text: 'and Q' }];
  const message = { id: 'a', role: 'assistant', parts };
  // The copy has the same id and goes; `null` and the string have no parts array.
  const read = fromStored([message, null, 'odd', { ...message }]);
  expect(read).toEqual([message]);
  expect(textOf(read[0])).toBe('FP1 and Q');
});
