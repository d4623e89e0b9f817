import { isEqual } from 'es-toolkit';
import { useState } from 'react';

/** The same object for as long as it says the same: a change that doesn't show needn't be drawn. */
export function useUnlessEqual<Value>(value: Value): Value {
  const [kept, setKept] = useState(value);
  if (kept === value) return value;
  if (isEqual(kept, value)) return kept;
  setKept(value);
  return value;
}
