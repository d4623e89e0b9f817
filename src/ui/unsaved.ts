// Every form tells here whether it holds changes that nobody has saved. Whatever would lose them asks first:
//   a way to another page, by a link, a menu, the history or a typed address      frame/LeaveQuestion.tsx
//   what loads the page anew, or leads to another record by itself                frame/leaveSafely.ts
//   the Escape key, the × of a dialog and a click beside it                       dialog/DialogShell.tsx
// A form's own Cancel needs no question of its own.
import { createContext, useCallback, useContext, useEffect, useRef } from 'react';

type Opening = { isOpen: boolean };
type UnsavedForm = { within?: string; dialog?: Opening; isSaving: boolean };

/** The forms on the screen that hold unsaved changes. */
const forms = new Set<UnsavedForm>();

/** The dialog that a form stands in, as it was opened this time. */
export const DialogAround = createContext<Opening | undefined>(undefined);

/**
 * Tells whether a form holds unsaved changes. `within` is the path below which the form stays on the screen, as in an
 * editor with tabs: moving there asks nothing. While they are being saved, the form may leave the screen. The answer
 * forgets them, for a form that leaves the screen on purpose before it is drawn again; other forms on the screen keep
 * theirs.
 */
export function useUnsavedChanges(isDirty: boolean, { within, isSaving = false }: Partial<UnsavedForm> = {}) {
  const dialog = useContext(DialogAround);
  const own = useRef<UnsavedForm>(undefined);
  useEffect(() => {
    if (!isDirty || dialog?.isOpen === false) return;
    const form = { within, dialog, isSaving };
    own.current = form;
    forms.add(form);
    return () => {
      forms.delete(form);
    };
  }, [isDirty, within, dialog, isSaving]);
  return useCallback(() => {
    if (own.current) forms.delete(own.current);
  }, []);
}

/** Forgets what a person has agreed to lose: everything, or what stands in one dialog. */
export function forgetUnsavedChanges(dialog?: Opening) {
  for (const form of forms) if (!dialog || form.dialog === dialog) forms.delete(form);
}

/**
 * Whether going to `path` would lose something; without a path, whether anything is unsaved. What is being saved counts
 * only where that is known to fail.
 */
export const losesUnsavedChanges = (path?: string, savingFails = false) =>
  [...forms].some(
    ({ within, isSaving }) =>
      (savingFails || !isSaving) &&
      (!within || !path || !`${path}/`.toLowerCase().startsWith(`${within}/`.toLowerCase())),
  );

export const countUnsavedForms = () => forms.size;

export const losesUnsavedChangesOf = (dialog: Opening) =>
  [...forms].some((form) => form.dialog === dialog && !form.isSaving);
