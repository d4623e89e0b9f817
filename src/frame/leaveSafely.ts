import { create } from 'zustand';
import { losesUnsavedChanges } from '../ui/unsaved.ts';

/** What waits for an answer of the person; `LeaveQuestion` asks. */
export const useLeaving = create<{ leave?: () => void }>(() => ({}));

/** Does what the router can't hold back, such as loading the page anew: at once, or when the person has agreed to lose changes. */
export function leaveSafely(leave: () => void) {
  if (losesUnsavedChanges()) useLeaving.setState({ leave });
  else leave();
}
