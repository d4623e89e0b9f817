import { useState } from 'react';

const drafts = new Map<string, string>();

/** A text that is still there when its field has left the screen meanwhile, as when a colleague gives the job away. */
export function useDraft(key: string) {
  const [text, setText] = useState(() => drafts.get(key) ?? '');
  const change = (next: string) => {
    if (next) drafts.set(key, next);
    else drafts.delete(key);
    setText(next);
  };
  return [text, change] as const;
}
