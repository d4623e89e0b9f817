import { useState } from 'react';
import { useTabIsShown } from '../../workspace/TabNodeContext.ts';

/** Nobody waits for what a hidden tab shows: its panel gets the last value again, and catches up when it is opened. */
export function useWhileShown<Value>(value: Value): Value {
  const isShown = useTabIsShown();
  const [last, setLast] = useState(value);
  if (isShown && last !== value) setLast(value);
  return isShown ? value : last;
}
