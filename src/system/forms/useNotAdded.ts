import { useLayoutEffect, useRef } from 'react';

/**
 * For the first input of a row that adds something. What was typed there and not added belongs to nothing yet, so the form
 * around isn't saved, and its tab isn't left, without a word.
 */
export function useNotAdded(isTyped: boolean) {
  const input = useRef<HTMLInputElement>(null);
  useLayoutEffect(() => input.current?.setCustomValidity(isTyped ? 'Press "Add" first, or empty this' : ''), [isTyped]);
  return input;
}
