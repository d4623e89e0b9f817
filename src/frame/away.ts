import { create } from 'zustand';
import { forgetKeptForms, keepOpenForms, waitingPages } from '../ui/form/waitingForms.ts';
import { forgetUnsavedChanges } from '../ui/unsaved.ts';
import { showQuestionNotification } from './base/notifications.tsx';
import { pageName } from './pageTitle.ts';

/**
 * Set while unsaved changes stand on this screen whose person is signed out. Nothing of the page shows then, and
 * `AwayLogin` takes its place.
 */
export const useAway = create<{ isAway: boolean }>(() => ({ isAway: false }));

function setAway(isAway: boolean) {
  document.documentElement.toggleAttribute('data-away', isAway);
  useAway.setState({ isAway });
}
export const isPageHidden = () => useAway.getState().isAway;
export const hidePage = () => setAway(true);

/** The same person is back. */
export function showPage() {
  if (!isPageHidden()) return;
  forgetKeptForms();
  setAway(false);
}

/** Somebody else takes the window, after `keepOpenForms`. */
export function giveUpPage() {
  forgetUnsavedChanges();
  setAway(false);
}

// The window may be closed, or load another page.
window.addEventListener('pagehide', () => {
  if (isPageHidden()) keepOpenForms();
});

export function tellOfWaitingForms() {
  for (const page of waitingPages())
    showQuestionNotification(`What you had typed on "${pageName(page)}" is not saved yet.`, 'Open', () => {
      location.hash = page;
    });
}
