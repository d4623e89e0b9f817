/*
 * Renders the storage hooks and compares what they show with what the storage areas hold. The
 * plain hooks are checked synchronously within `act`. The compressed one needs `waitFor`, since
 * its text reaches the storage, or comes back from it, only after asynchronous work.
 */
import { act, renderHook, waitFor } from '@testing-library/react';
import { beforeEach, expect, test, vi } from 'vitest';
import { z } from 'zod';
import { useLocalStorage, useLocalStorageCompressed, useSessionStorage } from './storage.ts';

beforeEach(() => {
  localStorage.clear();
  sessionStorage.clear();
});

test('all hooks of a key follow a write, and an emptied one shows its initial value', () => {
  const { result } = renderHook(() => [useLocalStorage('a', 1), useLocalStorage('a', 2)] as const);
  act(() => result.current[0][1](5));
  expect(result.current.map(([value]) => value)).toEqual([5, 5]);
  // The second hook's updater gets the 5 that the first one wrote, and so stores 6.
  act(() => result.current[1][1]((before) => (before ?? 0) + 1));
  expect(localStorage.getItem('a')).toBe('6');
  // Null removes the item, after which each hook shows the initial value it was given itself.
  act(() => result.current[0][1](null));
  expect(result.current.map(([value]) => value)).toEqual([1, 2]);
});

test('a stored value that its schema or parser refuses is reported and not used', () => {
  const logger = vi.fn();
  // This is valid JSON that the number schema refuses, while the `{` below already fails in the
  // parser.
  localStorage.setItem('a', '"text"');
  localStorage.setItem('b', '{');
  const { result } = renderHook(() => [
    useLocalStorage('a', 1, z.number(), { logger })[0],
    useLocalStorage('b', 2, { logger })[0],
  ]);
  expect(result.current).toEqual([1, 2]);
  // One report for each hook, as a text is parsed again only when it or the key changes.
  expect(logger).toHaveBeenCalledTimes(2);
});

test('a session value falls back on the local one and is written to both', () => {
  localStorage.setItem('a', '1');
  const { result } = renderHook(() => useSessionStorage('a', 0));
  expect(result.current[0]).toBe(1);
  act(() => result.current[1](2));
  expect([localStorage.getItem('a'), sessionStorage.getItem('a')]).toEqual(['2', '2']);
});

test('a compressed value shows at once, is stored by its last state, and is read again', async () => {
  const long = 'lap '.repeat(50_000);
  const { result } = renderHook(() => useLocalStorageCompressed('c', ''));
  act(() => result.current[1]('first'));
  // No compression can finish between these two calls, so `before` must come from the adapter's
  // memory.
  act(() => result.current[1]((before) => `${before} ${long}`));
  expect(result.current[0]).toBe(`first ${long}`);
  // The length is undefined while nothing is stored, which fails and is tried again. `first` alone
  // would stay well below 100.
  await waitFor(() => expect(localStorage.getItem('c')?.length).toBeGreaterThan(100));
  expect(localStorage.getItem('c')?.length).toBeLessThan(2000);

  const stored = localStorage.getItem('c') as string;
  // The adapter has no cached text for this new key, so it must really decompress.
  localStorage.setItem('d', stored);
  const { result: other } = renderHook(() => useLocalStorageCompressed('d', ''));
  await waitFor(() => expect(other.current[0]).toBe(`first ${long}`));
});

test('compressed text that is broken is removed', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  // This decodes as base64, which ignores the blank, but the bytes are no gzip stream.
  localStorage.setItem('e', 'no gzip');
  const { result } = renderHook(() => useLocalStorageCompressed('e', 'initial'));
  await waitFor(() => expect(localStorage.getItem('e')).toBeNull());
  expect(result.current[0]).toBe('initial');
});
