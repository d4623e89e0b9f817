/*
 * Stores a list of IDs under a name made from the grid's key, with two functions that change it
 * and stay the same as long as the storage setter does.
 */
import { useMemo } from 'react';
import { useLocalStorage } from '../../frame/base/storage.ts';

const none: string[] = [];

/** The jobs of a grid whose details are open, on this machine. */
export function useExpandedList(localStorageKey: string) {
  const [expandedIDs, setExpandedIDs] = useLocalStorage<string[]>(`${localStorageKey}.expandedElementIDs`, none);
  const change = useMemo(
    () => ({
      // Adding an ID twice leaves it there once, at the end: a, b plus a gives b, a.
      addToExpandedList: (id: string) => setExpandedIDs((ids = []) => [...ids.filter((other) => other !== id), id]),
      removeFromExpandedList: (id: string) => setExpandedIDs((ids = []) => ids.filter((other) => other !== id)),
    }),
    [setExpandedIDs],
  );
  return { expandedIDs, ...change };
}
