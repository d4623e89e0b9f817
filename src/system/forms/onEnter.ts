import type { KeyboardEvent } from 'react';

/** For the inputs of a row that adds something: Enter would else save the form around. */
export const onEnter = (add: () => void) => (event: KeyboardEvent) => {
  if (event.key !== 'Enter') return;
  event.preventDefault();
  add();
};
