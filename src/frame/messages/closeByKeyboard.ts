import { toast } from 'react-toastify';

/**
 * Whoever goes to the messages in `frame` with the keyboard has all the time to read them. The Escape key closes one, and
 * the focus goes back to where it was.
 */
export function closeByKeyboard(frame: HTMLElement, signal: AbortSignal) {
  let before: HTMLElement | undefined;
  let hasFocus = false;

  function leave() {
    hasFocus = false;
    toast.play();
  }

  frame.addEventListener(
    'focusin',
    ({ relatedTarget }) => {
      if (!hasFocus && relatedTarget instanceof HTMLElement) before = relatedTarget;
      hasFocus = true;
      toast.pause();
    },
    { signal },
  );
  frame.addEventListener(
    'focusout',
    ({ relatedTarget }) => {
      if (relatedTarget && !frame.contains(relatedTarget as Node)) leave();
    },
    { signal },
  );
  frame.addEventListener(
    'keydown',
    (event) => {
      if (event.key !== 'Escape') return;
      // It isn't meant for the dialog below.
      event.stopPropagation();
      const message = (event.target as Element).closest<HTMLElement>('.Toastify__toast');
      const close = message?.querySelector<HTMLElement>('.Toastify__close-button');
      (close ?? message)?.click();
    },
    { signal },
  );

  // A message that goes takes the focus with it, and nothing tells of that.
  const changes = new MutationObserver(() => {
    if (!hasFocus || frame.contains(document.activeElement)) return;
    leave();
    if (document.activeElement === document.body) before?.focus();
  });
  changes.observe(frame, { childList: true, subtree: true });
  signal.addEventListener('abort', () => changes.disconnect());
}
