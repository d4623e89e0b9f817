import { type FocusEvent, type FocusEventHandler, type MouseEvent, useLayoutEffect, useRef } from 'react';
import { DOUBLE_CLICK } from './doubleClick.ts';

/** px from which on a press is a drag: hands slip by less, and a digit is wider */
const DRAG = 5;

/** What has happened in a field since it got the focus. */
interface Visit {
  field: HTMLInputElement;
  /** since an entry was last ended there */
  isTyped?: boolean;
  pressedAt?: number;
}

function visitOf(field: HTMLInputElement, onLeave: () => void): Visit {
  const visit: Visit = { field };
  const end = new AbortController();
  const { signal } = end;
  const type = () => {
    visit.isTyped = true;
  };
  const press = ({ key }: KeyboardEvent) => {
    if (key !== 'Enter' && key !== 'Tab') return;
    // The entry is done, or refused. Whoever stays types it anew.
    Object.assign(visit, { isTyped: false, pressedAt: undefined });
    field.select();
  };
  const leave = () => {
    // Who only goes to another window finds the caret where it was.
    if (document.activeElement === field) return;
    end.abort();
    onLeave();
  };
  field.addEventListener('input', type, { signal });
  field.addEventListener('keydown', press, { signal });
  field.addEventListener('blur', leave, { signal });
  return visit;
}

interface SelectingProps {
  value?: unknown;
  onFocus?: FocusEventHandler<HTMLInputElement>;
}

/**
 * The habit of every field with a figure or a time: the first click marks all, as Tab does, so that what is typed next
 * takes the place of the old figure and doesn't land within it. A drag marks a part, and a later click sets the caret.
 * Gives the input its handlers.
 */
export function useSelectOnFocus(isOn: boolean | undefined, { value, onFocus }: SelectingProps) {
  const visit = useRef<Visit>(null);

  // What is typed takes the place of a colleague's new value, too.
  const text = isOn ? value : undefined;
  useLayoutEffect(() => {
    if (text !== undefined && visit.current && !visit.current.isTyped) visit.current.field.select();
  }, [text]);
  if (!isOn) return undefined;

  const enter = (field: HTMLInputElement) =>
    (visit.current ??= visitOf(field, () => {
      visit.current = null;
    }));

  return {
    onFocus(event: FocusEvent<HTMLInputElement>) {
      // A press comes before the focus that it gives, and marks when it ends.
      if (!visit.current) enter(event.currentTarget).field.select();
      onFocus?.(event);
    },
    onMouseDown(start: MouseEvent<HTMLInputElement>) {
      if (start.button || start.shiftKey) return;
      const field = start.currentTarget;
      const now = enter(field);
      const isFirst = now.pressedAt === undefined || start.timeStamp - now.pressedAt < DOUBLE_CLICK;
      const marksAll = isFirst && !now.isTyped;
      if (!now.isTyped) now.pressedAt = start.timeStamp;
      // The browser would drag marked text away, and set the caret only after the click.
      getSelection()?.removeAllRanges();

      const release = (end: globalThis.MouseEvent) => {
        const isDrag = Math.hypot(end.clientX - start.clientX, end.clientY - start.clientY) >= DRAG;
        const hasPart = field.selectionStart !== field.selectionEnd;
        if (visit.current !== now || (isDrag && hasPart)) return;
        if (marksAll && !now.isTyped) field.select();
        // A press that slips over the middle of a digit has marked it.
        else if (hasPart && start.detail < 2) field.selectionEnd = field.selectionStart;
      };
      window.addEventListener('mouseup', release, { once: true });
    },
  };
}
