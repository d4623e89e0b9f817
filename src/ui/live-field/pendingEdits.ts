import { useEffect, useEffectEvent } from 'react';

const fields = new Set<() => void>();

/** Saves what is being typed: a closing window takes no focus from its field. */
const commitEdits = () => {
  for (const commit of fields) commit();
};

// The first of them leaves more time.
window.addEventListener('beforeunload', commitEdits);
window.addEventListener('pagehide', commitEdits);

/** What keeps a text on this machine while it is written: a battery ends without a word. */
export interface Draft {
  keep(): void;
  /** The text was left. */
  forget(): void;
}
/** Milliseconds */
const ROUND = 3_000;

/** While `isEditing`, a window that closes calls `commit`. */
export function usePendingEdit(isEditing: boolean, commit: () => void, draft?: Draft) {
  const call = useEffectEvent(commit);
  const keep = useEffectEvent(() => draft?.keep());
  const forget = useEffectEvent(() => draft?.forget());
  useEffect(() => {
    if (!isEditing) return;
    const field = () => call();
    fields.add(field);
    const round = setInterval(() => keep(), ROUND);
    return () => {
      fields.delete(field);
      clearInterval(round);
      forget();
    };
  }, [isEditing]);
}
