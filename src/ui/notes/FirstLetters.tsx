import { useEffectEvent, useLayoutEffect, useRef, useState } from 'react';

/**
 * Holds the focus for an editor that is still being built, and gives it what was typed meanwhile. If the person has gone
 * on before, `onLeft` is told instead.
 */
export function FirstLetters({ onLeft }: { onLeft: (typed: string) => void }) {
  const field = useRef<HTMLTextAreaElement>(null);
  const [isDone, setDone] = useState(false);
  const leave = useEffectEvent(onLeft);
  useLayoutEffect(() => {
    const area = field.current;
    area?.focus({ preventScroll: true });
    return () => {
      if (area?.value) leave(area.value);
    };
  }, []);
  if (isDone) return null;
  return (
    <textarea
      ref={field}
      tabIndex={-1}
      aria-hidden
      className="sr-only"
      onBlur={({ currentTarget, relatedTarget }) => {
        const typed = currentTarget.value;
        currentTarget.value = '';
        setDone(true);
        if (!typed) return;
        // The editor is just about to place its caret.
        if ((relatedTarget as HTMLElement | null)?.isContentEditable)
          queueMicrotask(() => document.execCommand('insertText', false, typed));
        else onLeft(typed);
      }}
    />
  );
}
