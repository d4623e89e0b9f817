/*
 * Checks which events after a press end the waiting and which still belong to that press, such as
 * a repeated key or a click counted as the second.
 */
import { expect, test } from 'vitest';
import { sincePress } from './sincePress.ts';

test.each([
  ['the key that is still held', new KeyboardEvent('keydown', { key: 'Enter', repeat: true }), true],
  ['the second click of a double click', new MouseEvent('mousedown', { detail: 2 }), true],
  ['a letter', new KeyboardEvent('keydown', { key: 'a' }), false],
  ['a press elsewhere', new MouseEvent('mousedown', { detail: 1 }), false],
])('whoever has pressed waits, or has gone on since: %s', (_, event, waits) => {
  const isWaiting = sincePress();
  const field = document.body.appendChild(document.createElement('input'));
  // What hears it first may keep it for itself.
  field.addEventListener(event.type, (event) => event.stopPropagation());
  // Made without `bubbles`, the event can be heard above the field only in the capture phase.
  field.dispatchEvent(event);
  expect(isWaiting()).toBe(waits);
});
