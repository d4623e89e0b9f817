import { create } from 'zustand';
import { losesUnsavedChanges } from '../ui/unsaved.ts';
import { isPageHidden } from './away.ts';

/** What waits for an answer of the person; `LeaveQuestion` asks. */
export const useLeaving = create<{ leave?: () => void; label?: string }>(() => ({}));

/**
 * Does what the router can't hold back, such as loading the page anew: at once, or when the person has agreed to lose
 * changes. `label` is the button that agrees, where the page stays.
 */
export function leaveSafely(leave: () => void, label?: string) {
  if (losesUnsavedChanges() && !isPageHidden()) useLeaving.setState({ leave, label });
  else leave();
}
