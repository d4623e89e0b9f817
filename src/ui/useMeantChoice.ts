import { type ComponentProps, useRef, useState } from 'react';

type SelectEvents = Pick<ComponentProps<'select'>, 'value' | 'onChange' | 'onBlur' | 'onKeyDown'>;

/** Milliseconds between a key and the change that it makes in a closed list. Nobody picks from an open one so quickly. */
const KEY_TO_CHANGE = 100;

/**
 * Tells a select's meant choice from the options that are only passed on the way to it: in a closed list the browser
 * reports a change for every arrow key. Those wait for Enter, or for the focus to leave.
 */
export function useMeantChoice(props: SelectEvents, onChoose?: (value: string) => void): SelectEvents {
  const lastKey = useRef(Number.NEGATIVE_INFINITY);
  const [passed, setPassed] = useState<string>();
  if (!onChoose) return props;

  const settle = () => {
    if (passed === undefined) return;
    setPassed(undefined);
    onChoose(passed);
  };
  return {
    value: passed ?? props.value,
    onChange(event) {
      props.onChange?.(event);
      const { value } = event.target;
      const isPassed = performance.now() - lastKey.current < KEY_TO_CHANGE;
      setPassed(isPassed ? value : undefined);
      if (!isPassed) onChoose(value);
    },
    onKeyDown(event) {
      props.onKeyDown?.(event);
      // Not the event's own time: a busy page gets to it late.
      lastKey.current = performance.now();
      if (event.key !== 'Enter' || passed === undefined) return;
      event.preventDefault();
      settle();
    },
    onBlur(event) {
      settle();
      props.onBlur?.(event);
    },
  };
}
