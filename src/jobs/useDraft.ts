import { createStore, useStore } from 'zustand';
import { getUserID } from '../frame/base/loginChecks.ts';

const drafts = createStore<Partial<Record<string, string>>>(() => ({}));

/**
 * A text that is still there when its field has left the screen meanwhile, as when a colleague gives the job away. Two
 * fields for the same text, such as one in a dialog over the other, hold the same.
 */
export function useDraft(name: string) {
  // The next person who signs in on this machine finds their own.
  const key = `${getUserID()} ${name}`;
  const text = useStore(drafts, (all) => all[key] ?? '');
  const change = (next: string) => drafts.setState({ [key]: next || undefined });
  return [text, change] as const;
}
