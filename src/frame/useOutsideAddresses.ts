import { useEffect } from 'react';
import { useLocation } from 'react-router';
import { losesUnsavedChanges } from '../ui/unsaved.ts';
import { leaveSafely } from './leaveSafely.ts';

/** The place of the shown page in the router's history. */
let index = 0;

// The router can hold back only what has a number in its history, and an address that was typed has none. This is
// registered with the module, since the router, which is built after it, must hear of the change second.
window.addEventListener('popstate', () => {
  if (history.state) return;
  history.replaceState({ idx: index + 1, key: `typed${index + 1}`, usr: null }, '');
});

function openLink(event: Event) {
  if (!losesUnsavedChanges()) return;
  // Else the window loads the page at once.
  event.preventDefault();
  leaveSafely(() => {
    history.replaceState(null, '', `#${(event as CustomEvent<string>).detail}`);
    location.reload();
  });
}

/** Lets the page ask about addresses from outside, too: one typed into the same tab, and a link that the window was given. */
export function useOutsideAddresses() {
  const shown = useLocation();
  useEffect(() => {
    index = history.state?.idx ?? 0;
  }, [shown]);
  useEffect(() => {
    window.addEventListener('velmora-link', openLink);
    return () => window.removeEventListener('velmora-link', openLink);
  }, []);
}
