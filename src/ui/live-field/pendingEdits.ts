import { useEffect, useEffectEvent } from 'react';

const fields = new Set<() => void>();

/**
 * Saves what has been typed into fields that save themselves when they are left. For whatever acts on the values without
 * taking the focus: a keyboard shortcut, a closing window.
 */
const commitEdits = () => {
  for (const commit of fields) commit();
};

// A closing window takes no focus from its field. `beforeunload` comes first and leaves more time.
window.addEventListener('beforeunload', commitEdits);
window.addEventListener('pagehide', commitEdits);

/** While `isEditing`, `commitEdits` calls `commit`. */
export function usePendingEdit(isEditing: boolean, commit: () => void) {
  const call = useEffectEvent(commit);
  useEffect(() => {
    if (!isEditing) return;
    const field = () => call();
    fields.add(field);
    return () => {
      fields.delete(field);
    };
  }, [isEditing]);
}
