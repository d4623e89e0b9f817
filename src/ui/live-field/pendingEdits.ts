import { useEffect, useEffectEvent } from 'react';

const fields = new Set<() => void>();

/** Saves what is being typed: a closing window takes no focus from its field. */
const commitEdits = () => {
  for (const commit of fields) commit();
};

// The first of them leaves more time.
window.addEventListener('beforeunload', commitEdits);
window.addEventListener('pagehide', commitEdits);

/** While `isEditing`, a window that closes calls `commit`. */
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
