import { isSecondClick } from './doubleClick.ts';

/**
 * For a press whose answer comes late: called with the press, it gives what tells whether its person is still waiting.
 * Whoever has typed or pressed anything since has gone on, and nothing may take them away. A key that is held and the
 * second click of a double click belong to the press.
 */
export function sincePress(): () => boolean {
  const wait = new AbortController();
  const hear = (event: Event) => {
    const isSamePress = event instanceof KeyboardEvent ? event.repeat : isSecondClick(event as MouseEvent);
    if (!isSamePress) wait.abort();
  };
  for (const move of ['keydown', 'mousedown']) addEventListener(move, hear, { capture: true, signal: wait.signal });
  return () => !wait.signal.aborted;
}
