/*
 * Checks how the shown value moves between a user's own choices and what the server reports, with
 * each `store` call left open until the test settles it.
 */
import { act, renderHook } from '@testing-library/react';
import { expect, test } from 'vitest';
import { useStoredValue } from './useStoredValue.ts';

test('a choice shows at once, outlives older answers and goes back when it is refused', async () => {
  const ends: { store: () => void; refuse: () => void }[] = [];
  const store = () => new Promise<void>((resolve, reject) => ends.push({ store: resolve, refuse: reject }));
  const { result, rerender } = renderHook(({ stored }) => useStoredValue(stored, store), {
    initialProps: { stored: 'A' },
  });
  const choose = (value: string) => act(() => result.current[1](value));
  choose('B');
  choose('C');
  expect(result.current[0]).toBe('C');

  // What the server answered between the two choices.
  rerender({ stored: 'B' });
  // Both calls end together here. B arrived while two were open, so it was only remembered, and C
  // stays shown after they succeed.
  await act(async () => ends.forEach((end) => void end.store()));
  expect(result.current[0]).toBe('C');
  rerender({ stored: 'C' });

  choose('D');
  rerender({ stored: 'E' });
  await act(async () => ends[2].refuse());
  expect(result.current[0]).toBe('E');

  // With nothing on the way, it follows what others store.
  rerender({ stored: 'F' });
  expect(result.current[0]).toBe('F');
});
