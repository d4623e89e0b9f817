import { useEffectEvent, useLayoutEffect, useRef, useState } from 'react';

interface FirstLettersProps {
  /** The editor has taken the focus, and its caret stands at the end. */
  onEntered: (text: Element) => void;
  onLeft: (typed: string) => void;
}

/**
 * Holds the focus for an editor that is still being built, and gives it what was typed meanwhile. If the person goes on
 * before, `onLeft` is told instead.
 */
export function FirstLetters({ onEntered, onLeft }: FirstLettersProps) {
  const field = useRef<HTMLTextAreaElement>(null);
  const [isDone, setDone] = useState(false);
  const leave = useEffectEvent(onLeft);
  useLayoutEffect(() => {
    const area = field.current;
    const frame = area?.parentElement;
    area?.focus({ preventScroll: true });
    // A second click there comes too early for the editor, which takes the focus by itself.
    const stay = (event: MouseEvent) => document.activeElement === area && event.preventDefault();
    frame?.addEventListener('mousedown', stay);
    return () => {
      frame?.removeEventListener('mousedown', stay);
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
        const text = relatedTarget?.closest('[contenteditable=true], textarea');
        if (!text || !currentTarget.parentElement?.contains(text)) return onLeft(typed);
        // The editor is just about to place its caret.
        queueMicrotask(() => {
          onEntered(text);
          if (typed) document.execCommand('insertText', false, typed);
        });
      }}
    />
  );
}
