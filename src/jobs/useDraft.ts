import { createStore, useStore } from 'zustand';
import { logger } from '../frame/base/log.ts';
import { getUserID } from '../frame/base/loginChecks.ts';

type Drafts = Partial<Record<string, string>>;

const KEY = 'jobs.drafts';

function kept(): Drafts {
  try {
    return JSON.parse(sessionStorage.getItem(KEY) ?? '{}');
  } catch {
    return {};
  }
}
const drafts = createStore<Drafts>(kept);
// The page may be loaded anew while a text waits, as when its person signs out in another window.
drafts.subscribe((all) => {
  try {
    sessionStorage.setItem(KEY, JSON.stringify(all));
  } catch (error) {
    logger.error('A comment that is being written could not be kept', error);
  }
});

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
