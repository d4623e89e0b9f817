import { type FocusEvent, type KeyboardEvent, type MouseEvent, useCallback, useRef, useState } from 'react';

type OpenPopup = { top: number; byKey: boolean };

/**
 * A row that opens a pop-up beside it: under the pointer, or by the right arrow key. The left arrow or Escape leads back
 * to the row. Spread `row` on the element that holds both.
 */
export function usePopupRow(hasPopup: boolean) {
  const [popup, setPopup] = useState<OpenPopup>();
  const isUnderPointer = useRef(false);
  const close = useCallback(() => setPopup(undefined), []);
  const open = (row: Element, byKey: boolean) => setPopup({ top: row.getBoundingClientRect().top, byKey });

  function onKeyDown(event: KeyboardEvent<HTMLElement>) {
    const row = event.currentTarget;
    const head = row.querySelector<HTMLElement>('a, button');
    const isOnHead = event.target === head;
    if (event.key === 'ArrowRight' && hasPopup && isOnHead) open(row, true);
    else if ((event.key === 'ArrowLeft' || event.key === 'Escape') && popup && !isOnHead) {
      close();
      head?.focus();
    } else return;
    event.preventDefault();
    event.stopPropagation();
  }

  return {
    popup: hasPopup ? popup : undefined,
    close,
    row: {
      // Not as the pointer enters: it does so, too, when a dialog that lay between closes.
      onMouseMove({ currentTarget }: MouseEvent) {
        if (!isUnderPointer.current) open(currentTarget, false);
        isUnderPointer.current = true;
      },
      onMouseLeave() {
        isUnderPointer.current = false;
        close();
      },
      onBlur: ({ currentTarget, relatedTarget }: FocusEvent) => currentTarget.contains(relatedTarget) || close(),
      onKeyDown,
    },
  };
}
