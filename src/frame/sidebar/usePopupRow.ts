import { type FocusEvent, type KeyboardEvent, useId } from 'react';
import { closeRow, openByKey, usePopupRows } from './popupRows.ts';

/**
 * A row that opens a pop-up beside it: under the pointer, or by the right arrow key. The left arrow or Escape leads back
 * to the row. Spread `row` on the element that holds both.
 */
export function usePopupRow(hasPopup: boolean) {
  const id = useId();
  const popup = usePopupRows(({ open }) => (hasPopup ? open.find((row) => row.id === id) : undefined));

  function onKeyDown(event: KeyboardEvent<HTMLElement>) {
    const row = event.currentTarget;
    const head = row.querySelector<HTMLElement>('a, button');
    const isOnHead = event.target === head;
    if (event.key === 'ArrowRight' && hasPopup && isOnHead) openByKey(row);
    else if ((event.key === 'ArrowLeft' || event.key === 'Escape') && popup && !isOnHead) {
      closeRow(id);
      head?.focus();
    } else return;
    event.preventDefault();
    event.stopPropagation();
  }

  return {
    popup,
    row: {
      'data-popup-row': id,
      onBlur: ({ currentTarget, relatedTarget }: FocusEvent) => currentTarget.contains(relatedTarget) || closeRow(id),
      onKeyDown,
    },
  };
}
