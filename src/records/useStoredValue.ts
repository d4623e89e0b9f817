import { isEqual } from 'es-toolkit';
import { useState } from 'react';

/**
 * A value that is stored as soon as it is chosen, and shown at once. It goes back when the server refuses it, and follows
 * what others store while nothing of its own is on the way.
 */
export function useStoredValue<Value>(stored: Value, store: (value: Value) => Promise<unknown>) {
  const [{ value, over, pending }, setState] = useState({ value: stored, over: stored, pending: 0 });
  if (!isEqual(over, stored)) setState({ value: pending ? value : stored, over: stored, pending });

  function change(next: Value) {
    setState((state) => ({ ...state, value: next, pending: state.pending + 1 }));
    const end = (failed: boolean) =>
      setState((state) => ({ ...state, value: failed ? state.over : state.value, pending: state.pending - 1 }));
    store(next).then(
      () => end(false),
      () => end(true),
    );
  }
  return [value, change] as const;
}
