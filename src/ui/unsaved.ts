import { useEffect } from 'react';

type DirtyForm = { within?: string };

/** The forms on the screen that hold changes nobody has saved. */
const forms = new Set<DirtyForm>();

/**
 * Tells the router that a form holds unsaved changes: it then asks before any way of leaving the screen, by a link, a
 * menu, a key or the history. So a form's own Cancel and Back only navigate. `within` is the path below which the form
 * stays on the screen, as in an editor with tabs: moving there asks nothing.
 */
export function useUnsavedChanges(isDirty: boolean, within?: string) {
  useEffect(() => {
    if (!isDirty) return;
    const form = { within };
    forms.add(form);
    return () => {
      forms.delete(form);
    };
  }, [isDirty, within]);
}

/** Forgets the changes, for a form that has just saved and leaves the screen before it is drawn again. */
export const forgetUnsavedChanges = () => forms.clear();

/** Whether going to `path` would lose something; without a path, whether anything is unsaved. */
export const losesUnsavedChanges = (path?: string) =>
  [...forms].some(({ within }) => !within || !path || !`${path}/`.toLowerCase().startsWith(`${within}/`.toLowerCase()));
