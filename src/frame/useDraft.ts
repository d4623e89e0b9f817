import { keyBy, omit } from 'es-toolkit';
import { createStore, useStore } from 'zustand';
import { cacheOwner } from '../api/cacheOwner.ts';
import { browserStore } from '../api/edits/edit-store.ts';
import { keepSendingLeftovers } from '../api/edits/edits.ts';

interface Draft {
  /** Whose it is, and where it is written. */
  name: string;
  text: string;
  typedAt: number;
}

/** ms. What it was written for may be gone. */
const PATIENCE = 30 * 24 * 60 * 60 * 1000;
const isDraft = (draft: Draft | null) =>
  typeof draft?.text === 'string' && Math.abs(Date.now() - draft.typedAt) < PATIENCE;

const drafts = createStore<Readonly<Record<string, Draft>>>(() => ({}));
// The window may close while a text waits, or be loaded anew, as when its person signs out in another one.
const store = browserStore<Draft>('drafts.', isDraft);
drafts.subscribe((all) => store.save(Object.values(all)));
keepSendingLeftovers(() =>
  store.takeOver((left) => drafts.setState((all) => ({ ...keyBy(left, ({ name }) => name), ...all }))),
);

/**
 * A text that its person sends by a button, and that is still there when its field has left the screen meanwhile, as when a
 * colleague gives the job away, or when the window was closed. Two fields for the same text, such as one in a dialog over
 * the other, hold the same.
 */
export function useDraft(place: string) {
  // The next person who signs in on this machine finds their own.
  const name = [...cacheOwner().slice(1), place].join(' ');
  const text = useStore(drafts, (all) => all[name]?.text ?? '');
  function change(next: string | ((before: string) => string)) {
    drafts.setState((all) => {
      const text = typeof next === 'string' ? next : next(all[name]?.text ?? '');
      return text ? { ...all, [name]: { name, text, typedAt: Date.now() } } : omit(all, [name]);
    }, true);
  }
  return [text, change] as const;
}
