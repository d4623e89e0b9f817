import { useLayoutEffect, useRef } from 'react';
import { type Draft, usePendingEdit } from './pendingEdits.ts';

interface Leaving {
  /** Whose value the field has. */
  place: unknown;
  isEditing: boolean;
  /** Saves what was typed. */
  commit: () => void;
  /** The same where the field goes on with the value of another place, or not at all. */
  release: () => void;
  draft?: Draft;
}

/** Every way in which a field that saves itself can be left. What was typed there is saved once, for its own place. */
export function useLeaving({ place, isEditing, commit, release, draft }: Leaving) {
  const hasFocus = useRef(false);
  usePendingEdit(isEditing, commit, draft);

  // Before anything here learns of the new place.
  const last = useRef(release);
  useLayoutEffect(() => () => last.current(), [place]);
  useLayoutEffect(() => {
    last.current = release;
  });

  return {
    hasFocus: () => hasFocus.current,
    focus() {
      hasFocus.current = true;
    },
    leave() {
      hasFocus.current = false;
      commit();
    },
    /** After each change of the text: the browser also undoes in a field that was left. */
    afterTyping() {
      if (!hasFocus.current) commit();
    },
  };
}
